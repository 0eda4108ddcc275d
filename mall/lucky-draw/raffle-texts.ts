/**
 * Draws the raffle's banner and rule pages as SVG data URLs and joins its questions into one HTML
 * string. The banner and each rule page hand their inner markup to `drawing`, the pages by way of
 * `sheet`, so size, font and encoding are settled in one place. All of it is computed once, when
 * the module loads.
 */
const FONT = `font-family="'PingFang SC','Noto Sans CJK SC',sans-serif"`
/**
 * The SVG is percent-encoded because a bare `#`, as in the colours, would end the data URL there.
 * `inside` goes in unescaped, so it must already be valid markup.
 */
const drawing = (width: number, height: number, inside: string) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" ${FONT}>${inside}</svg>`)}`

/**
 * SVG places text by its baseline, so the character is moved down by 0.36 of the size to look
 * centred: size 76 at y 150 gives a baseline of 177.36.
 */
const coin = (x: number, y: number, size: number) =>
  `<circle cx="${x}" cy="${y}" r="${size}" fill="#f6c244"/><circle cx="${x}" cy="${y}" r="${size * 0.8}" fill="#ffe9a8"/><text x="${x}" y="${y + size * 0.36}" font-size="${size}" font-weight="700" text-anchor="middle" fill="#8a5a00">哆</text>`

export const banner = drawing(
  750,
  280,
  `<defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="#e02a1c"/><stop offset="1" stop-color="#ff8a4c"/></linearGradient></defs><rect width="750" height="280" fill="url(#g)"/>${coin(630, 150, 76)}${coin(530, 214, 30)}${coin(706, 48, 24)}<text x="48" y="128" font-size="50" font-weight="700" fill="#fff">一个哆币，一次机会</text><text x="48" y="190" font-size="30" fill="#fff">积分换哆币，哆币换幸运号码</text>`,
)

/**
 * Each line adds 60 to both heights: three lines give a picture of 370 and a card of 322, which
 * keeps the margin of 24 at the bottom. SVG text doesn't wrap, so a long line would run off the
 * card.
 */
const sheet = (title: string, lines: string[]) =>
  drawing(
    750,
    190 + lines.length * 60,
    `<rect width="100%" height="100%" fill="#f7f7f7"/><rect x="24" y="24" width="702" height="${142 + lines.length * 60}" rx="16" fill="#fff"/><text x="56" y="96" font-size="36" font-weight="700" fill="#db0505">${title}</text>${lines.map((line, at) => `<text x="56" y="${164 + at * 60}" font-size="28" fill="#222">${line}</text>`).join('')}`,
  )

/** The rules as pictures: a real mall has no text for them. */
export const rules = [
  sheet('一、怎么参与', [
    '10积分可转成1个哆币，1个哆币兑换1个幸运号码。',
    '每期每人可兑换的号码数量，以活动页标明的为准。',
    '每人每月最多参与30期，号码越多，中奖率越高。',
  ]),
  sheet('二、怎么开奖', [
    '倒计时结束后，系统从已兑换的号码中随机抽取。',
    '同一期内每人最多中奖一次，无人参与则无人中奖。',
    '未中奖的哆币不退回，请理性参与。',
  ]),
  sheet('三、怎么兑奖', [
    '中奖后请在24小时内填写地址兑奖，过期自动取消。',
    '奖品由平台自营免费寄出，在奖品订单中查看物流。',
    '收到奖品后发表评价，可得20积分。',
  ]),
]

export const questions = [
  ['哆币怎么来？', '在哆币明细里用积分转换，10积分转1个哆币。购物、签到都能得积分。'],
  ['没中奖，哆币会退吗？', '不会。幸运号码兑换后，无论中奖与否，哆币都不退回。'],
  ['怎么知道自己有没有中奖？', '倒计时结束后，打开夺宝记录查看详情。'],
  ['中奖后忘了兑奖怎么办？', '兑奖时间是开奖后的24小时，过期后奖品订单自动取消，无法恢复。'],
  ['中得的奖品可以换成现金吗？', '不可以。奖品免费寄出，不收运费。'],
]
  .map(([question, answer]) => `<h2>${question}</h2><p>${answer}</p>`)
  .join('')
