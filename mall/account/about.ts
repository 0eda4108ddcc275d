import { checkEdition, EditionType } from '../../src/server/app-update.ts'
import type { Article } from '../../src/server/article.ts'
import { answer } from '../answer.ts'
import { picture } from '../pictures.ts'

/** The demo mall and the client have the same version. */
answer(checkEdition, ({ version_number }) => ({
  status: 0,
  version_number,
  type: EditionType.package,
  address: '',
  remark: '',
  compulsive: 0,
}))

/** The article of the type "about_us". */
export const aboutUs: Article = {
  title: '关于我们',
  img: picture('store-1.webp'),
  content:
    `<p><img src="${picture('store-1.webp')}"></p>` +
    '<p>Orvane 商城从一间社区小店开始，如今和上百个品牌、十几家街坊门店一起，把日常所需送到您手上。</p>' +
    '<p>我们自己试过才上架：衣服洗三遍，水果切开尝，家电连用两周。不合适的，七天内都可以退。</p>' +
    '<p>客服热线 400-800-1234，每天 9:00 至 22:00。</p>',
}
