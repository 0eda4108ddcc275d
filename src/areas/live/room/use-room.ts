import { computed, reactive, shallowRef, watch } from 'vue'
import { anchorApi, type LiveGoods } from '@/server/live'
import { CODES, type GroupMember, type GroupMessage, type Kind, type RoomTalk } from '@/server/messenger'
import { readReply } from '@/session/read-reply'
import { post } from '@/session/request'
import { must } from '@/shared/requests/use-action'
import type { Loading } from '@/shared/requests/use-load'
import { joinGroup } from './join-group'
import type { LiveInfo } from './use-live-info'

/** What else a page does when something is said. */
type Hears = { [Said in Kind]?: (said: RoomTalk[Said], from: number) => void }

export interface Line {
  id: number
  nick: string
  text: string
  /** Somebody came in. */
  isEntry: boolean
}

const kinds = new Map(Object.entries(CODES).map(([kind, code]) => [code, kind as Kind]))
/** Everything else comes with a record or a number. */
const TEXTS: Kind[] = ['TEXT', 'IN', 'CLOSE_LIVE', 'ANCHOROPENLIVE', 'USER_BUYS', 'ANCHOR_GOODSLIST']
/** Said by anybody else they would end the live for all, or show goods of their own. */
const ANCHORS: Kind[] = ['CLOSE_LIVE', 'ANCHOROPENLIVE', 'ANCHOR_GOODSLIST', 'EXPLAIN', 'REMOVE_EXPLAIN']
const MOST_LINES = 100

/** What is said and who is there while a live runs. The room is left with the page. */
export function useRoom(info: Loading<LiveInfo>, joined = () => {}) {
  const record = computed(() => info.data?.record)
  const members = shallowRef<GroupMember[]>()
  const isRefused = shallowRef(false)
  const isAnchor = ({ id }: GroupMember) => id === record.value?.user_id
  const listeners: Hears[] = []
  const likes = shallowRef<{ at: number; count: number }[]>([])
  const room = reactive({
    lines: [] as Line[],
    /** Those that wait to be shown. */
    gifts: [] as RoomTalk['REWARD'][],
    members: computed(() => members.value ?? []),
    anchor: computed(() => members.value?.find(isAnchor)),
    viewers: computed(() => members.value?.filter(one => !isAnchor(one)) ?? []),
    /** True until the members are known. */
    isAnchorHere: computed(() => !members.value || members.value.some(isAnchor)),
    /** Those that came after the record had been asked for. */
    likes: computed(() => likes.value.reduce((sum, { count }) => sum + count, 0)),
    /** What the anchor is just showing. */
    goods: undefined as LiveGoods | undefined,
    isOnline: true,
    /** The mall lets this phone neither hear nor speak. */
    isDeaf: computed(() => isRefused.value || (record.value?.status === 2 && !record.value.im_group_id)),
    async say<Said extends Kind>(kind: Said, said: RoomTalk[Said]) {
      must(group, '暂时无法聊天')
      await group.say(CODES[kind], typeof said === 'string' ? said : JSON.stringify(said))
    },
    listen: (hears: Hears) => void listeners.push(hears),
  })

  /** Grows with all that is asked or heard of the goods on screen: an answer that took longer is older. */
  let goodsNews = 0
  function show(goods?: LiveGoods) {
    goodsNews++
    room.goods = goods
  }
  async function findGoods() {
    const mine = ++goodsNews
    const ask = { record_id: info.data!.record.id }
    const shown = await post(anchorApi.onScreen, ask, { background: true }).catch(() => undefined)
    if (shown && mine === goodsNews) room.goods = shown.list?.[0]
  }
  watch(
    () => info.data,
    data => {
      if (!data) return
      likes.value = likes.value.filter(({ at }) => at > data.asked)
      if (data.record.status === 2) void findGoods()
    },
    { immediate: true },
  )

  /** Whom the anchor has brought into the picture, or taken out of it. */
  function seeGuest(_: unknown, from: number) {
    if (from === record.value?.user_id) void info.reload()
  }
  room.listen({
    REWARD(gift) {
      const same = room.gifts.find(
        ({ user, avatar, reward }) => user === gift.user && avatar === gift.avatar && reward === gift.reward,
      )
      // Shown one by one, they would keep others waiting.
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

  function hear({ id, nick, user_id, description, data }: GroupMessage) {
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
    () => (record.value?.status === 2 ? String(record.value.im_group_id ?? '') : ''),
    (id, _, onCleanup) => {
      if (!id) return
      const mine = joinGroup(id, {
        joined,
        message: hear,
        members(present) {
          members.value = present.map(one => ({ ...one, nick: one.nick || String(one.id) }))
          isRefused.value = false
        },
        network(works) {
          // The live may have ended during the break.
          if (works && !room.isOnline) void info.reload()
          room.isOnline = works
        },
        refused() {
          room.isOnline = isRefused.value = true
          // The record says why.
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
