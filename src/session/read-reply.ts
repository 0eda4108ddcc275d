/**
 * Fields with a whole number, recognised by the last word of their name or the first: ids, states, kinds, counts,
 * switches. No amounts ("12.00" is shown as it comes) and no typed texts. `is_price` is an amount, `sign_id` holds
 * several ids.
 */
const NUMBERS =
  /^(?!(sign_id|is_price)$)((is|enable|show|open)(_(?!time)|[A-Z])|(.*_)?(attr|auth|authority|check|cond|countdown|counts?|day|delivery|dir|enable|errcode|give|reply|height|hump|id|index|join|level|limit|login|needVoucher|nums?|open|over_time|page|pageSize|people|period|renew|sales|seconds?|(select|unit)_number|sort|status|stock|style|switch|times|totalCount|type|browse|visitor|award|width)$|.*(Height|Id|Show|Style|Type)$)/

/**
 * Fields with a list, recognised by the last word of their name: an empty one may come as null or ''. `fail_attend_prize`
 * is an amount.
 */
const LISTS =
  /^(?!fail_attend_prize$)(.*_)?(activeItems|album_page|arrs?|attr|banners|carousel|cash_type(_name)?|categories|cates|child|comment(_count|s)|(course|give|pay|return|room)_info|courses|fast_card|gift|goodsUnion|groups|images|list|my_join|navs|order_bar|page_data|payment|prize|series|user_performance|in_day|tag|team_level|Traces|winner|\w*(List|types|Types)|(reasons|service|pick|package|return)Type)$/

/** Records of texts whose keys are numbers with a meaning, such as the kinds of a filter. */
const CHOICES = /^(list|form_type)$|_(arrs?|name_list)$/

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
  // 0 stands for a time that hasn't come yet.
  if (name.endsWith('_at') && `${value}` === '0') return undefined
  // PHP may write 19.99 as 19.989999999999998.
  if (typeof value === 'number') return Number(value.toFixed(8))
  if (value === null && COUNTS.test(name)) return 0
  // A name of digits is a place in a list: empty texts stay there.
  if (value === null || (value === '' && !/^\d+$/.test(name))) return LISTS.test(name) ? [] : undefined
  if (typeof value === 'object') {
    // A list from which the server has removed rows may come as a record with their old places: {"0": …, "2": …}.
    const isNumbered = /^\d*$/.test(Object.keys(value).join(''))
    const rows = Object.values(value)
    // A list of records loses the holes that null has left. Other values stay: their places may have a meaning.
    const keepsPlaces = Array.isArray(value) || CHOICES.test(name)
    return isNumbered && (!keepsPlaces || rows.every(row => typeof row === 'object')) ? rows : value
  }
  const text = String(value)
  return /^(0|-?[1-9]\d{0,14}|true|false)$/.test(text) && NUMBERS.test(name) ? Number(JSON.parse(text)) : value
}

/** Reads a reply as its type says: the mall may write null or '' for absent values, and numbers as text. */
export const readReply = <Reply>(text: string) => JSON.parse(text, read) as Reply
