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

/** A page's handlers, by kind of message. */
type Handlers = { [Said in MessageKind]?: (said: RoomMessages[Said], from: number) => void }

export interface Line {
  id: number
  nick: string
  text: string
  /** A viewer has entered. */
  isEntry: boolean
}

const kinds = new Map(Object.entries(MESSAGE_CODES).map(([kind, code]) => [code, kind as MessageKind]))
/** Kinds with plain text; all others carry JSON. */
const TEXTS: MessageKind[] = ['TEXT', 'IN', 'CLOSE_LIVE', 'ANCHOROPENLIVE', 'USER_BUYS', 'ANCHOR_GOODSLIST']
/** Only accepted from the anchor. */
const ANCHORS: MessageKind[] = ['CLOSE_LIVE', 'ANCHOROPENLIVE', 'ANCHOR_GOODSLIST', 'EXPLAIN', 'REMOVE_EXPLAIN']
const MOST_LINES = 100

/** The chat and the audience of a running live. The room is left when the page closes. */
export function useRoom(info: Loading<LiveInfo>, joined = () => {}) {
  const record = computed(() => info.data?.record)
  const members = shallowRef<GroupMember[]>()
  const refused = shallowRef(false)
  const isAnchor = ({ id }: GroupMember) => id === record.value?.user_id
  const listeners: Handlers[] = []
  const likes = shallowRef<{ at: number; count: number }[]>([])
  const room = reactive({
    lines: [] as Line[],
    /** Gifts to be shown. */
    gifts: [] as RoomMessages['REWARD'][],
    members: computed(() => members.value ?? []),
    anchor: computed(() => members.value?.find(isAnchor)),
    viewers: computed(() => members.value?.filter(one => !isAnchor(one)) ?? []),
    /** True until the members have loaded. */
    isAnchorHere: computed(() => !members.value || members.value.some(isAnchor)),
    /** Likes since the record was requested, which its count lacks. */
    likes: computed(() => likes.value.reduce((sum, { count }) => sum + count, 0)),
    /** The product on screen. */
    goods: undefined as LiveGoods | undefined,
    isOnline: true,
    /** The mall refuses to let this phone into the chat. */
    isRefused: computed(
      () => refused.value || (record.value?.status === LiveStatus.running && !record.value.im_group_id),
    ),
    async send<Said extends MessageKind>(kind: Said, said: RoomMessages[Said]) {
      must(group, '暂时无法聊天')
      await group.send(MESSAGE_CODES[kind], typeof said === 'string' ? said : JSON.stringify(said))
    },
    listen: (handlers: Handlers) => void listeners.push(handlers),
  })

  /** Counts requests and messages about the product on screen, so that older answers are recognised. */
  let goodsVersion = 0
  function show(goods?: LiveGoods) {
    goodsVersion++
    room.goods = goods
  }
  async function findGoods() {
    const mine = ++goodsVersion
    const ask = { record_id: info.data!.record.id }
    const shown = await post(anchorApi.onScreen, ask, { background: true }).catch(() => undefined)
    if (shown && mine === goodsVersion) room.goods = shown.list?.[0]
  }
  watch(
    () => info.data,
    data => {
      if (!data) return
      likes.value = likes.value.filter(({ at }) => at > data.asked)
      if (data.record.status === LiveStatus.running) void findGoods()
    },
    { immediate: true },
  )

  /** The anchor has added or removed a co-host. */
  function seeGuest(_: unknown, from: number) {
    if (from === record.value?.user_id) void info.reload()
  }
  room.listen({
    REWARD(gift) {
      const same = room.gifts.find(
        ({ user, avatar, reward }) => user === gift.user && avatar === gift.avatar && reward === gift.reward,
      )
      // Equal gifts are added up, so others don't wait long.
      if (same) same.count = Number(same.count) + Number(gift.count)
      else room.gifts.push(gift)
    },
    LIKE: count => (likes.value = [...likes.value, { at: Date.now(), count }]),
    EXPLAIN: show,
    REMOVE_EXPLAIN: () => show(),
    ANCHOROPENLIVE: info.reload,
    ANCHOR_LIANMAI_PUSH_SUCCESS: seeGuest,
    ANCHOR_LIANMAI_CANCEL: seeGuest,
  })

  function receive({ id, nick, user_id, description, data }: GroupMessage) {
    const kind = kinds.get(description)
    if (!kind || (ANCHORS.includes(kind) && user_id !== record.value?.user_id)) return
    if (kind === 'TEXT' || kind === 'IN') {
      room.lines.push({ id, nick: nick || String(user_id), text: data, isEntry: kind === 'IN' })
      if (room.lines.length > MOST_LINES) room.lines.splice(0, room.lines.length - MOST_LINES / 2)
    }
    const said = (TEXTS.includes(kind) ? data : readReply(data)) as never
    for (const listener of listeners) listener[kind]?.(said, user_id)
  }

  let group: ReturnType<typeof joinGroup> | undefined
  watch(
    () => (record.value?.status === LiveStatus.running ? String(record.value.im_group_id ?? '') : ''),
    (id, _, onCleanup) => {
      if (!id) return
      const mine = joinGroup(id, {
        joined,
        message: receive,
        members(present) {
          members.value = present.map(one => ({ ...one, nick: one.nick || String(one.id) }))
          refused.value = false
        },
        network(works) {
          // The live may have ended while offline.
          if (works && !room.isOnline) void info.reload()
          room.isOnline = works
        },
        refused() {
          room.isOnline = refused.value = true
          // Shows whether the live has ended.
          void info.reload()
        },
      })
      group = mine
      onCleanup(() => {
        mine.leave()
        group = undefined
      })
    },
    { immediate: true },
  )
  return room
}

export type Room = ReturnType<typeof useRoom>
