import { MqttClient } from 'mqtt'
import { expect, it, onTestFinished, vi } from 'vitest'
import { dispatch } from '../../mall/answer'
import { findGoods } from '../../mall/goods'
import { holding } from '../../mall/ledger'
import { findLive } from '../../mall/live/lives'
import { accountOf } from '../../mall/live/messenger'
import { goodsOf } from '../../mall/live/records'
import { endLogins, findMember, logIn } from '../../mall/members'
import { readSms } from '../../mall/sms'
import type { Entry } from '../../src/server/endpoint'
import { anchorApi, liveApi } from '../../src/server/live'
import {
  MESSAGES,
  type GroupMessage,
  type MessageKind,
  messageOf,
  type RoomMessages,
  type RoomNews,
  topicOf,
} from '../../src/server/messenger'
import { closeTopmost } from '../../src/shell/overlays'
import { push } from '../../src/shell/stack'
import { callMessenger, open, until } from '../phone'

/** Another member's phone in a live. */
function other(mobile: string, live = 1) {
  const member = findMember(mobile)!
  const token = logIn(member)
  const topic = topicOf(`live-${live}`)
  const ownTopic = `${topic}/${accountOf(member)}`
  const client = new MqttClient(callMessenger, {
    protocolVersion: 4,
    username: accountOf(member),
    password: token,
    keepalive: 0,
    reconnectPeriod: 0,
  })
  onTestFinished(() => void client.end(true))
  const phone = {
    client,
    heard: [] as GroupMessage[],
    does: <Ask extends object, Reply>(entry: Entry<Ask, Reply>, ask: NoInfer<Ask>) =>
      dispatch(entry, ask, { 'x-access-token': token }),
    say: <Kind extends MessageKind>(kind: Kind, content: RoomMessages[Kind], to = ownTopic) => {
      const message = messageOf(member.nickname, kind, content)
      return client.publishAsync(to, JSON.stringify(message), { qos: 1 })
    },
    hears: (kind: MessageKind, text = '', times = 1) =>
      until(() =>
        expect(
          phone.heard.filter(one => one.description === MESSAGES[kind].code && one.data.includes(text)),
        ).toHaveLength(times),
      ),
    /** Stays in the room until the test ends. The anchor has `news` for the others. */
    async enter(news?: RoomNews) {
      client.on('message', (_, payload) => {
        const message = JSON.parse(`${payload}`) as GroupMessage
        if (phone.heard.every(({ random }) => random !== message.random)) phone.heard.push(message)
      })
      await client.subscribeAsync([`${topic}/+`, `${topic}/+/anchor`])
      const { nickname: nick, avatar } = member
      const place = news ? 'news' : 'anchor/1'
      await client.publishAsync(`${ownTopic}/${place}`, JSON.stringify(news ?? { nick, avatar }), { retain: true })
    },
  }
  return phone
}

it('passes chat, gifts and products between viewer and anchor, and lets only the anchor end the live', async () => {
  const [host, viewer] = ['13800000001', '13800000004'].map(mobile => findMember(mobile)!)
  const had = [host!, viewer!].map(one => holding(one, 'balance'))
  const anchorsPhone = other('13800000001')
  await anchorsPhone.enter({ audience: 12, viewers: [], likes: 0 })

  const phone = await open('live/pages/pull/pull?record_id=1', { as: viewer!.mobile })
  await phone.sees('12人观看')
  // The message arrives, but its answer is lost: it is sent again, and must not be shown twice.
  phone.deaf = true
  await phone.type('说点什么', '有小码吗')
  await phone.tap('发送')
  await phone.sees('当前网络不可用')
  phone.deaf = false
  await phone.sees('有小码吗')
  expect(phone.text().match(/有小码吗/g)).toHaveLength(1)

  await phone.tap('礼物')
  await phone.tap(/奖杯/)
  await phone.tap(/^发送/)
  await phone.tap(/^发送/)
  await phone.sees('送出奖杯')
  expect(phone.asked(liveApi.gift)).toEqual([{ gift_id: 2, record_id: 1, gift_number: 2 }])
  expect([host!, viewer!].map((one, at) => holding(one, 'balance') - had[at]!)).toEqual([
    expect.closeTo(19.8),
    expect.closeTo(-19.8),
  ])
  await anchorsPhone.hears('TEXT', '有小码吗')
  await anchorsPhone.hears('REWARD', '奖杯')
  // Gifts that were sent aren't paid again with the next tap.
  await phone.tap(/^发送/)
  await until(() => expect(phone.asked(liveApi.gift).map(({ gift_number }) => gift_number)).toEqual([2, 1]))

  await anchorsPhone.say('REMOVE_EXPLAIN', 50)
  await phone.misses('去购买')
  await anchorsPhone.say('EXPLAIN', goodsOf(20))
  await phone.sees('去购买')
  // Viewers can't send what only the anchor may, and nobody can write in another's name.
  const stranger = other('13800000005')
  await stranger.say('REMOVE_EXPLAIN', 20)
  await stranger.say('CLOSE_LIVE', '')
  await stranger.say('TEXT', '再见')
  await phone.sees('再见')
  await phone.sees('去购买')
  stranger.say('CLOSE_LIVE', '', `${topicOf('live-1')}/m1`).catch(() => {})
  await until(() => expect(stranger.client.connected).toBe(false))
  await phone.sees('去购买')
  await anchorsPhone.does(anchorApi.stop, { record_id: 1 })
  await anchorsPhone.say('CLOSE_LIVE', '')
  await phone.sees('直播已结束')
})

