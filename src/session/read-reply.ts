/**
 * Fields that hold a whole number, by the last word of their name or the first: ids, states, kinds, counts, switches.
 * No amounts ("12.00" is shown as it comes), and nothing that people type. `sign_id` is several ids in a row.
 */
const NUMBERS =
  /^(?!(sign_id|is_price)$)((is|enable|show)(_|[A-Z])|(.*_)?(id|attr|auth|authority|check|cond|counts?|day|dir|enable|errcode|give|height|index|join|level|limit|login|nums?|open|page|people|period|renew|sales|seconds?|status|stock|style|switch|times|type|width)$|open_pick_up|open_postage|open_fast_pay|countdown|has_reply|over_time|random|select_number|sort|totalCount|unit_number|user_browse|user_visitor|watch_award|needVoucher|hump|default_delivery|.*(Height|Id|Show|Style|Type)$)/

/** Fields that hold a list, by the last word of their name: one that is empty may come as null or ''. */
const LISTS =
  /^(.*_)?(list|child|groups|navs|banners|comments|comment_count|attr|page_data|activeItems|album_page|arrs|attr_types|carousel|categories|cates|course_info|gift|give_info|goodsUnion|goods_arr|images|materialTypeList|members|messages|my_join|prize|productList|room_info|series|share_user_performance|tag|winner|payment|fast_card|cash_type|cash_type_name|pay_info|return_info|courses|sign_in_day|Traces|supportPayTypes|order_bar|team_level|(reasons|service|pick|package|return)Type)$/

/** Fields that hold a count, where null says that there was nothing to count. */
const COUNTS = /^(?!is_)(.*_)?(nums?|sales|score)$/

function read(name: string, value: unknown) {
  if (value === null && COUNTS.test(name)) return 0
  if (value === null || value === '') return LISTS.test(name) ? [] : (value ?? undefined)
  // What was null has left a hole: among records it is none.
  if (
    Array.isArray(value) &&
    value.includes(undefined) &&
    value.every(one => one === undefined || typeof one === 'object')
  )
    return value.filter(() => true)
  const isNumber = typeof value === 'string' ? /^(0|-?[1-9]\d{0,14})$/.test(value) : typeof value === 'boolean'
  return isNumber && NUMBERS.test(name) ? Number(value) : value
}

/** A real mall may write null for what is absent, and a number as text: here a record is what its type says. */
export const readReply = <Reply>(text: string) => JSON.parse(text, read) as Reply
