import purifier from 'dompurify'

const ALLOWED = {
  ALLOWED_TAGS:
    'a abbr b blockquote br caption center code col colgroup dd del div dl dt em figcaption figure font h1 h2 h3 h4 h5 h6 hr i img ins li mark ol p pre s section small span strike strong sub sup table tbody td tfoot th thead tr u ul'.split(
      ' ',
    ),
  ALLOWED_ATTR: 'align alt bgcolor color colspan height href rowspan size src start style title valign width'.split(
    ' ',
  ),
  ALLOW_ARIA_ATTR: false,
  ALLOW_DATA_ATTR: false,
  // Links lead to the web or to pages of the client only.
  ALLOWED_URI_REGEXP: /^(?:https?:|(?![a-z][a-z\d+.-]*:))/i,
}

purifier.addHook('afterSanitizeAttributes', node => {
  // In this client, 1rem follows the phone's width. The text was written for 16px.
  const style = node.getAttribute('style')
  if (style?.includes('rem'))
    node.setAttribute(
      'style',
      // Also matches numbers without the unit: otherwise a very long number would be tried from each of its digits.
      style.replace(/([\d.]+)(rem\b)?/g, (text, size, unit) => (unit ? `${size * 16}px` : text)),
    )
  // Descriptions contain many pictures, most of them further down.
  if (!(node instanceof HTMLImageElement)) return
  node.loading = 'lazy'
  node.alt ||= ''
})

/**
 * Browsers need minutes for a hundred thousand nested elements. Of what follows after this many, only the text is kept. Even
 * long tables have fewer.
 */
const MOST_ELEMENTS = 10_000

function withoutSurplus(html: string) {
  let count = 0
  return html.replace(/<[a-z][^<>]*>?/gi, tag => (++count > MOST_ELEMENTS ? '' : tag))
}

/** Reduces foreign HTML to text, lists, tables, pictures and links. */
export const cleanHtml = (html: string) => purifier.sanitize(withoutSurplus(html), ALLOWED)
