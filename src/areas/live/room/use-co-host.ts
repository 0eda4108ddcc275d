import { reactive, watch } from 'vue'
import { anchorApi } from '@/server/live'
import type { GroupMember, MessageKind, RoomMessages } from '@/server/messenger'
import { askMall, showError } from '@/session/request'
import { useAction } from '@/shared/requests/use-action'
import type { Loading } from '@/shared/requests/use-load'
import { confirm, toast } from '@/shell/feedback'
import { storedInTab } from '@/shell/storage'
import { usePage } from '@/shell/use-page'
import { hasSound } from './sound'
import { hasEnded, type LiveInfo } from './use-live-info'
import type { Room } from './use-room'

/** Milliseconds for the co-host's picture to arrive. If a message is lost, the camera would run on for nobody. */
const TIMEOUT = 30_000

/** `asked`: by the partner. `joining`: both have agreed, and the co-host's picture isn't there yet. */
type Step = 'none' | 'asking' | 'asked' | 'joining' | 'on'
const STEPS_BEFORE_ON: Step[] = ['asking', 'asked', 'joining']

/** The last live in which this phone itself co-hosted, not another one of the same member. */
const coHostedLive = storedInTab<number>('joinedLive')

/**
 * Co-hosting: a viewer is shown beside the anchor. Runs on both phones. One asks, the other accepts, the viewer's
 * picture is sent, and the anchor tells the mall to show it to all. Apart from requests, only the partner's messages count.
 */