it('prefers room messages to answers that are older, late or lost', async () => {
  const phone = await open('live/pages/pull/pull?record_id=2', { as: '13800000004' })
  await phone.sees('陈默进入直播间！')
  await phone.rests()
  const [, likes] = /人气值：(\d+)/.exec(phone.text())!
  const anchorsPhone = other('13800000002', 2)
  let arrive = () => {}
  const late = new Promise<void>(done => (arrive = done))
  const send = fetch
  let lost = false
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    const answer = await send(url, init)
    if (/live-user-info|screen-goods-list/.test(url)) await late
    if (lost && url.includes('screen-goods-list')) throw new TypeError('connection lost')
    return answer
  })
  // The page reloads its data, and the anchor changes the product meanwhile.
  await anchorsPhone.say('ANCHOROPENLIVE', '')
  await until(() => expect(phone.asked(liveApi.visit).length).toBeGreaterThan(1))
  await anchorsPhone.enter({ audience: 1, viewers: [], likes: Number(likes) + 7 })
  await anchorsPhone.say('EXPLAIN', goodsOf(68))
  const isRight = async () => {
    await phone.sees(`人气值：${Number(likes) + 7}`)
    await phone.sees(findGoods(68).name)
  }
  await isRight()
  lost = true
  arrive()
  await phone.rests()
  await isRight()
})

it("follows a recording's anchor in malls that send only the record", async () => {
  const phone = await open('live/pages/index/index', { as: '13800000004' })
  const send = fetch
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    const answer = await send(url, init)
    return url.includes('live-user-info')
      ? new Response((await answer.text()).replace('"user_info":{', '"somebody":{'))
      : answer
  })
  await phone.tap(/小户型收纳/)
  await phone.tap('已关注')
  await phone.tap('确定')
  await until(() => expect(phone.asked(liveApi.follow)).toHaveLength(1))
  await phone.misses('已关注')
})

it('shows all products of a live, however few the mall sends at once', async () => {
  const phone = await open('live/pages/pull/pull?record_id=2', { as: '13800000005' })
  await phone.rests()
  const send = fetch
  vi.stubGlobal('fetch', (url: string, init: RequestInit) => send(url.replace('limit=100', 'limit=2'), init))
  await phone.tap('全部商品')
  const { goods } = findLive(2)
  expect(goods.length).toBeGreaterThan(4)
  await phone.rests()
  await phone.sees(`全部商品${goods.length}件`)
})

it('asks for a login when it expires during a live', async () => {
  await other('13800000002', 2).enter({ audience: 12, viewers: [], likes: 0 })
  const phone = await open('live/pages/pull/pull?record_id=2', { as: '13800000005' })
  await phone.sees('12人观看')
  endLogins(findMember('13800000005')!)
  phone.deaf = true
  await other('13800000004', 2).say('TEXT', '在吗')
  await phone.sees('当前网络不可用')
  phone.deaf = false
  await phone.sees('您还未登录')
  await phone.misses('当前网络不可用')
})

