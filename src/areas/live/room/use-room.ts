import { computed, reactive, ref } from 'vue'
import { live, type LiveGoods, roomChat, type RoomMember, type RoomMessage } from '@/server/live'
import { get, post, Refused, request } from '@/session/request'
import { useLoad } from '@/shared/requests/use-load'
import { avatarOf } from '@/shared/texts/avatar'
import { readJson } from '@/shared/texts/read-json'
import { toast } from '@/shell/feedback'
import { usePage } from '@/shell/use-page'

/** Kinds of room messages; they travel as text. */
export const KIND = {
  text: '0',
  gift: '1',
  enter: '3',
  like: '6',
  explain: '18',
  endExplain: '19',
  close: '24',
  ask: '27',
  answer: '28',
  bought: '34',
  exit: '35',
  goods: '36',
} as const
const ANCHORS: string[] = [KIND.explain, KIND.endExplain, KIND.close, KIND.answer, KIND.exit, KIND.goods]

export interface GivenGift {
  user: string
  avatar: string | undefined
  reward: string
  icon: string
  count: number
}

const MOST = 100

const readGoods = (text: string) => {
  const goods = readJson<LiveGoods>(text)
  return goods.id ? (goods as LiveGoods) : undefined
}

/** What is said and happens in the room of one live, while its page is open. `hear` gets what is the page's own. */
export function useRoom(anchorId: () => number | undefined, hear: (kind: string, data: string, from: number) => void) {
  const { query, after, every, onUnload } = usePage()
  const known = useLoad(async () => (await get(live.detail, { id: query.record_id ?? '' })).gift)
  const group = ref('')
  const room = reactive({
    members: [] as RoomMember[],
    lines: [] as RoomMessage[],
    /** The gift that everybody sees now. */
    gift: undefined as GivenGift | undefined,
    /** Likes since the record was read. */
    likes: 0,
    onScreen: undefined as LiveGoods | undefined,
    /** What can be given here. */
    presents: computed(() => known.data ?? []),
    /** The mall's chat can't be reached. */
    silent: false,
    join,
    say,
  })

  const gifts: GivenGift[] = []
  /** The message only names the gift: who gave it and what it looks like, the mall knows. */
  function takeGift({ data, from, nick }: RoomMessage) {
    const { reward, count } = readJson<GivenGift>(data)
    const gift = known.data?.find(({ name }) => name === reward)
    if (!gift || !(Number(count) > 0)) return
    const giver = room.members.find(({ userID }) => Number(userID) === Number(from))
    const avatar = avatarOf(giver?.avatar)
    gifts.push({ user: nick, avatar, reward: gift.name, icon: gift.icon, count: Number(count) })
    void showGifts()
  }
  async function showGifts() {
    if (room.gift) return
    while ((room.gift = gifts.shift())) {
      await after(gifts.length > 2 ? 1000 : 5000)
      room.gift = undefined
      await after(300)
    }
  }

  function take(message: RoomMessage) {
    const { description, data, from } = message
    const kind = String(description)
    // Only the anchor ends a live or shows goods.
    if (ANCHORS.includes(kind) && Number(from) !== Number(anchorId())) return
    if (kind === KIND.gift) takeGift(message)
    else if (kind === KIND.like) room.likes += Math.max(0, Number.parseInt(data) || 0)
    else if (kind === KIND.explain) room.onScreen = readGoods(data)
    else if (kind === KIND.endExplain) room.onScreen = undefined
    else if (kind === KIND.text || kind === KIND.enter) {
      room.lines.push(message)
      if (room.lines.length > MOST) room.lines.splice(0, MOST / 2)
    } else hear(kind, data, Number(from))
  }

  let last = -1
  let busy = false
  async function listen() {
    if (!group.value || busy || room.silent) return
    busy = true
    try {
      const heard = await get(roomChat.hear, { group: group.value, after: last }, { background: true, quiet: true })
      room.members = heard.members ?? []
      last = Number(heard.last)
      for (const message of heard.list ?? []) take(message)
    } catch (error) {
      // Without an answer the next question hears it all.
      if (error instanceof Refused) room.silent = true
    } finally {
      busy = false
    }
  }
  every(2000, listen)

  async function join(id: string) {
    if (group.value === id) return
    group.value = id
    last = -1
    await listen()
  }

  async function say(kind: string, data = '') {
    if (!group.value || room.silent) return
    await post(roomChat.say, { group: group.value, description: kind, data }, { quiet: true })
    await listen()
  }

  onUnload(() => {
    if (group.value)
      void request('POST', roomChat.leave, { group: group.value }, { background: true, quiet: true }).catch(() => {})
  })
  return room
}

export type Room = ReturnType<typeof useRoom>

/** What a member types. */
export async function sayText(room: Room, text: string) {
  if (!text) return toast('不能发送空字符!')
  await room.say(KIND.text, text)
}
