import { expect, it, onTestFinished, vi } from 'vitest'
import { reply } from '../../mall/answer'
import { findGoods } from '../../mall/goods'
import { holding } from '../../mall/ledger'
import { findMember, logIn } from '../../mall/members'
import { readSms } from '../../mall/sms'
import type { Entry } from '../../src/server/endpoint'
import { anchorApi, liveApi } from '../../src/server/live'
import { CODES, type GroupMessage, type Kind, messengerApi } from '../../src/server/messenger'
import { session } from '../../src/session/session'
import { open } from '../phone'

/** What somebody else does in a live, on a phone of their own. */
function other(mobile: string, live = 1) {
  const headers = { 'x-access-token': logIn(findMember(mobile)!) }
  const group = `live-${live}`
  const phone = {
    heard: [] as GroupMessage[],
    does: <Ask extends object, Reply>(entry: Entry<Ask, Reply>, ask: NoInfer<Ask>) =>
      reply('POST', entry.path, ask, headers),
    say: (kind: Kind, said: object = {}) =>
      phone.does(messengerApi.say, { group, random: 0, description: CODES[kind], data: JSON.stringify(said) }),
    hears: (kind: Kind, text = '', times = 1) =>
      vi.waitFor(() =>
        expect(phone.heard.filter(one => one.description === CODES[kind] && one.data.includes(text))).toHaveLength(
          times,
        ),
      ),
    /** Stays in the room until the test ends. */
    async enter() {
      const gone = new AbortController()
      onTestFinished(() => gone.abort())
      let next: string | undefined
      const listen = async () => {
        const { data } = await reply('GET', messengerApi.hear.path, { group, next }, headers, gone.signal)
        const news = data as { next: string; messages: GroupMessage[] }
        next = news.next
        phone.heard.push(...news.messages)
      }
      await listen()
      void (async () => {
        while (!gone.signal.aborted) await listen()
      })()
    },
  }
  return phone
}

it('carries words, gifts and goods between a viewer and the anchor, who alone ends the live', async () => {
  const [host, viewer] = ['13800000001', '13800000004'].map(mobile => findMember(mobile)!)
  const had = [host!, viewer!].map(one => holding(one, 'balance'))
  const anchorsPhone = other('13800000001')
  await anchorsPhone.enter()

  const phone = await open('live/pages/pull/pull?record_id=1', { as: viewer!.mobile })
  await phone.sees('陈默进入直播间！')
  // The line arrives, and its answer is lost: sent again it is said once.
  phone.deaf = true
  await phone.type('说点什么', '有小码吗')
  await phone.tap('发送')
  await phone.sees('网络不给力')
  phone.deaf = false
  await phone.tap('发送')
  await phone.sees('有小码吗')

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
  // What was sent isn't paid again with the next tap.
  await phone.tap(/^发送/)
  await vi.waitFor(() => expect(phone.asked(liveApi.gift).map(({ gift_number }) => gift_number)).toEqual([2, 1]))

  // What only the mall tells can't be made up.
  const stranger = other('13800000005')
  for (const kind of ['REWARD', 'EXPLAIN', 'CLOSE_LIVE'] as const)
    expect(await stranger.say(kind)).toMatchObject({ code: 1 })
  await anchorsPhone.does(anchorApi.putOnScreen, { record_id: 1, goods_id: 50, type: 1 })
  await phone.misses('去购买')
  await anchorsPhone.does(anchorApi.putOnScreen, { record_id: 1, goods_id: 20, type: 0 })
  await phone.sees('去购买')
  await anchorsPhone.does(anchorApi.removeGoods, { goods_id: 20 })
  await phone.misses('去购买')
  await anchorsPhone.does(anchorApi.stop, { record_id: 1 })
  await phone.sees('直播已结束')
})

