import { type ChainComment, chainApi } from '../../src/server/chain.ts'
import { answer, refuse } from '../answer.ts'
import { HOUR, now, timeText } from '../clock.ts'
import { memberById } from '../members.ts'
import { type Chain, findChain } from './chains.ts'

interface Comment {
  id: number
  chain: number
  by: number
  text: string
  /** Pictures as JSON text. */
  img: string
  at: number
  reply?: { text: string; img: string; at: number }
}

const comments: Comment[] = [
  {
    id: 1,
    chain: 1,
    by: 4,
    text: '上周的草莓又大又甜，这周继续！',
    img: '[]',
    at: now() - 4 * HOUR,
    reply: { text: '谢谢支持，这周的更红', img: '[]', at: now() - 3 * HOUR },
  },
  { id: 2, chain: 2, by: 5, text: '周三几点可以来拿花？', img: '[]', at: now() - 2 * HOUR },
]
let count = comments.length

/** Keeps only the addresses, and refuses more pictures than the form allows. */
function picturesIn(img: string, most: number) {
  let list: unknown
  try {
    list = JSON.parse(img || '[]')
  } catch {
    refuse('图片格式不正确')
  }
  if (!Array.isArray(list) || list.length > most) refuse(`最多只能上传${most}张`)
  return JSON.stringify(list.map(one => ({ pic_url: String((one as { pic_url?: unknown } | null)?.pic_url ?? '') })))
}

const shown = ({ id, by, text, img, at, reply }: Comment, { owner }: Chain): ChainComment => {
  const [buyer, organiser] = [memberById(by), memberById(owner)]
  return {
    p_id: id,
    p_avatar_url: buyer.avatar,
    p_name: buyer.nickname,
    p_time: timeText(at).slice(0, 16),
    p_content: text,
    p_img: img,
    has_reply: reply ? 1 : 0,
    avatar_url: organiser.avatar,
    name: organiser.nickname,
    time: reply ? timeText(reply.at).slice(0, 16) : '',
    content: reply?.text ?? '',
    img: reply?.img ?? '[]',
  }
}

answer(chainApi.comments, ({ relay_id }) => {
  const chain = findChain(relay_id)
  return { list: comments.filter(one => one.chain === chain.id).map(one => shown(one, chain)) }
})

answer(chainApi.comment, ({ relay_id, content, img, reply_id }, { member }) => {
  const chain = findChain(relay_id)
  const text = String(content).trim()
  if (!text) refuse('评论内容不能为空')
  if (!reply_id) {
    comments.unshift({ id: ++count, chain: chain.id, by: member.id, text, img: picturesIn(img, 9), at: now() })
    return null
  }
  if (chain.owner !== member.id) refuse('只有接龙发起人可以回复')
  const found =
    comments.find(({ id, chain: its }) => id === Number(reply_id) && its === chain.id) ?? refuse('留言不存在')
  if (found.reply) refuse('该留言已回复')
  found.reply = { text, img: picturesIn(img, 6), at: now() }
  return null
})

answer(chainApi.removeComment, ({ id }, { member }) => {
  const at = comments.findIndex(one => one.id === Number(id))
  if (at < 0) refuse('留言不存在')
  if (findChain(comments[at]!.chain).owner !== member.id) refuse('只有接龙发起人可以删除留言')
  comments.splice(at, 1)
  return null
})
