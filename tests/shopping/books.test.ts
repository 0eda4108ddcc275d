import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import '../../mall/http'
import { reply } from '../../mall/answer'
import { DAY } from '../../mall/clock'
import { movements } from '../../mall/ledger'
import { findMember } from '../../mall/members'
import { setStatus } from '../../mall/orders'
import { index } from '../../src/server/mall'
import { orderOf } from '../orders'

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())

const upToDate = () => reply('POST', index.userConfig.path, {}, {})

it('pays shareholders each day and each week once', async () => {
  const member = findMember('13800000001')!
  const paid = () => movements(member).flatMap(({ title }) => (title.includes('股东分红') ? title : []))
  await upToDate()
  const before = paid().length
  setStatus(orderOf('13800000002', 1), 3)
  for (let days = 0; days < 9; days++) {
    vi.setSystemTime(Date.now() + DAY * 1000)
    await upToDate()
  }
  // One for all orders, one for the large ones.
  const daily = ['股东分红', '股东分红']
  expect(paid().slice(0, -before).toSorted()).toEqual([...daily, ...daily.map(title => `门店${title}`)])
})
