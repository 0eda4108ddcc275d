/**
 * Fields with a whole number, recognised by the last word of their name or the first: ids, states, kinds, counts,
 * switches. No amounts ("12.00" is shown as it comes) and no typed texts. `sign_id` holds several ids.
 */
const NUMBERS =
  /^(?!(sign_id|is_price)$)((is|enable|show)(_|[A-Z])|(.*_)?(attr|auth|authority|check|cond|countdown|counts?|day|default_delivery|dir|enable|errcode|give|has_reply|height|hump|id|index|join|level|limit|login|needVoucher|nums?|open|open_fast_pay|open_pick_up|open_postage|over_time|page|people|period|random|renew|sales|seconds?|select_number|sort|status|stock|style|switch|times|totalCount|type|unit_number|user_browse|user_visitor|watch_award|width)$|.*(Height|Id|Show|Style|Type)$)/

/** Fields with a list, recognised by the last word of their name: an empty one may come as null or ''. */
const LISTS =
  /^(.*_)?(activeItems|album_page|arrs|attr|attr_types|banners|carousel|cash_type|cash_type_name|categories|cates|child|comment_count|comments|course_info|courses|fast_card|gift|give_info|goods_arr|goodsUnion|groups|images|list|materialTypeList|members|messages|my_join|navs|order_bar|page_data|pay_info|payment|prize|productList|return_info|room_info|series|share_user_performance|sign_in_day|supportPayTypes|tag|team_level|Traces|winner|(reasons|service|pick|package|return)Type)$/

/** Fields with a count: null stands for 0. */
const COUNTS = /^(?!is_)(.*_)?(nums?|sales|score)$/

/** Switches that are on unless the mall turns them off, which an empty text does, too. */
const OFF_WHEN_EMPTY = /^is_(show_user_tool|menu_status|open_join_pay)$/

/**
 * Removed from texts: invisible marks that reverse what follows (after a name with one, 12.50 reads 05.21), and the date of
 * what hasn't happened yet, "0000-00-00 00:00:00".
 */
const NOISE = /[\u202A-\u202E\u2066-\u2069]|^0000-00-00.*/g

function read(name: string, value: unknown) {
  if (typeof value === 'string') value = value.replace(NOISE, '')
  if (value === '' && OFF_WHEN_EMPTY.test(name)) return 0
  // 0 stands for such a time, too.
  if (name.endsWith('_at') && `${value}` === '0') return undefined
  // PHP may write 19.99 as 19.989999999999998.
  if (typeof value === 'number') return Number(value.toFixed(8))
  if (value === null && COUNTS.test(name)) return 0
  // A name of digits is a place in a list: empty texts stay there.
  if (value === null || (value === '' && !/^\d+$/.test(name))) return LISTS.test(name) ? [] : undefined
  // A list from which the server has removed rows may come as a record with their old places: {"0": {…}, "2": {…}}.
  if (typeof value === 'object' && !Array.isArray(value)) {
    const rows = Object.values(value)
    if (/^\d+$/.test(Object.keys(value)[0]!) && typeof rows[0] === 'object') value = rows
  }
  // Records that were null have left holes in their list.
  if (
    Array.isArray(value) &&
    value.includes(undefined) &&
    value.every(record => record === undefined || typeof record === 'object')
  )
    return value.filter(() => true)
  const isNumber = typeof value === 'string' ? /^(0|-?[1-9]\d{0,14})$/.test(value) : typeof value === 'boolean'
  return isNumber && NUMBERS.test(name) ? Number(value) : value
}

/** Reads a reply as its type says: the mall may write null or '' for absent values, and numbers as text. */
export const readReply = <Reply>(text: string) => JSON.parse(text, read) as Reply