it('counts a like once, even after the list has reloaded', async () => {
  const phone = await open('live/pages/index/index', { as: '13800000007' })
  const [heart] = await until(() => {
    const hearts = [...phone.top.querySelectorAll('.live-card footer button')]
    expect(hearts.length).toBeGreaterThan(1)
    return hearts
  })
  await phone.rests()
  const before = Number(heart!.textContent)
  await phone.user.click(heart!)
  await until(() => expect(Number(heart!.textContent)).toBe(before + 1))
  document.dispatchEvent(new Event('visibilitychange'))
  await phone.rests()
  expect(phone.asked(liveApi.list).length).toBeGreaterThan(2)
  expect(Number(heart!.textContent)).toBe(before + 1)
})

it("opens the anchor's or the viewer's page from any link, and keeps a live running when ending it fails", async () => {
  const [mine, theirs] = ['live/pages/pusher/pusher', 'live/pages/pull/pull']
  const recording = 'live/pages/play/play'
  const links = [
    [`${mine}?record_id=2`, theirs],
    [`${recording}?record_id=2`, theirs],
    [`${mine}?record_id=3`, recording],
  ] as const
  for (const [link, page] of links) {
    const visitor = await open(link, { as: '13800000004' })
    await visitor.sees('人观看')
    expect(visitor.address()).toContain(page)
  }

  const phone = await open(`${theirs}?record_id=2`, { as: '13800000002' })
  // A link doesn't start a broadcast.
  await phone.sees('继续直播')
  await phone.tap(/继续直播/)
  await phone.sees('结束')
  expect(phone.address()).toContain(mine)
  // The test phone has no camera.
  await phone.sees('复制推流地址')
  // A second phone takes over; otherwise both would take the live from each other endlessly.
  await other('13800000002', 2).say('ANCHOROPENLIVE', '')
  await phone.sees('直播已在另一台设备上继续')
  await phone.tap(/继续直播/)
  await phone.sees('结束')
  await phone.back()
  await phone.sees('直播还没有结束')
  await phone.tap('取消')
  phone.offline = true
  await phone.tap('结束')
  await phone.tap('确定')
  await phone.sees('网络不给力')
  phone.offline = false
  // The mall ends the live, but the answer is lost.
  phone.deaf = true
  await phone.tap('结束')
  await phone.tap('确定')
  await until(() => expect(phone.asked(anchorApi.stop)).toHaveLength(2))
  await phone.rests()
  phone.deaf = false
  await phone.tap('结束')
  await phone.tap('确定')
  await phone.sees('观看人数')
  await phone.tap('返回')
  // The reported duration starts with this phone.
  await until(() =>
    expect(phone.asked(anchorApi.saveTime).at(-1)).toEqual({
      record_id: 2,
      record_time: expect.stringMatching(/^00:00:/),
    }),
  )
  const list = await open('live/pages/liveHistory/index', { as: '13800000002' })
  await list.sees('一杯手冲的早晨')
  await list.tap('删除')
  await list.tap('确定')
  await list.misses('一杯手冲的早晨')
})

it("starts a co-host's camera only after both sides have agreed", async () => {
  const getUserMedia = vi
    .fn()
    .mockReturnValueOnce(new Promise(() => {}))
    .mockRejectedValue(new DOMException('', 'NotAllowedError'))
  vi.stubGlobal('navigator', Object.assign(navigator, { mediaDevices: { getUserMedia } }))
  const anchorsPhone = other('13800000003', 7)
  await anchorsPhone.does(anchorApi.save, { nick_name: '书房主人' })
  await anchorsPhone.enter({ audience: 12, viewers: [], likes: 0 })
  const phone = await open('live/pages/pull/pull?record_id=7', { as: '13800000004' })
  await phone.sees('12人观看')
  const me = { to: 4 }

  await other('13800000005', 7).say('ASK_LIANMAI', me)
  await anchorsPhone.say('ACCEPT_LIANMAI', me)
  await anchorsPhone.say('TEXT', '谁来连麦')
  await phone.sees('谁来连麦')
  await phone.tap('连麦')
  await phone.tap('确定')
  await anchorsPhone.hears('ASK_LIANMAI')
  await anchorsPhone.say('REFUSE_LIANMAI', me)
  await phone.sees('对方拒绝了您的连麦请求')
  await phone.tap('确定')

  await anchorsPhone.say('ASK_LIANMAI', me)
  await phone.sees('想和你连麦')
  // The anchor appears with the name of the anchor's profile.
  await phone.sees('书房主人')
  await anchorsPhone.say('ANCHOR_LIANMAI_NOT', me)
  await phone.misses('想和你连麦')
  await anchorsPhone.say('ASK_LIANMAI', me)
  await phone.sees('想和你连麦')
  // The same member has answered on another phone.
  await other('13800000004', 7).say('REFUSE_LIANMAI', { to: 3 })
  await phone.misses('想和你连麦')

  // The phone's back refuses.
  await anchorsPhone.say('ASK_LIANMAI', me)
  await phone.sees('想和你连麦')
  closeTopmost()
  await anchorsPhone.hears('REFUSE_LIANMAI', '"to":3', 2)
  expect(getUserMedia).not.toHaveBeenCalled()

  // Leaving the app ends co-hosting.
  await anchorsPhone.say('ASK_LIANMAI', me)
  await phone.tap('接受')
  await until(() => expect(getUserMedia).toHaveBeenCalled())
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  document.dispatchEvent(new Event('visibilitychange'))
  await anchorsPhone.hears('USER_LIANMAI_NOT')
  hidden.mockRestore()
  document.dispatchEvent(new Event('visibilitychange'))

  await anchorsPhone.say('ASK_LIANMAI', me)
  await phone.tap('接受')
  await phone.sees('没有摄像头和麦克风的使用权限')
  await anchorsPhone.hears('ERROR_LIANMAI')
})

