import { computed, reactive, shallowRef, watch } from 'vue'
import { anchorApi, type LiveGoods, LiveStatus } from '@/server/live'
import {
  MESSAGE_CODES,
  type GroupMember,
  type GroupMessage,
  type MessageKind,
  type RoomMessages,
} from '@/server/messenger'
import { readReply } from '@/session/read-reply'
import { post } from '@/session/request'
import { must } from '@/shared/requests/use-action'
import type { Loading } from '@/shared/requests/use-load'
import { joinGroup } from './join-group'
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
const ANCHOR_KINDS: MessageKind[] = ['CLOSE_LIVE', 'ANCHOROPENLIVE', 'ANCHOR_GOODSLIST', 'EXPLAIN', 'REMOVE_EXPLAIN']
/** A longer chat loses its older half. */
const MAX_LINES = 100

/** The chat and the audience of a running live. The room is left when the page closes. `onJoin` runs on entering. */
export function useRoom(info: Loading<LiveInfo>, onJoin = () => {}) {
  const record = computed(() => info.data?.record)
  const members = shallowRef<GroupMember[]>()
  const wasRefused = shallowRef(false)
  const isAnchor = ({ id }: GroupMember) => id === record.value?.user_id
  /** The anchor appears with the name and picture of the anchor's profile, not with the member's own. */
  function asShown(member: GroupMember): GroupMember {
    const { nick_name, head_img } = (isAnchor(member) && record.value?.anchor) || {}
    return { ...member, nick: nick_name || member.nick || String(member.id), avatar: head_img || member.avatar }
  }
  const listeners: Handlers[] = []
  /** `time` is in milliseconds. */
  const likes = shallowRef<{ time: number; count: number }[]>([])
  const room = reactive({
    lines: [] as Line[],
    /** Gifts to be shown. */
    gifts: [] as RoomMessages['REWARD'][],
    members: computed(() => members.value ?? []),
    anchor: computed(() => members.value?.find(isAnchor)),
    viewers: computed(() => members.value?.filter(member => !isAnchor(member)) ?? []),
    /** Also true while the members are loading. */
    isAnchorHere: computed(() => !members.value || members.value.some(isAnchor)),
    /** New likes, which the record's own count doesn't include yet. */
    likes: computed(() => likes.value.reduce((sum, { count }) => sum + count, 0)),
    /** The product on screen. */
    goods: undefined as LiveGoods | undefined,
    isOnline: true,
    /** The mall refuses to let this phone into the chat. */
    isRefused: computed(
      () => wasRefused.value || (record.value?.status === LiveStatus.running && !record.value.im_group_id),
    ),
    async send<Kind extends MessageKind>(kind: Kind, content: RoomMessages[Kind]) {
      must(group, '暂时无法聊天')
      await group.send(MESSAGE_CODES[kind], typeof content === 'string' ? content : JSON.stringify(content))
    },
    listen: (handlers: Handlers) => void listeners.push(handlers),
  })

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
      likes.value = likes.value.filter(({ time }) => time > data.requestedAt)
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
    LIKE: count => (likes.value = [...likes.value, { time: Date.now(), count }]),
    EXPLAIN: showGoods,
    REMOVE_EXPLAIN: () => showGoods(),
    ANCHOROPENLIVE: info.reload,
    ANCHOR_LIANMAI_PUSH_SUCCESS: reloadForCoHost,
    ANCHOR_LIANMAI_CANCEL: reloadForCoHost,
  })

  function receive({ id, nick, user_id, description, data }: GroupMessage) {
    const kind = KIND_BY_CODE.get(description)
    if (!kind || (ANCHOR_KINDS.includes(kind) && user_id !== record.value?.user_id)) return
    if (kind === 'TEXT' || kind === 'IN') {
      const speaker = asShown({ id: user_id, nick, avatar: '' })
      room.lines.push({ id, nick: speaker.nick, text: data, isArrival: kind === 'IN' })
      if (room.lines.length > MAX_LINES) room.lines.splice(0, room.lines.length - MAX_LINES / 2)
    }
    const content = (TEXT_KINDS.includes(kind) ? data : readReply(data)) as never
    for (const listener of listeners) listener[kind]?.(content, user_id)
  }

  let group: ReturnType<typeof joinGroup> | undefined
  watch(
    () => (record.value?.status === LiveStatus.running ? String(record.value.im_group_id ?? '') : ''),
    (id, _, onCleanup) => {
      if (!id) return
      const joinedGroup = joinGroup(id, {
        joined: onJoin,
        message: receive,
        members: current => (members.value = current.map(asShown)),
        network(works) {
          // The live may have ended while offline.
          if (works && !room.isOnline) void info.reload()
          room.isOnline = works
          if (works) wasRefused.value = false
        },
        refused() {
          // A refusal is an answer, too: the network works.
          room.isOnline = wasRefused.value = true
          // Shows whether the live has ended.
          void info.reload()
        },
      })
      group = joinedGroup
      onCleanup(() => {
        joinedGroup.leave()
        group = undefined
      })
    },
    { immediate: true },
  )
  return room
}

export type Room = ReturnType<typeof useRoom>
