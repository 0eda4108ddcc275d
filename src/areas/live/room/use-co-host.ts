import { reactive, watch } from 'vue'
import { anchorApi } from '@/server/live'
import type { GroupMember, Kind, RoomTalk } from '@/server/messenger'
import { post, tell } from '@/session/request'
import { must, useAction } from '@/shared/requests/use-action'
import type { Loading } from '@/shared/requests/use-load'
import { confirm, toast } from '@/shell/feedback'
import { storedInTab } from '@/shell/storage'
import { usePage } from '@/shell/use-page'
import { hasEnded, type LiveInfo } from './use-live-info'
import { hasSound } from './sound'
import type { Room } from './use-room'

/** Milliseconds in which the viewer's picture must arrive: a word between the phones may have been lost. */
const PATIENCE = 30_000

/** `joining`: both have agreed, and the viewer's picture is on its way. */
type Step = 'none' | 'asking' | 'asked' | 'joining' | 'on'
const BEFORE: Step[] = ['asking', 'asked', 'joining']

/** The live in which a viewer was last filmed here. Another phone of theirs has no part in it. */
const joined = storedInTab<number>('joinedLive')

/**
 * How the anchor and a viewer come to be seen together, the same on both phones: one asks, the other agrees, the
 * viewer's picture goes out, and the anchor lets the mall show it to everybody. Only the partner is listened to.
 */
