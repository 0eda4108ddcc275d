import { expect, it } from 'vitest'
import { checkPayee, emptyPayee, feeOf, readTerms } from '../../src/shared/payment/withdrawal'

it.each([
  ['47.5', 0.6, {}, '0.28', '47.22'],
  ['100.5', 1, { dividesRateFirst: true }, '1.01', '99.49'],
  ['1', 3, { fixedFee: 2 }, '2.03', '-1.03'],
  ['', 3, { fixedFee: 2 }, '0', '0'],
])('calculates for "%s" at %s per cent, with %j, a fee of %s', (amount, rate, terms, fee, rest) => {
  expect(feeOf(amount, rate, terms)).toEqual({ fee, rest })
})

it('requires a name for automatic payouts above 2000 only', () => {
  const terms = { setting: { cash_type_name: [{ type: 'auto', name: '自动打款' }] }, user_info: {} }
  const [way] = readTerms(terms as never, { needsName: true }).ways
  expect(() => checkPayee(way!, emptyPayee(), '2000')).not.toThrow()
  expect(() => checkPayee(way!, emptyPayee(), '2000.01')).toThrow('请输入您的用户姓名')
})
