import { miniLive, MiniRoomStatus } from '../../src/server/live.ts'
import { answer } from '../answer.ts'
import { DAY, now } from '../clock.ts'
import { picture } from '../pictures.ts'

/** `start` is in days from now. */
const rooms = [
  { name: '茶席上的冬天', cover: 'goods-64.webp', host: '许知夏', start: -0.1, live_status: MiniRoomStatus.running },
  { name: '年货清单一次讲完', cover: 'goods-67.webp', host: '何景行', start: 1, live_status: MiniRoomStatus.announced },
  { name: '给孩子挑一双好鞋', cover: 'goods-13.webp', host: '唐糖', start: -3, live_status: MiniRoomStatus.recorded },
].map(({ name, cover, host, start, live_status }, index) => ({
  roomid: index + 1,
  name,
  share_img: picture(cover),
  anchor_name: host,
  start_time: now() + Math.round(start * DAY),
  end_time: now() + Math.round((start + 0.2) * DAY),
  live_status,
}))
answer(miniLive, ({ start, limit }) => ({
  config: {
    name: '小程序直播',
    status: 1,
    msg: '',
    images: [{ pic_url: picture('banner-5.webp'), url: '/pages/coupon/list' }],
    // One room in a row.
    display_type: 1,
  },
  list: { room_info: rooms.slice(Number(start), Number(start) + Number(limit)), errcode: 0 },
}))
