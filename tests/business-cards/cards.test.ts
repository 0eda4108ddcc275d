import { expect, it } from 'vitest'
import { findMember, type Member } from '../../mall/members'
import { businessCardApi } from '../../src/server/business-card'
import { cardChatApi } from '../../src/server/card-chat'
import { askMall } from '../../src/session/request'
import { say } from '../chains/say'
import { loses, open } from '../phone'

it('creates a card with the command, finds it in the list, and edits it', async () => {
  const phone = await open('plugins/business-card/business-list', { as: '13800000006' })
  await phone.tap('创建我的名片')
  await phone.type('请输入添加命令', '1234')
  await phone.tap('确定')
  await phone.sees('*输入添加命令有误。')
  await phone.type('请输入添加命令', '8888')
  await phone.tap('确定')
  await phone.type('请输入手机号', '13800000006')
  await phone.type('请输入姓名', '何景行')
  await phone.tap('提交创建')
  await phone.sees('请选择部门')
  await phone.tap('部门：')
  await phone.tap('市场部')
  await phone.tap('职位：')
  await phone.tap('市场专员')
  phone.deaf = true
  await phone.tap('提交创建')
  await phone.sees('网络不给力')
  phone.deaf = false
  await phone.tap('提交创建')
  await phone.sees('展开全部名片信息')
  const [created] = phone.asked(businessCardApi.create)
  expect(created).toMatchObject({ department_id: 2, position_id: 3, tag: [] })
  const other = await open('plugins/business-card/business-list')
  await other.sees('何景行')

  const { id } = (await say(findMember('13800000006')!, businessCardApi.detail, { id: '' } as never)).data as {
    id: number
  }
  const own = await open(`plugins/business-card/my/edit?id=${id}`, { as: '13800000006' })
  await own.type('座机：', '0571-88001006')
  // Meanwhile the card is changed on another phone.
  await say(findMember('13800000006')!, businessCardApi.save, { ...created!, id, email: 'he@example.com' })
  await own.leaveAndReload()
  await own.tap('提交编辑')
  await own.sees('保存成功')
  expect(own.asked(businessCardApi.save)).toMatchObject([
    { id, landline: '0571-88001006', full_name: '何景行', email: 'he@example.com' },
  ])
})

it('shows the owner a visitor who copied the number; the owner writes and classifies clients', async () => {
  const visitor = await open('plugins/business-card/index?id=1', { as: '13800000003' })
  await visitor.tap('复制手机号码')
  await visitor.misses('看看再说')
  await visitor.tap('分享名片')
  await visitor.sees('这不是你的名片喔！')
  const owner = await open('plugins/business-card/client/detail?user_id=3')
  await owner.tap('浏览记录')
  await owner.sees('TA第2次查看你的电话号码')
  await owner.tap('团队列表')
  await owner.sees('直推客户(1人)')
  await owner.tap('私信客户')
  await owner.type('请输入消息', '欢迎再来')
  await owner.tap('发送')
  await owner.sees('欢迎再来')
  const letters = await open('plugins/business-card/message/list', { as: '13800000003' })
  await letters.sees('欢迎再来')
  const list = await open('plugins/business-card/client/list')
  await list.sees('直推客户(4人)')
  await list.tap('商机')
  await list.tap('确定添加')
  await list.sees('添加成功')
  await list.tap('间推客户(3人)')
  await list.tap('待成交')
  await list.sees('暂无更多数据')
  expect(list.asked(businessCardApi.clients).at(-1)).toMatchObject({ flag: 2, user_type: 3 })
})

it("edits a client's notes and keeps a colleague's change; a link without the data opens no form", async () => {
  const phone = await open('plugins/business-card/client/detail?user_id=3')
  await phone.tap('设置')
  await phone.type('请输入备注', '下周回电')
  await phone.leaveAndReload()
  const { basic_info: colleagues } = await askMall(businessCardApi.client, { user_id: '3' })
  await askMall(businessCardApi.saveClient, { id: '3', basic_info: { ...colleagues!, address: '学院路 30 号' } })
  await phone.tap('提交设置')
  await phone.sees('AI分析')
  expect(phone.asked(businessCardApi.saveClient).at(-1)).toMatchObject({ basic_info: { address: '学院路 30 号' } })
  await phone.rests()
  await phone.tap('设置')
  await phone.sees('基础资料')
  expect([...phone.top.querySelectorAll('textarea')].at(-1)!.value).toBe('下周回电')
  const linked = await open('plugins/business-card/client/edit?id=3')
  await linked.sees('请从客户详情打开')
})

