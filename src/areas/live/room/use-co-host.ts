import { reactive, watch } from 'vue'
import { anchor } from '@/server/live'
import type { GroupMember, Kind } from '@/server/messenger'
import { post, tell } from '@/session/request'
import { must, useAction } from '@/shared/requests/use-action'
import type { Loading } from '@/shared/requests/use-load'
import { confirm, toast } from '@/shell/feedback'
import type { LiveInfo } from './use-live-info'
import { hasSound } from './sound'
import type { Room } from './use-room'

/** So long both wait for the viewer's picture: a word between them may have been lost. */
const PATIENCE = 30_000

/** `joining`: both have agreed, and the viewer's picture is on its way. */
type Step = 'none' | 'asking' | 'asked' | 'joining' | 'on'

/**
 * How the anchor and a viewer come to be seen together, the same on both phones: one asks, the other agrees, the
 * viewer's picture goes out, and the anchor lets the mall show it to everybody. Only the partner is listened to.
 */
export function useCoHost(info: Loading<LiveInfo>, room: Room) {
  const isAnchor = () => info.data?.record.user_id === info.data?.me.id
  const coHost = reactive({
    step: 'none' as Step,
    partner: undefined as GroupMember | undefined,
    /** The anchor takes questions. */
    isOpen: true,
    showsPanel: false,

    ask: useAction(async (partner: GroupMember) => {
      if (coHost.step !== 'none') return void (coHost.showsPanel = true)
      must(coHost.isOpen, '请在更多开启连麦功能')
      if (!(await confirm({ title: '提示', text: '是否发起连麦请求?' })) || coHost.step !== 'none') return
      begin('asking', partner)
      await sayOrEnd('ASK_LIANMAI')
    }),
    accept: useAction(async () => {
      if (coHost.step !== 'asked') return
      coHost.step = 'joining'
      await sayOrEnd('ACCEPT_LIANMAI')
    }),
    refuse: useAction(() => leaveWith('REFUSE_LIANMAI')),
    /** Ends it, however far it has come. */
    cancel: useAction(async () => {
      if (coHost.step !== 'on') return leaveWith(isAnchor() ? 'ANCHOR_LIANMAI_NOT' : 'USER_LIANMAI_NOT')
      if (!isAnchor()) return leaveWith('CANCEL_LIANMAI')
      await post(anchor.unmix, of(coHost.partner!.id), { loading: true })
      await info.reload()
    }),
    /** The viewer's picture arrives, or can't. */
    sent: () => say('USER_LIANMAI_PUSH_SUCCESS').catch(tell),
    failed: () => leaveWith(coHost.step === 'on' ? 'CANCEL_LIANMAI' : 'ERROR_LIANMAI').catch(tell),
  })

  const of = (conn_user_id: number) => ({ record_id: info.data!.record.id, conn_user_id })
  const say = (kind: TalkOfTwo, to = coHost.partner!.id) => room.say(kind, { to })

  function begin(step: Step, partner: GroupMember) {
    Object.assign(coHost, { step, partner, showsPanel: true })
  }
  function end(why?: string) {
    Object.assign(coHost, { step: 'none', showsPanel: false })
    if (why) toast(why)
  }
  async function sayOrEnd(kind: TalkOfTwo) {
    try {
      await say(kind)
    } catch (error) {
      // It may have arrived all the same.
      void leaveWith('ERROR_LIANMAI').catch(() => {})
      throw error
    }
  }
  /** Whether it can be said or not: here it has ended. */
  async function leaveWith(kind: TalkOfTwo) {
    end()
    await say(kind)
  }

  async function show(viewer: number) {
    try {
      await post(anchor.mix, of(viewer), { loading: true })
    } catch (error) {
      // The answer alone may have been lost.
      await info.reload()
      if (coHost.step === 'on') return
      tell(error)
      await leaveWith('ERROR_LIANMAI')
    }
  }

  /** Runs when the partner says it to this phone, in one of these steps. */
  const fromPartner =
    (steps: Step[], run: () => unknown) =>
    ({ to }: { to: number }, from: number) => {
      if (to === info.data?.me.id && from === coHost.partner?.id && steps.includes(coHost.step)) run()
    }
  const endsWith = (why: string, steps: Step[] = ['asking', 'asked', 'joining']) => fromPartner(steps, () => end(why))

  room.listen({
    ASK_LIANMAI({ to }, from) {
      const asking = room.members.find(({ id }) => id === from)
      if (to !== info.data?.me.id || !asking) return
      // Both have asked each other.
      if (coHost.step === 'asking' && coHost.partner?.id === from) coHost.step = 'joining'
      else if (!coHost.isOpen) void say('ANCHOR_LIANMAI_NOT_OPEN', from).catch(tell)
      else if (coHost.step !== 'none') void say('BUSY_LIANMAI', from).catch(tell)
      else begin('asked', asking)
    },
    ACCEPT_LIANMAI: fromPartner(['asking'], () => (coHost.step = 'joining')),
    REFUSE_LIANMAI: endsWith('对方拒绝了您的连麦请求'),
    BUSY_LIANMAI: endsWith('对方正在连麦，请稍后再试'),
    ANCHOR_LIANMAI_NOT_OPEN: endsWith('主播已关闭了连麦功能'),
    ANCHOR_LIANMAI_NOT: endsWith('主播取消了连麦'),
    USER_LIANMAI_NOT: endsWith('用户取消了连麦'),
    ERROR_LIANMAI: endsWith('网络开小差啦~'),
    USER_LIANMAI_PUSH_SUCCESS: fromPartner(['joining'], () => isAnchor() && void show(coHost.partner!.id)),
    CANCEL_LIANMAI: fromPartner(['on'], () => isAnchor() && void coHost.cancel()),
  })

  // Who is seen, the mall knows: also after the anchor's phone was opened anew.
  watch(
    () => info.data?.record.guest,
    guest => {
      const isMine = guest && (isAnchor() || guest.user_id === info.data?.me.id)
      if (!isMine) return coHost.step === 'on' ? end('连麦已取消') : undefined
      if (coHost.step === 'on') return
      if (isAnchor()) {
        const { user_id: id, nickname: nick, avatar_url: avatar } = guest
        begin('on', { id, nick, avatar })
      }
      // Nobody's camera goes on by itself after a reload, nor was the end heard if its word got lost.
      else if (coHost.step !== 'joining')
        return void room.say('CANCEL_LIANMAI', { to: info.data!.record.user_id }).catch(tell)
      coHost.step = 'on'
      coHost.showsPanel = false
      toast('连麦成功')
    },
  )
  watch(
    () => coHost.step,
    (step, _, onCleanup) => {
      if (step !== 'joining') return
      hasSound.value = true
      const timer = setTimeout(() => {
        toast('网络开小差啦~')
        void coHost.failed()
      }, PATIENCE)
      onCleanup(() => clearTimeout(timer))
    },
  )
  // Who has left answers no more.
  watch(
    () => room.members.some(({ id }) => id === coHost.partner?.id),
    isHere => !isHere && !['none', 'on'].includes(coHost.step) && end('对方已离开直播间'),
  )
  return coHost
}

type TalkOfTwo = Extract<Kind, `${string}LIANMAI${string}`>
export type CoHost = ReturnType<typeof useCoHost>
