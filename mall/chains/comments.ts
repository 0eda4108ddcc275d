import { type ChainComment, chainApi } from '../../src/server/chain.ts'
import { answer, refuse } from '../answer.ts'
import { HOUR, minuteText, now } from '../clock.ts'
import { memberById } from '../members.ts'
import { type Chain, findChain } from './chains.ts'

interface Comment {
  id: number
  /** The chain's id. */
  chain: number
  /** The member's id. */
  author: number
  text: string
  /** Pictures as JSON text. */
  img: string
  time: number
  reply?: { text: string; img: string; time: number }
}

const comments: Comment[] = [
  {
    id: 1,
    chain: 1,
    author: 4,
    text: '上周的草莓又大又甜，这周继续！',
    img: '[]',
    time: now() - 4 * HOUR,
    reply: { text: '谢谢支持，这周的更红', img: '[]', time: now() - 3 * HOUR },
  },
  { id: 2, chain: 2, author: 5, text: '周三几点可以来拿花？', img: '[]', time: now() - 2 * HOUR },
]
let lastId = comments.length

const MAX_PICTURES = 9
const MAX_REPLY_PICTURES = 6

/** Keeps only the addresses, and refuses more pictures than the form allows. */
function picturesIn(img: string, maximum: number) {
  let list: unknown
  try {
    list = JSON.parse(img || '[]')
  } catch {
    refuse('图片格式不正确')
  }
  if (!Array.isArray(list) || list.length > maximum) refuse(`最多只能上传${maximum}张`)
  return JSON.stringify(
    (list as ({ pic_url?: unknown } | null)[]).map(entry => ({ pic_url: String(entry?.pic_url ?? '') })),
  )
}

const recordOf = ({ id, author, text, img, time, reply }: Comment, { owner }: Chain): ChainComment => {
  const buyer = memberById(author)
  const organiser = memberById(owner)
  return {
    p_id: id,
    p_avatar_url: buyer.avatar,
    p_name: buyer.nickname,
    p_time: minuteText(time),
    p_content: text,
    p_img: img,
    has_reply: reply ? 1 : 0,
    avatar_url: organiser.avatar,
    name: organiser.nickname,
    time: reply ? minuteText(reply.time) : '',
    content: reply?.text ?? '',
    img: reply?.img ?? '[]',
  }
}

answer(chainApi.comments, ({ relay_id }) => {
  const chain = findChain(relay_id)
  return { list: comments.filter(comment => comment.chain === chain.id).map(comment => recordOf(comment, chain)) }
})

answer(chainApi.comment, ({ relay_id, content, img, reply_id }, { member }) => {
  const chain = findChain(relay_id)
  const text = String(content).trim()
  if (!text) refuse('评论内容不能为空')
  if (!reply_id) {
    comments.unshift({
      id: ++lastId,
      chain: chain.id,
      author: member.id,
      text,
      img: picturesIn(img, MAX_PICTURES),
      time: now(),
    })
    return null
  }
  if (chain.owner !== member.id) refuse('只有接龙发起人可以回复')
  const answered =
    comments.find(comment => comment.id === Number(reply_id) && comment.chain === chain.id) ?? refuse('留言不存在')
  if (answered.reply) refuse('该留言已回复')
  answered.reply = { text, img: picturesIn(img, MAX_REPLY_PICTURES), time: now() }
  return null
})

answer(chainApi.removeComment, ({ id }, { member }) => {
  const index = comments.findIndex(comment => comment.id === Number(id))
  if (index < 0) refuse('留言不存在')
  if (findChain(comments[index]!.chain).owner !== member.id) refuse('只有接龙发起人可以删除留言')
  comments.splice(index, 1)
  return null
})