it("shows a co-host in malls that don't send `guest`, until they leave", async () => {
  const viewer = other('13800000004', 7)
  await viewer.enter()
  const phone = await open('live/pages/pusher/pusher?record_id=7', { as: '13800000003' })
  await phone.tap(/继续直播/)
  const send = fetch
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    const answer = await send(url, init)
    return url.includes('live-user-info')
      ? new Response((await answer.text()).replace('"guest":{', '"somebody":{'))
      : answer
  })
  await viewer.hears('ANCHOROPENLIVE')
  // Other clients may send ids as text.
  const host = { to: '3' as unknown as number }
  await viewer.say('ASK_LIANMAI', host)
  await phone.tap('接受')
  await viewer.hears('ACCEPT_LIANMAI', '"to":4')
  await viewer.say('USER_LIANMAI_PUSH_SUCCESS', host)
  await viewer.hears('ANCHOR_LIANMAI_PUSH_SUCCESS', '"to":4')
  await phone.sees('连麦成功')
  await viewer.say('ERROR_LIANMAI', host)
  await phone.sees('连麦已取消')
  expect(phone.asked(anchorApi.unmix)).toEqual([{ record_id: 7, conn_user_id: 4 }])
})

it("keeps the anchor's figures up to date while many viewers come in, without a request for each", async () => {
  const phone = await open('live/pages/pusher/pusher?record_id=7', { as: '13800000003' })
  await phone.tap(/继续直播/)
  await phone.sees('结束')
  await phone.rests()
  const watching = Number(/(\d+) 观看/.exec(phone.text())![1])
  const before = phone.asked(liveApi.visit).length
  const visitors = ['13800000005', '13800000006', '13800000007'].map(mobile => other(mobile, 7))
  for (const visitor of [...visitors, ...visitors, ...visitors]) {
    await visitor.does(liveApi.enter, { record_id: 7, user_id: 0 })
    await visitor.enter()
  }
  await phone.sees(`${watching + 3} 观看`)
  expect(phone.asked(liveApi.visit).length - before).toBe(1)
  await other('13800000002', 7).enter()
  await phone.sees('周一航进入直播间！')
})

it('lets the anchor end a running live that has lost its chat group', async () => {
  const phone = await open('live/pages/center/center', { as: '13800000003' })
  const send = fetch
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    const answer = await send(url, init)
    return url.includes('live-user-info')
      ? new Response((await answer.text()).replace('"im_group_id":', '"former_group":'))
      : answer
  })
  await phone.tap(/继续直播/)
  await phone.sees('暂时无法聊天')
  expect(await phone.find('结束')).toBeTruthy()
})

function breakNextConnection() {
  const Socket = WebSocket
  class Broken extends Socket {
    constructor(address: string) {
      super(address)
      this.close()
      vi.stubGlobal('WebSocket', Socket)
    }
  }
  vi.stubGlobal('WebSocket', Broken)
}

it('tells the viewers that the anchor is there, also when the first connection has failed', async () => {
  const viewer = other('13800000005', 7)
  await viewer.enter()
  const phone = await open('live/pages/pusher/pusher?record_id=7', { as: '13800000003' })
  breakNextConnection()
  await phone.tap(/继续直播/)
  await viewer.hears('ANCHOROPENLIVE')
})