export function useCoHost(info: Loading<LiveInfo>, room: Room) {
  const { after, isOnTop, onUnload } = usePage()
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
      void say('ANCHOR_LIANMAI_CANCEL').catch(tell)
      try {
        await post(anchorApi.unmix, of(coHost.partner!.id), { loading: isOnTop() && '正在取消连麦' })
      } catch (error) {
        // A viewer who has left is out of the picture, whatever the mall says.
        if (isPartnerHere()) throw error
      }
      await info.reload()
      end('连麦已取消')
    }),
    /** The viewer's picture arrives, or can't. */
    sent: () => say('USER_LIANMAI_PUSH_SUCCESS').catch(tell),
    failed: (why: string) => leaveWith(coHost.step === 'on' ? 'CANCEL_LIANMAI' : 'ERROR_LIANMAI', why).catch(tell),
  })

  const isPartnerHere = () => room.members.some(({ id }) => id === coHost.partner?.id)
  const of = (conn_user_id: number) => ({ record_id: info.data!.record.id, conn_user_id })
  function say(kind: TalkOfTwo, to = coHost.partner!.id) {
    const { id: fromID, nickname: name, avatar_url: avatar } = info.data!.me
    return room.say(kind, { to, fromID, name, avatar })
  }

  function begin(step: Step, partner: GroupMember) {
    Object.assign(coHost, { step, partner, showsPanel: true })
  }
  function start() {
    if (coHost.step === 'on') return
    Object.assign(coHost, { step: 'on', showsPanel: false })
    toast('连麦成功')
  }
  function end(why?: string) {
    const { step } = coHost
    if (step === 'none') return
    Object.assign(coHost, { step: 'none', showsPanel: false })
    // The live has ended, and says so itself.
    if (!why || hasEnded(info.data!.record)) return
    // A question that was taken back needs no confirmation.
    if (step === 'asked') toast(why)
    else void after(0, () => void confirm({ title: '提示', text: why, cancel: false }))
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
  async function leaveWith(kind: TalkOfTwo, why?: string) {
    end(why)
    await say(kind)
  }

  /** Lets the mall show the viewer, unless either has given up meanwhile. */
  async function show(viewer: number) {
    const isWanted = () => coHost.partner?.id === viewer && ['joining', 'on'].includes(coHost.step)
    try {
      await post(anchorApi.mix, of(viewer), { loading: '开始连麦' })
      if (!isWanted()) return void (await post(anchorApi.unmix, of(viewer)))
      start()
      await say('ANCHOR_LIANMAI_PUSH_SUCCESS')
    } catch (error) {
      tell(error)
      // The answer alone may have been lost.
      void post(anchorApi.unmix, of(viewer), { background: true }).catch(() => {})
      if (isWanted()) await leaveWith('ERROR_LIANMAI').catch(() => {})
    }
  }

  /** Runs when the partner says it to this phone, in one of these steps. */
  const fromPartner =
    (steps: Step[], run: () => unknown) =>
    ({ to }: RoomTalk[TalkOfTwo], from: number) => {
      if (isMe(to) && from === coHost.partner?.id && steps.includes(coHost.step)) run()
    }
  /** Other clients may write a number as text. */
  const isMe = (id?: number) => Number(id) === info.data?.me.id
  /** Whom the mall shows, only the anchor can take away again. */
  const lose = (why: string) => (coHost.step === 'on' && isAnchor() ? void coHost.cancel() : end(why))
  const endsWith = (why: string, steps = BEFORE) => fromPartner(steps, () => lose(why))

  room.listen({
    ASK_LIANMAI(question, from) {
      const asking = room.members.find(({ id }) => id === from)
      if (!isMe(question.to) || !asking) return
      // Both have asked each other.
      if (coHost.step === 'asking' && coHost.partner?.id === from) coHost.step = 'joining'
      else if (!coHost.isOpen) void room.say('ANCHOR_LIANMAI_NOT_OPEN', question).catch(tell)
      else if (coHost.step !== 'none') void say('BUSY_LIANMAI', from).catch(tell)
      else {
        begin('asked', asking)
        if (!isOnTop()) toast(`${asking.nick}想和你连麦，请返回直播间`)
      }
    },
    // The question itself comes back.
    ANCHOR_LIANMAI_NOT_OPEN({ fromID }, from) {
      if (isMe(fromID) && from === coHost.partner?.id && coHost.step === 'asking') end('主播已关闭了连麦功能')
    },
    ACCEPT_LIANMAI: fromPartner(['asking'], () => (coHost.step = 'joining')),
    REFUSE_LIANMAI: endsWith('对方拒绝了您的连麦请求'),
    BUSY_LIANMAI: endsWith('对方正在连麦，请稍后再试'),
    ANCHOR_LIANMAI_NOT: endsWith('主播取消了连麦'),
    USER_LIANMAI_NOT: endsWith('用户取消了连麦'),
    ERROR_LIANMAI: endsWith('网络开小差啦~', [...BEFORE, 'on']),
    USER_LIANMAI_PUSH_SUCCESS: fromPartner(['joining'], () => isAnchor() && void show(coHost.partner!.id)),
    ANCHOR_LIANMAI_PUSH_SUCCESS: fromPartner(['joining'], () => !isAnchor() && start()),
    CANCEL_LIANMAI: endsWith('连麦已取消', ['on']),
    ANCHOR_LIANMAI_CANCEL: endsWith('连麦已取消', ['joining', 'on']),
  })

  // Some malls tell who is seen: then it is known also after a phone was opened anew.
  watch(
    () => info.data?.record.guest,
    guest => {
      const isMine = guest && (isAnchor() || guest.user_id === info.data?.me.id)
      if (!isMine) return coHost.step === 'on' ? end('连麦已取消') : undefined
      if (isAnchor()) {
        const { user_id: id, nickname: nick, avatar_url: avatar } = guest
        coHost.partner = { id, nick, avatar }
        start()
      }
      // After a reload the viewer's camera stays off: the anchor is told, in case that word got lost before.
      else if (!['joining', 'on'].includes(coHost.step) && joined.get() === info.data!.record.id)
        void say('CANCEL_LIANMAI', info.data!.record.user_id).catch(tell)
    },
  )
  watch(
    () => coHost.step,
    (step, _, onCleanup) => {
      if (step !== 'joining') return
      hasSound.value = true
      joined.set(info.data!.record.id)
      const timer = setTimeout(() => coHost.failed('网络开小差啦~'), PATIENCE)
      onCleanup(() => clearTimeout(timer))
    },
  )
  // The partner has left the room.
  watch(isPartnerHere, isHere => !isHere && lose('对方已离开直播间'))
  onUnload(() => coHost.step !== 'none' && void coHost.cancel())
  return coHost
}

type TalkOfTwo = Extract<Kind, `${string}LIANMAI${string}`>
export type CoHost = ReturnType<typeof useCoHost>
