import { certificateApi, type CertificateTemplate } from '../../src/server/certificate.ts'
import { answer, refuse } from '../answer.ts'
import { levels } from '../levels.ts'
import { pageCode } from '../posters.ts'

/** The background: a bordered sheet with a heading. */
function sheet(paper: string, ink: string, ribbon: string) {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="1334" viewBox="0 0 750 1334" font-family="'PingFang SC','Noto Sans CJK SC',sans-serif" text-anchor="middle">
<path fill="${paper}" d="M0 0h750v1334H0z"/>
<path fill="${ribbon}" d="M0 0h750v250Q375 350 0 250z"/>
<g fill="none" stroke="${ink}"><path stroke-width="3" d="M36 36h678v1262H36z" opacity=".5"/><path d="M48 48h654v1238H48z" opacity=".35"/></g>
<text x="375" y="160" font-size="64" font-weight="700" fill="#fff" letter-spacing="14">授权证书</text>
<text x="375" y="212" font-size="22" fill="#fff" letter-spacing="6">CERTIFICATE</text>
<text x="375" y="1250" font-size="26" fill="${ink}">Orvane 商城</text>
</svg>`
  return `data:image/svg+xml,${encodeURIComponent(svg)}`
}

const text = (left: number, top: number, font: number, color: string) => ({ is_show: 1, left, top, font, color })

const templates = [
  { background: sheet('#fffaf0', '#8a6420', '#b8893a'), ink: '#5c4213' },
  { background: sheet('#f5f9ff', '#24446e', '#2f5f9e'), ink: '#1d3554' },
  { background: sheet('#fff6f5', '#7d1d1a', '#bc0100'), ink: '#5f1513' },
].map(({ background, ink }, index): CertificateTemplate => {
  return {
    id: index + 1,
    bg_pic: background,
    value: {
      bg_pic: { is_show: 1, left: 0, top: 0, url: background },
      pic: { is_show: 0, left: 0, top: 0 },
      head: { is_show: 1, left: 295, top: 370, size: 160 },
      nickname: text(110, 580, 20, ink),
      user_level: text(110, 650, 14, ink),
      mobile: text(110, 700, 14, ink),
      desc: {
        ...text(110, 780, 14, ink),
        width: 500,
        text: '兹授权以上会员为本商城的推广伙伴，可在社群中推荐本商城的商品，并按商城规则获得收益。',
      },
      certificate_code: text(110, 1120, 11, ink),
      qr_code: { is_show: 1, left: 500, top: 1010, size: 150 },
    },
  }
})

answer(certificateApi.templates, (_, visit) => ({
  template_data: { page_count: 1, list: templates },
  user_data: {
    id: visit.member.id,
    level_text: levels.find(({ level }) => level === visit.member.level)?.name ?? '',
    h5_qrcode: pageCode(`/pages/index/index?pid=${visit.member.id}`, visit),
  },
}))

answer(certificateApi.reportSaved, ({ template_id }) => {
  if (!templates.some(({ id }) => id === Number(template_id))) refuse('证书模板不存在')
  return null
})