it('searches clients again and again without piling up pages', async () => {
  const phone = await open('plugins/business-card/client/list')
  await phone.tap('查询他的名字、昵称')
  for (const word of ['周一航', '陈默']) {
    await phone.type('搜索他的名字吧', word)
    await phone.tap('搜索')
    await phone.rests()
    await phone.tap(word)
  }
  await phone.back()
  expect(phone.address()).toBe('/plugins/business-card/client/list')
})

it('shows clients to their owner only', async () => {
  const stranger = await open('plugins/business-card/client/detail?user_id=1', { as: '13800000008' })
  await stranger.sees('这不是您的客户')
  const visitor = await open('plugins/business-card/index?id=1', { as: false })
  await visitor.sees('登录后才能查看')
  expect(visitor.text()).not.toContain('雷达')
})

it('writes a message, which the other member sees', async () => {
  const owner = await open('plugins/business-card/message/list')
  await owner.tap(/周一航/)
  await owner.type('请输入消息', '欢迎来店里看看')
  await owner.tap('发送')
  await owner.sees('欢迎来店里看看')
  const visitor = await open('plugins/business-card/message/list', { as: '13800000002' })
  await visitor.tap(/林小满/)
  await visitor.sees('欢迎来店里看看')
  await visitor.sees('想了解一下新品')
})

it('restores a message that the other side has replaced by writing at the same time', async () => {
  const [me, other] = ['13800000001', '13800000002'].map(mobile => findMember(mobile)!) as [Member, Member]
  const phone = await open('plugins/business-card/message/list')
  await phone.tap(/周一航/)
  for (const line of ['你好', '还在吗']) {
    await phone.type('请输入消息', line)
    await phone.tap('发送')
    await phone.sees(line)
    await phone.rests()
    const { list } = (await say(me, cardChatApi.messages, { user_id: me.id, target_user_id: other.id })).data
    expect(list.map(({ msg }) => msg.content.text)).toContain('你好')
    // The other phone hadn't loaded the message yet.
    const form_data = list.filter(({ msg }) => msg.content.text !== '你好')
    await say(other, cardChatApi.send, { user_id: other.id, target_user_id: me.id, form_data })
  }
})

it('loses the answer to a message and sends it once; the visitor appears among the leads', async () => {
  const guest = findMember('13800000008')!
  const visitor = await open('plugins/business-card/index?id=1', { as: guest.mobile })
  await visitor.tap('靠谱')
  await visitor.sees('靠谱 3')
  // Loading the card again would count as another visit.
  expect(visitor.asked(businessCardApi.detail)).toHaveLength(1)
  await visitor.tap('发消息')
  await visitor.type('请输入消息', '有货吗')
  await visitor.rests()
  loses(visitor, cardChatApi.send)
  await visitor.tap('发送')
  await visitor.rests()
  await visitor.tap('发送')
  await visitor.rests()
  expect(visitor.text().match(/有货吗/g)).toHaveLength(1)

  const owner = await open('plugins/business-card/my/index')
  await owner.tap('消息')
  await owner.sees(new RegExp(`${guest.nickname}.*有货吗`))
  const leads = await open('plugins/business-card/my/clue')
  await leads.sees(guest.nickname)
  await leads.tap(/^间推客户/)
  await leads.tap('商机')
})

it('keeps the choices inside a tab while another tab or department is open', async () => {
  const boss = await open('plugins/business-card/analysis/index')
  await boss.tap('销售排行')
  await boss.tap('交易金额')
  await boss.tap('全部部门')
  await boss.tap('市场部')
  await boss.rests()
  expect(boss.asked(businessCardApi.salesRanking).at(-1)).toMatchObject({ department_id: 2, page_type: 4 })
  const owner = await open('plugins/business-card/client/detail?user_id=2')
  await owner.tap('近30天')
  await owner.tap('团队列表')
  await owner.tap('待成交')
  await owner.tap('AI分析')
  await owner.rests()
  expect(owner.asked(businessCardApi.clientAnalysis).at(-1)).toMatchObject({ time_type: 3 })
  await owner.tap('团队列表')
  await owner.rests()
  expect(owner.asked(businessCardApi.team).at(-1)).toMatchObject({ user_type: 3 })
})