export function useCoHost(info: Loading<LiveInfo>, room: Room) {
  const { after, isOnTop, onUnload } = usePage()
  const isAnchor = () => info.data?.record.user_id === info.data?.me.id
  const coHost = reactive({
    step: 'none' as Step,
    partner: undefined as GroupMember | undefined,
    /** The anchor can switch this off. */
    takesRequests: true,
    showsPanel: false,

    ask: useAction(async (partner: GroupMember) => {
      if (coHost.step !== 'none') return void (coHost.showsPanel = true)
      if (!(await confirm({ title: '提示', text: '是否发起连麦请求?' })) || coHost.step !== 'none') return
      if (!coHost.takesRequests)
        return void (await confirm({ title: '提示', text: '请在更多开启连麦功能', cancel: false }))
      openRequest('asking', partner)
      tell('ASK_LIANMAI')
    }),
    accept() {
      if (coHost.step !== 'asked') return
      coHost.step = 'joining'
      tell('ACCEPT_LIANMAI')
    },
    refuse: useAction(() => leaveWith('REFUSE_LIANMAI')),
    /** Cancels at any step. */
    cancel: useAction(async () => {
      if (coHost.step !== 'on') return leaveWith(isAnchor() ? 'ANCHOR_LIANMAI_NOT' : 'USER_LIANMAI_NOT')
      if (!isAnchor()) return leaveWith('CANCEL_LIANMAI', '连麦已取消')
      tell('ANCHOR_LIANMAI_CANCEL')
      try {
        await askMall(anchorApi.unmix, paramsFor(coHost.partner!.id), { loading: isOnTop() && '正在取消连麦' })
      } catch (error) {
        // If the viewer has left, the mall has removed them already.
        if (isPartnerHere()) throw error
      }
      // Again: now the others receive the live without the co-host.
      tell('ANCHOR_LIANMAI_CANCEL')
      await info.reload()
      end('连麦已取消')
    }),
    /** The viewer's picture has arrived at the mall. */
    reportPicture: () => tell('USER_LIANMAI_PUSH_SUCCESS'),
    /** Ends co-hosting after a fault; the member sees the reason. */
    giveUp: (reason: string) => leaveWith(coHost.step === 'on' ? 'CANCEL_LIANMAI' : 'ERROR_LIANMAI', reason),
  })

  const find = (member?: number) => [room.anchor, ...room.viewers].find(one => one?.id === member)
  const isPartnerHere = () => find(coHost.partner?.id) !== undefined
  const paramsFor = (conn_user_id: number) => ({ record_id: info.data!.record.id, conn_user_id })
  function tell(kind: CoHostMessage, to = coHost.partner!.id) {
    const { id: fromID, nickname: name, avatar_url: avatar } = info.data!.me
    void room.tell(kind, { to, fromID, name, avatar })
  }

  function openRequest(step: Step, partner: GroupMember) {
    Object.assign(coHost, { step, partner, showsPanel: true })
  }
  function start() {
    if (coHost.step === 'on') return
    Object.assign(coHost, { step: 'on', showsPanel: false })
  }
  function end(reason?: string) {
    const { step } = coHost
    if (step === 'none') return
    Object.assign(coHost, { step: 'none', showsPanel: false })
    // The end of the live has a page of its own.
    if (!reason || hasEnded(info.data!.record)) return
    // Dialogs for withdrawn requests would pile up.
    if (step === 'asked') toast(reason)
    else void after(0, () => void confirm({ title: '提示', text: reason, cancel: false }))
  }
  function leaveWith(kind: CoHostMessage, reason?: string) {
    end(reason)
    tell(kind)
  }

  /** Tells the mall to show the viewer, unless one side has cancelled meanwhile. */
  async function showToAll(viewer: number) {
    const isWanted = () => coHost.partner?.id === viewer && ['joining', 'on'].includes(coHost.step)
    try {
      await askMall(anchorApi.mix, paramsFor(viewer), { loading: '开始连麦' })
      if (!isWanted()) return void (await askMall(anchorApi.unmix, paramsFor(viewer)))
      start()
      toast('连麦成功')
      tell('ANCHOR_LIANMAI_PUSH_SUCCESS')
    } catch (error) {
      showError(error)
      // The request may have succeeded although its answer was lost.
      void askMall(anchorApi.unmix, paramsFor(viewer), { background: true }).catch(() => {})
      if (isWanted()) leaveWith('ERROR_LIANMAI')
    }
  }

  /** Only the partner's messages count, in the given steps: others could switch the camera on, or end co-hosting. */
  const fromPartner =
    (steps: Step[], run: () => unknown) =>
    ({ to }: RoomMessages[CoHostMessage], from: number) => {
      if (isMe(to) && from === coHost.partner?.id && steps.includes(coHost.step)) run()
    }
  /** Other clients may send the id as text. */
  const isMe = (id?: number) => Number(id) === info.data?.me.id
  /** Once the viewer is shown, only the anchor can tell the mall to stop that. */
  const endOrCancel = (reason: string) => (coHost.step === 'on' && isAnchor() ? void coHost.cancel() : end(reason))
  /** A handler that ends co-hosting with a message to the member. */
  const endingWith = (reason: string, steps = STEPS_BEFORE_ON) => fromPartner(steps, () => endOrCancel(reason))

  room.listen({
    ASK_LIANMAI(request, from) {
      // Viewers can't ask each other.
      if (!isMe(request.to) || (!isAnchor() && from !== info.data!.record.user_id)) return
      // Both have asked each other: that counts as agreed.
      if (coHost.step === 'asking' && coHost.partner?.id === from) coHost.step = 'joining'
      else if (!coHost.takesRequests) void room.tell('ANCHOR_LIANMAI_NOT_OPEN', request)
      // As the new partner, they would replace a guest whom nobody could remove any more.
      else if (coHost.step !== 'none') tell('BUSY_LIANMAI', from)
      else {
        const { name: nick = '', avatar = '' } = request
        const asker = find(from) ?? { id: from, nick, avatar }
        openRequest('asked', asker)
        if (!isOnTop()) toast(`${asker.nick}想和你连麦，请返回直播间`)
      }
    },
    // The anchor's phone sends the request back, so `fromID` is the viewer who asked.
    ANCHOR_LIANMAI_NOT_OPEN({ fromID }) {
      if (isMe(fromID) && coHost.step === 'asking') end('主播已关闭了连麦功能')
    },
    ACCEPT_LIANMAI: fromPartner(['asking'], () => (coHost.step = 'joining')),
    REFUSE_LIANMAI: endingWith('对方拒绝了您的连麦请求'),
    BUSY_LIANMAI: endingWith('对方正在连麦，请稍后再试'),
    ANCHOR_LIANMAI_NOT: fromPartner(STEPS_BEFORE_ON, () => end()),
    USER_LIANMAI_NOT: endingWith('用户取消了连麦'),
    ERROR_LIANMAI: endingWith('网络开小差啦~', [...STEPS_BEFORE_ON, 'on']),
    USER_LIANMAI_PUSH_SUCCESS: fromPartner(['joining'], () => isAnchor() && void showToAll(coHost.partner!.id)),
    ANCHOR_LIANMAI_PUSH_SUCCESS: fromPartner(['joining'], () => !isAnchor() && start()),
    CANCEL_LIANMAI: endingWith('连麦已取消', ['on']),
    ANCHOR_LIANMAI_CANCEL: endingWith('连麦已取消', ['joining', 'on']),
  })

  /** A member with two phones is asked on each: the answer from one closes the question on the other. */
  function closeAnsweredQuestion({ to }: RoomMessages[CoHostMessage], from: number) {
    if (from === info.data?.me.id && Number(to) === coHost.partner?.id && coHost.step === 'asked') end()
  }
  room.listen({ ACCEPT_LIANMAI: closeAnsweredQuestion, REFUSE_LIANMAI: closeAnsweredQuestion })

  // Malls that send `guest` restore co-hosting after a page reload.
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
      // The camera doesn't restart after a reload, so the anchor's phone is told to end co-hosting.
      else if (!['joining', 'on'].includes(coHost.step) && coHostedLive.get() === info.data!.record.id)
        tell('CANCEL_LIANMAI', info.data!.record.user_id)
    },
  )
  watch(
    () => coHost.step,
    (step, _, onCleanup) => {
      if (step !== 'joining') return
      hasSound.value = true
      coHostedLive.set(info.data!.record.id)
      const timer = setTimeout(() => coHost.giveUp('网络开小差啦~'), TIMEOUT)
      onCleanup(() => clearTimeout(timer))
    },
  )
  watch(isPartnerHere, isHere => !isHere && endOrCancel('对方已离开直播间'))
  onUnload(() => coHost.step !== 'none' && void coHost.cancel())
  return coHost
}

type CoHostMessage = Extract<MessageKind, `${string}LIANMAI${string}`>
export type CoHost = ReturnType<typeof useCoHost>
