import { computed, reactive, shallowRef, watch } from 'vue'
import { anchorApi, type LiveGoods, LiveStatus } from '@/server/live'
import {
  type GroupMember,
  type GroupMessage,
  type MessageKind,
  messageOf,
  MESSAGES,
  type RoomMessages,
  type RoomNews,
} from '@/server/messenger'
import { readReply } from '@/session/read-reply'
import { askMall } from '@/session/request'
import { type Loading, useLoad } from '@/shared/requests/use-load'
import type { Group } from './join-group'
import type { LiveInfo } from './use-live-info'

/** Handlers by kind of message; `from` is the sender's member id. */
type Handlers = { [Kind in MessageKind]?: (content: RoomMessages[Kind], from: number) => void }

export interface Line {
  id: number
  nick: string
  text: string
  /** The line says that a viewer has entered. */
  isArrival: boolean
}

const KINDS = Object.keys(MESSAGES) as MessageKind[]

/** A longer chat loses its older half. */
const MAX_LINES = 100

/** The chat and the audience of a running live. The room is left when the page closes. `onJoin` runs on entering. */
export function useRoom(info: Loading<LiveInfo>, onJoin: () => void) {
  const record = computed(() => info.data?.record)
  /** Pictures and goods don't wait for this script, which is large. */
  const messenger = useLoad(() => import('./join-group'), { once: true })
  let group: Group | undefined
  const wasRefused = shallowRef(false)
  const listeners: Handlers[] = []
  const room = reactive({
    lines: [] as Line[],
    /** Gifts to be shown. */
    gifts: [] as RoomMessages['REWARD'][],
    /** The anchor, while they are in the room, with the name and picture of the anchor's profile. */
    anchor: undefined as GroupMember | undefined,
    /** The anchor was in the room, and has left. */
    isAnchorAway: false,
    /** All on the anchor's phone, elsewhere the first ones. */
    viewers: shallowRef<GroupMember[]>([]),
    /** How many viewers there are, as the anchor's phone tells the others. */
    audience: undefined as number | undefined,
    likes: 0,
    /** The product on screen. */
    goods: undefined as LiveGoods | undefined,
    isOnline: true,
    /** There is no messaging service, it refuses this phone, or the live has no group. */
    isRefused: computed(
      () =>
        wasRefused.value ||
        messenger.failure !== undefined ||
        (record.value?.status === LiveStatus.running && !record.value.im_group_id),
    ),
    /** Resolves with true once the message is sent: after a break of the network, when it is back. */
    async tell<Kind extends MessageKind>(kind: Kind, content: RoomMessages[Kind]) {
      if (!group) return false
      const message = messageOf(info.data!.me.nickname, kind, content)
      await group.tell(message, MESSAGES[kind].sender === 'viewer' ? 'anchor' : 'all')
      return true
    },
    /** On the anchor's phone. */
    tellNews: (news: RoomNews) => group?.tellNews(news),
    listen: (handlers: Handlers) => void listeners.push(handlers),
  })

  function showNews(news?: RoomNews) {
    room.isAnchorAway = !news
    const { nick_name: nick = '主播', head_img: avatar = '' } = record.value?.anchor ?? {}
    room.anchor = news && { id: record.value!.user_id, nick, avatar }
    // The anchor's phone knows better.
    if (!news || info.data?.me.id === record.value?.user_id) return
    room.viewers = news.viewers
    room.audience = news.audience
    room.likes = Math.max(room.likes, news.likes)
  }

  /** Counts requests and messages about the product on screen, so that older answers are recognised. */
  let goodsVersion = 0
  function showGoods(goods?: LiveGoods) {
    goodsVersion++
    room.goods = goods
  }
  async function loadGoods() {
    const version = ++goodsVersion
    const params = { record_id: info.data!.record.id }
    const shown = await askMall(anchorApi.onScreen, params, { background: true }).catch(() => undefined)
    if (shown && version === goodsVersion) room.goods = shown.list?.[0]
  }
  watch(
    () => info.data,
    data => {
      if (!data) return
      room.likes = Math.max(room.likes, data.record.like_num || 0)
      if (data.record.status === LiveStatus.running) void loadGoods()
    },
    { immediate: true },
  )

  room.listen({
    REWARD: gift => void room.gifts.push(gift),
    // Text from a changed client would stay in everybody's figure.
    LIKE: count => (room.likes += Number(count) || 0),
    EXPLAIN: showGoods,
    REMOVE_EXPLAIN: () => showGoods(),
    // The address of the co-host's video is part of the record.
    ANCHOR_LIANMAI_PUSH_SUCCESS: info.reload,
    ANCHOR_LIANMAI_CANCEL: info.reload,
  })

  function receive({ random, nick, description, data }: GroupMessage, from: number) {
    const kind = KINDS.find(kind => MESSAGES[kind].code === description)
    if (!kind || (MESSAGES[kind].sender === 'anchor' && from !== record.value?.user_id)) return
    if (kind === 'TEXT' || kind === 'IN') {
      const speaker = (from === room.anchor?.id && room.anchor.nick) || nick || String(from)
      room.lines.push({ id: random, nick: speaker, text: data, isArrival: kind === 'IN' })
      if (room.lines.length > MAX_LINES) room.lines.splice(0, room.lines.length - MAX_LINES / 2)
    }
    const content = (MESSAGES[kind].isText ? data : readReply(data)) as never
    for (const listener of listeners) listener[kind]?.(content, from)
  }

  watch(
    () => messenger.data && record.value?.status === LiveStatus.running && String(record.value.im_group_id ?? ''),
    (id, _, onCleanup) => {
      if (!id) return
      group = messenger.data!.joinGroup(id, () => info.data!.me, record.value!.user_id, {
        joined: onJoin,
        message: receive,
        news: showNews,
        viewers: current => (room.viewers = current),
        connected() {
          // The live may have ended meanwhile.
          if (!room.isOnline || wasRefused.value) void info.reload()
          room.isOnline = true
          wasRefused.value = false
        },
        lost(isRefused) {
          // Shows whether the live or the login has ended, and brings a new signature.
          if (isRefused && !wasRefused.value) void info.reload()
          wasRefused.value = isRefused
          room.isOnline = isRefused
        },
      })
      onCleanup(() => {
        group?.leave()
        group = undefined
      })
    },
    { immediate: true },
  )
  return room
}

export type Room = ReturnType<typeof useRoom>