it('believes what it hears in a room more than an answer that is older, late or lost', async () => {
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
  // The phone asks anew, and meanwhile the anchor shows something else.
  await anchorsPhone.enter()
  await vi.waitFor(() => expect(phone.asked(liveApi.visit).length).toBeGreaterThan(1))
  await anchorsPhone.does(liveApi.like, { record_id: 2, user_id: 2, num: 7 })
  await anchorsPhone.does(anchorApi.putOnScreen, { record_id: 2, goods_id: 68, type: 0 })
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

it('asks for the login that has ended in the middle of a live', async () => {
  const phone = await open('live/pages/pull/pull?record_id=2', { as: '13800000005' })
  await phone.sees('苏木进入直播间！')
  session.token.set('ended')
  await other('13800000006', 2).say('TEXT')
  await phone.sees('您还未登录')
  expect(phone.text()).not.toContain('网络已断开')
})

it('counts a like once, also when the lives come anew', async () => {
  const phone = await open('live/pages/index/index', { as: '13800000007' })
  const [heart] = await vi.waitFor(() => {
    const hearts = [...phone.top.querySelectorAll('.live-card footer button')]
    expect(hearts.length).toBeGreaterThan(1)
    return hearts
  })
  await phone.rests()
  const before = Number(heart!.textContent)
  await phone.user.click(heart!)
  await vi.waitFor(() => expect(Number(heart!.textContent)).toBe(before + 1))
  document.dispatchEvent(new Event('visibilitychange'))
  await phone.rests()
  expect(phone.asked(liveApi.list).length).toBeGreaterThan(2)
  expect(Number(heart!.textContent)).toBe(before + 1)
})

it('leads everybody to their side of the camera, and keeps the live when the mall could not end it', async () => {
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
  // Nobody is put on air by a link.
  await phone.sees('继续直播')
  expect(phone.asked(messengerApi.hear)).toEqual([])
  await phone.tap(/继续直播/)
  await phone.sees('结束')
  expect(phone.address()).toContain(mine)
  // There is no camera here.
  await phone.sees('复制推流地址')
  expect(phone.text()).not.toContain('直播中')
  // Two phones would take the live from each other again and again.
  await other('13800000002', 2).enter()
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
  // The live ends, but the phone doesn't hear of it.
  phone.deaf = true
  await phone.tap('结束')
  await phone.tap('确定')
  await vi.waitFor(() => expect(phone.asked(anchorApi.stop)).toHaveLength(2))
  await phone.rests()
  phone.deaf = false
  await phone.tap('结束')
  await phone.tap('确定')
  await phone.sees('观看人数')
  await phone.tap('返回')
  // What has been said of the time stands: it began when this phone did.
  await vi.waitFor(() =>
    expect(phone.asked(anchorApi.saveTime).at(-1)).toEqual({
      record_id: 2,
      record_time: expect.stringMatching(/^00:00:/),
    }),
  )
  const list = await open('live/pages/liveHistory/index', { as: '13800000002' })
  await list.sees('一杯手冲的早晨')
})

it('films a viewer beside the anchor only after both have agreed', async () => {
  const getUserMedia = vi
    .fn()
    .mockReturnValueOnce(new Promise(() => {}))
    .mockReturnValueOnce(new Promise(() => {}))
    .mockRejectedValue(new DOMException('', 'NotAllowedError'))
  vi.stubGlobal('navigator', Object.assign(navigator, { mediaDevices: { getUserMedia } }))
  const [anchorsPhone, stranger] = [other('13800000003', 7), other('13800000005', 7)]
  await anchorsPhone.enter()
  await stranger.enter()
  const phone = await open('live/pages/pull/pull?record_id=7', { as: '13800000004' })
  await phone.sees('陈默进入直播间！')
  const me = { to: 4 }

  expect(await stranger.say('ASK_LIANMAI', me)).toMatchObject({ code: 1 })
  await anchorsPhone.say('ACCEPT_LIANMAI', me)
  await phone.tap('连麦')
  await phone.tap('确定')
  await anchorsPhone.hears('ASK_LIANMAI')
  await anchorsPhone.say('REFUSE_LIANMAI', me)
  await phone.sees('对方拒绝了您的连麦请求')
  await phone.tap('确定')

  await anchorsPhone.say('ASK_LIANMAI', me)
  await phone.sees('想和你连麦')
  await anchorsPhone.say('ANCHOR_LIANMAI_NOT', me)
  await phone.misses('想和你连麦')
  expect(getUserMedia).not.toHaveBeenCalled()

  // Who looks at something else is filmed no more.
  await anchorsPhone.say('ASK_LIANMAI', me)
  await phone.tap('接受')
  await vi.waitFor(() => expect(getUserMedia).toHaveBeenCalled())
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  document.dispatchEvent(new Event('visibilitychange'))
  await anchorsPhone.hears('USER_LIANMAI_NOT')
  hidden.mockRestore()
  document.dispatchEvent(new Event('visibilitychange'))

  // Agreed, without knowing whether the anchor has heard it: nobody goes on waiting.
  await anchorsPhone.say('ASK_LIANMAI', me)
  await phone.sees('想和你连麦')
  phone.deaf = true
  await phone.tap('接受')
  await anchorsPhone.hears('ERROR_LIANMAI')
  phone.deaf = false

  await anchorsPhone.say('ASK_LIANMAI', me)
  await phone.tap('接受')
  await phone.sees('没有摄像头和麦克风的使用权限')
  await anchorsPhone.hears('ERROR_LIANMAI', '', 2)
})

it('shows a viewer beside the anchor in a mall that never tells who is seen, and no longer than they are there', async () => {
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
  await vi.waitFor(() => expect(phone.asked(messengerApi.hear).length).toBeGreaterThan(1))
  // Another client may write a number as text.
  const host = { to: '3' }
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

it('takes an application with both sides of the card, and shows how far it has come', async () => {
  const phone = await open('live/pages/enter/conditions', { as: '13800000006' })
  await phone.tap('申请入驻')
  await phone.type('真实姓名', '何景行')
  await phone.type('身份证号', '110101199001010011')
  await phone.type('手机号', '13800000006')
  await phone.tap('获取验证码')
  await vi.waitFor(() => expect(readSms('13800000006')).toBeTruthy())
  await phone.type('验证码', readSms('13800000006')!)
  await phone.tap('确定提交')
  await phone.sees('请上传您身份证人像面')
  expect(phone.asked(anchorApi.certify)).toEqual([])

  const sent = { mobile: '13800000006', verify_code: readSms('13800000006') }
  const token = { 'x-access-token': logIn(findMember('13800000006')!) }
  await reply('POST', anchorApi.certify.path, sent, token)
  const later = await open('live/pages/enter/audit', { as: '13800000006' })
  await later.sees('审核中')
  await later.tap('返回首页')
})

it('announces a live with goods of the market, and refuses changes shortly before it', async () => {
  // The mall's machine stands elsewhere.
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
  const again = await open('live/pages/creatNotice/index?id=5')
  await again.find('创建完成')
  await again.tap('创建完成')
  await again.sees('预告管理')
  const { start_time } = phone.asked(anchorApi.saveNotice)[0]!
  expect(again.asked(anchorApi.saveNotice)[0]).toMatchObject({ goods_id: '12,17,2', start_time })

  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 49.8 * 3_600_000)
  await again.tap('编辑')
  await again.sees('开播前15分钟不能修改')
  await again.tap('删除')
  await again.tap('确定')
  await vi.waitFor(() => expect(again.asked(anchorApi.deleteNotice)).toHaveLength(1))
  vi.unstubAllEnvs()
})