it('shows that the live has ended before the first connection', async () => {
  const phone = await open('live/pages/index/index', { as: '13800000005' })
  breakNextConnection()
  await push('live/pages/pull/pull', { record_id: 7 })
  await phone.sees('人气值')
  await phone.rests()
  await other('13800000003', 7).does(anchorApi.stop, { record_id: 7 })
  await vi.waitFor(() => expect(phone.text()).toContain('直播已结束'))
})

it('requires both sides of the ID card, then shows the application as under review', async () => {
  const phone = await open('live/pages/enter/conditions', { as: '13800000006' })
  await phone.tap('申请入驻')
  await phone.type('真实姓名', '何景行')
  await phone.type('身份证号', '110101199001010011')
  await phone.type('手机号', '13800000006')
  await phone.tap('获取验证码')
  await until(() => expect(readSms('13800000006')).toBeTruthy())
  await phone.type('验证码', readSms('13800000006')!)
  await phone.tap('确定提交')
  await phone.sees('请上传您身份证人像面')
  expect(phone.asked(anchorApi.certify)).toEqual([])

  const sent = { mobile: '13800000006', verify_code: readSms('13800000006') }
  const token = { 'x-access-token': logIn(findMember('13800000006')!) }
  await dispatch(anchorApi.certify, sent, token)
  const later = await open('live/pages/enter/audit', { as: '13800000006' })
  await later.sees('审核中')
  await later.tap('返回首页')
})

it('adds products in the order in which they were ticked, and unticks those that have sold out since', async () => {
  const coat = findGoods(2)
  const { skus } = coat
  coat.skus = skus.map(sku => ({ ...sku, stock: 0 }))
  onTestFinished(() => void (coat.skus = skus))
  const phone = await open('live/pages/goods/index?type=create_notice&goods_id=2')
  await phone.tap(/^选择羊毛双面呢/)
  await until(() => expect(document.querySelector('.locked')).not.toBeNull())
  await phone.tap(/^选择复古水洗/)
  await phone.tap(/^选择轻薄羽绒服/)
  await phone.tap('加入橱窗(2)')
  await until(() => expect(phone.asked(anchorApi.addGoods)).toEqual([{ goods_id: '3,1' }]))
})

it('announces a live with products from the market, takes subscribers, and refuses changes shortly before it starts', async () => {
  // The mall's server runs in another time zone.
  vi.stubEnv('TZ', 'UTC')
  const phone = await open('live/pages/creatNotice/index?id=5')
  await phone.rests()
  await phone.tap(/^直播商品：/)
  await phone.sees('加入橱窗(1)')
  await phone.tap(/^选择轻薄羽绒服/)
  await phone.tap(/^选择羊毛双面呢/)
  await phone.tap('加入橱窗(1)')
  await phone.sees('创建预告')
  await phone.tap('创建完成')
  await phone.sees('预告管理')
  expect(phone.asked(anchorApi.saveNotice)[0]).toMatchObject({ id: '5', goods_id: '12,17,2' })

  const showcase = await open('live/pages/showcase/index')
  await showcase.sees('羊毛双面呢')
  const profile = await open('live/pages/anchor_info/index')
  await profile.tap('头像')
  const field = document.querySelector<HTMLInputElement>('input[type=file]')!
  await profile.user.upload(field, new File(['picture'], 'picture.png', { type: 'image/png' }))
  await until(() => expect(profile.top.querySelector('img')!.src).toContain('upload'))
  await profile.tap(/^名称/)
  await profile.type('昵称', '晚风')
  await profile.tap('保存')
  await profile.sees('保存成功')
  const viewer = await open('live/pages/trailer/subscribe?id=5', { as: '13800000005' })
  await viewer.sees('晚风')
  await viewer.tap('134人已预约')
  await viewer.find('已预约')

  const again = await open('live/pages/creatNotice/index?id=5')
  await again.find('创建完成')
  await again.tap('创建完成')
  await again.sees('预告管理')
  const { start_time } = phone.asked(anchorApi.saveNotice)[0]!
  expect(again.asked(anchorApi.saveNotice)[0]).toMatchObject({ goods_id: '12,17,2', start_time })

  // The live is announced for 50 hours from now.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 49.8 * 3_600_000)
  await again.tap('编辑')
  await again.sees('开播前15分钟不能修改')
  await again.tap('删除')
  await again.tap('确定')
  await until(() => expect(again.asked(anchorApi.deleteNotice)).toHaveLength(1))
  vi.unstubAllEnvs()
})
