import { anchorApi } from '../../src/server/live.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { DAY, now } from '../clock.ts'

const articles = [
  ['第一次开播要准备什么', '<p>一部手机、一盏灯、安静的房间。开播前先看看画面里有没有杂物。</p>'],
  ['怎样把商品放上屏幕', '<p>在直播间点「上架」，再点商品旁的「上屏讲解」，观众就能看到并购买。</p>'],
  ['佣金什么时候结算', '<p>买家确认收货后，佣金从「未结算」变成「已结算」。</p>'],
].map(([title = '', content = ''], index) => ({ id: index + 1, title, content, created_at: now() - (index + 3) * DAY }))
answer(anchorApi.articles, ({ page }) => pageOf(articles, page))
answer(anchorApi.article, ({ id }) => articles.find(article => article.id === Number(id)) ?? refuse('文章不存在'))
