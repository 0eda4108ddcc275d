import { computed, reactive, shallowRef, watch } from 'vue'
import { anchorApi, type LiveGoods, LiveStatus } from '@/server/live'
import {
  ANCHOR_ONLY,
  MESSAGE_CODES,
  type GroupMember,
  type GroupMessage,
  type MessageKind,
  type RoomNews,
  type RoomMessages,
} from '@/server/messenger'
import { readReply } from '@/session/read-reply'
import { post } from '@/session/request'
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

const KIND_BY_CODE = new Map(Object.entries(MESSAGE_CODES).map(([kind, code]) => [code, kind as MessageKind]))
/** Kinds with plain text; all others carry JSON. */
const TEXT_KINDS: MessageKind[] = ['TEXT', 'IN', 'CLOSE_LIVE', 'ANCHOROPENLIVE', 'USER_BUYS', 'ANCHOR_GOODSLIST']
/** Kinds that only the anchor may send. */
const ANCHOR_KINDS: MessageKind[] = [
  'IN',
  'CLOSE_LIVE',
  'ANCHOROPENLIVE',
  'ANCHOR_GOODSLIST',
  'EXPLAIN',
  'REMOVE_EXPLAIN',
]
/** A longer chat loses its older half. */
const MAX_LINES = 100

/** So many viewers are listed on other phones than the anchor's. */
const MOST_VIEWERS = 50
/** So many arrivals are announced at once. */
const MOST_ARRIVALS = 3

/** The chat and the audience of a running live. The room is left when the page closes. `onJoin` runs on entering. */
export function useRoom(info: Loading<LiveInfo>, onJoin: () => unknown) {
  const record = computed(() => info.data?.record)
  const isAnchor = () => info.data?.me.id === record.value?.user_id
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
    /** How many viewers there are. */
    audience: 0,
    likes: 0,
    /** The product on screen. */
    goods: undefined as LiveGoods | undefined,
    isOnline: true,
    /** The messaging service refuses this phone, or the live has no group. */
    isRefused: computed(
      () => wasRefused.value || (record.value?.status === LiveStatus.running && !record.value.im_group_id),
    ),
    /** Resolves with true once the message is sent: after a break of the network, when it is back. */
    async tell<Kind extends MessageKind>(kind: Kind, content: RoomMessages[Kind]) {
      if (!group) return false
      const data = typeof content === 'string' ? content : JSON.stringify(content)
      await group.tell(MESSAGE_CODES[kind], data, ANCHOR_ONLY.includes(kind) ? 'anchor' : undefined)
      return true
    },
    listen: (handlers: Handlers) => void listeners.push(handlers),
  })

  function showNews(news?: RoomNews) {
    room.isAnchorAway = !news
    const { nick_name: nick = '主播', head_img: avatar = '' } = record.value?.anchor ?? {}
    room.anchor = news && { id: record.value!.user_id, nick, avatar }
    if (!news || isAnchor()) return
    room.viewers = news.viewers
    room.audience = news.audience
    room.likes = Math.max(room.likes, news.likes)
  }

  /** On the anchor's phone: the viewers whose arrival was announced, or who were there before the anchor. */
  let greeted: Set<number> | undefined
  let isTelling = false
  /** Tells the others who is there: less often in a large room, where that takes longer. Only the anchor's phone does it. */
  function tellNews() {
    if (isTelling || !isAnchor()) return
    isTelling = true
    setTimeout(
      () => {
        isTelling = false
        const { viewers, audience, likes } = room
        group?.tellNews({ audience, viewers: viewers.slice(0, MOST_VIEWERS), likes })
        const newcomers = greeted ? viewers.filter(({ id }) => !greeted!.has(id)) : []
        for (const { nick } of newcomers.slice(-MOST_ARRIVALS)) void room.tell('IN', `${nick}进入直播间！`)
        if (greeted) greeted = new Set(viewers.map(({ id }) => id))
      },
      1000 + 2 * room.audience,
    )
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
    const shown = await post(anchorApi.onScreen, params, { background: true }).catch(() => undefined)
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

  /** The anchor has added or removed a co-host. The address of the co-host's video is part of the record. */
  function reloadForCoHost(_: unknown, from: number) {
    if (from === record.value?.user_id) void info.reload()
  }
  room.listen({
    REWARD(gift) {
      const equalGift = room.gifts.find(
        ({ user, avatar, reward }) => user === gift.user && avatar === gift.avatar && reward === gift.reward,
      )
      // Equal gifts are added up, so others don't wait long.
      if (equalGift) equalGift.count = Number(equalGift.count) + Number(gift.count)
      else room.gifts.push(gift)
    },
    LIKE(count) {
      room.likes += count
      tellNews()
    },
    EXPLAIN: showGoods,
    REMOVE_EXPLAIN: () => showGoods(),
    ANCHOR_LIANMAI_PUSH_SUCCESS: reloadForCoHost,
    ANCHOR_LIANMAI_CANCEL: reloadForCoHost,
  })

  function receive({ random, nick, description, data }: GroupMessage, from: number) {
    const kind = KIND_BY_CODE.get(description)
    if (!kind || (ANCHOR_KINDS.includes(kind) && from !== record.value?.user_id)) return
    if (kind === 'TEXT' || kind === 'IN') {
      const speaker = (from === room.anchor?.id && room.anchor.nick) || nick || String(from)
      room.lines.push({ id: random, nick: speaker, text: data, isArrival: kind === 'IN' })
      if (room.lines.length > MAX_LINES) room.lines.splice(0, room.lines.length - MAX_LINES / 2)
    }
    const content = (TEXT_KINDS.includes(kind) ? data : readReply(data)) as never
    for (const listener of listeners) listener[kind]?.(content, from)
  }

  /** Pictures and goods don't wait for this script, which is large. */
  const messenger = useLoad(() => import('./join-group'), { once: true })
  let group: Group | undefined
  watch(
    () => messenger.data && record.value?.status === LiveStatus.running && String(record.value.im_group_id ?? ''),
    (id, _, onCleanup) => {
      if (!id) return
      group = messenger.data!.joinGroup(id, () => info.data!.me, record.value!.user_id, {
        joined() {
          greeted = new Set(room.viewers.map(({ id }) => id))
          tellNews()
          void onJoin()
        },
        message: receive,
        news: showNews,
        viewers(current) {
          room.viewers = current
          room.audience = current.length
          tellNews()
        },
        connected() {
          // The live may have ended meanwhile.
          if (!room.isOnline) void info.reload()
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
