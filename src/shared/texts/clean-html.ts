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
  // The web and the app's own pages: no other scheme.
  ALLOWED_URI_REGEXP: /^(?:https?:|(?![a-z][a-z\d+.-]*:))/i,
}

purifier.addHook('afterSanitizeAttributes', node => {
  // Elsewhere the root's text is 16px, here it follows the phone's width.
  const style = node.getAttribute('style')
  if (style?.includes('rem'))
    node.setAttribute(
      'style',
      // Numbers without the unit count, too: a very long one, tried again from each digit, would hold up the phone.
      style.replace(/([\d.]+)(rem\b)?/g, (text, size, unit) => (unit ? `${size * 16}px` : text)),
    )
  // Descriptions are long rows of pictures.
  if (!(node instanceof HTMLImageElement)) return
  node.loading = 'lazy'
  node.alt ||= ''
})

/** Text, lists, tables, pictures and links: what is left of HTML that somebody else wrote. */
export const cleanHtml = (html: string) => purifier.sanitize(html, ALLOWED)
