import { type Article, article, type ArticleSummary } from '../../src/server/article.ts'
import type { PageBlock, Topic } from '../../src/server/page-block.ts'
import { topic } from '../../src/server/topic.ts'
import { aboutUs } from '../account/about.ts'
import { hidden } from '../agents/team.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { findGoods } from '../goods.ts'
import { members } from '../members.ts'
import { picture } from '../pictures.ts'

/** The first one holds every topic. */
const kinds = [
  { id: 1, name: '精选' },
  { id: 2, name: '穿搭' },
  { id: 3, name: '居家' },
  { id: 4, name: '厨房' },
  { id: 5, name: '数码' },
]

interface Story extends Topic {
  kind: number
  blocks: PageBlock[]
}

const text = (content: string): PageBlock => ({ id: 'image-text', data: { content } })

/** Two goods side by side, each leading to its page. */
const pair = (...ids: [number, number]): PageBlock => ({
  id: 'rubik',
  data: {
    style: 1,
    list: ids.map(id => {
      const { name, pictures } = findGoods(id)
      const link = { new_link_url: `/pages/goods/detail?proId=${id}`, open_type: 'navigate' }
      return { picUrl: picture(pictures[0]!), name, link }
    }),
  },
})

/** Paragraphs; one that begins with "#" is a heading, a number is the picture of those goods. */
const write = (...parts: (string | number)[]) =>
  text(
    parts
      .map(part => {
        if (typeof part === 'number') return `<p><img src="${picture(findGoods(part).pictures[0]!)}"></p>`
        return part.startsWith('#') ? `<h2>${part.slice(1)}</h2>` : `<p>${part}</p>`
      })
      .join(''),
  )

const film: PageBlock = { id: 'video', data: { pic_url: picture('goods-26.webp'), url: picture('film.mp4') } }

const drafts: [title: string, kind: number, cover: string, layout: number, blocks: PageBlock[]][] = [
  [
    '一件羽绒服的五种穿法',
    2,
    'goods-01.webp',
    1,
    [
      write(
        '天冷的时候，最想伸手去拿的总是那件轻薄羽绒服。它不挑场合，只看您怎么搭。',
        1,
        '#一、配毛衣，过一个普通的冬天',
        '里面穿一件麻花毛衣，领口露出一点纹理，羽绒服敞着就很好看。进了暖气房脱下外套，也不显单薄。',
        '#二、塞进大衣里，扛住零下',
        '短款羽绒服叠穿在双面呢大衣里，暖得像多穿了一床被子，从外面却看不出来。',
      ),
      pair(11, 2),
      write(
        '#三、配百褶裙，短配长',
        '上短下长，腰线自然提高。裙摆露出短靴，走起来有声有色。',
        '#四、配运动裤，去公园跑两圈',
        '热身时穿着，跑热了折进收纳袋，只有水杯大小。',
        '#五、当枕头',
        '长途车上卷起来垫在颈后。别笑，试过的人都这么干。',
      ),
      pair(8, 16),
    ],
  ],
  [
    '通勤包这样选，能装又好看',
    2,
    'goods-19.webp',
    0,
    [
      write(
        '每天背出门的包，要装下电脑、伞、水杯，还有一整天的心情。先想清楚自己带什么，再看样子。',
        '#带电脑：看背负',
        '双肩包把重量分给两边肩膀。电脑仓要贴背，肩带要宽，胸扣能扣上更好。',
        19,
        '#不带电脑：看开口',
        '手提包开口大，找钥匙不用翻箱倒柜。内里有拉链暗袋，证件放得安心。',
      ),
      pair(17, 18),
      write('最后一条：空包先拎一拎。空着就重的包，装满只会更重。'),
    ],
  ],
  [
    '把客厅变成待得住的地方',
    3,
    'goods-43.webp',
    2,
    [
      write(
        '客厅不必大，但要有一个让人愿意坐下来的角落。一张软沙发，一盏暖灯，一盆绿植，就够了。',
        43,
        '#灯光往下走',
        '关掉顶灯，点一盏齐眼高的台灯。光落在膝盖上，书和茶都有了位置。',
      ),
      pair(45, 54),
      write('#留一点香气', '傍晚点一支雪松蜡烛，半小时就熄。回味比浓烈更耐闻。', 55),
    ],
  ],
  [
    '一只铸铁锅能做多少道菜',
    4,
    'goods-52.webp',
    0,
    [
      write(
        '炖、焖、煎、烤，一只铸铁锅从灶台用到烤箱。它慢，但是稳。',
        52,
        '#番茄牛腩',
        '牛腩冷水下锅焯净，番茄炒出汁，加水没过肉，小火一个半小时。最后十分钟再放盐。',
        '#无水葱油鸡',
        '锅底铺满葱段和姜片，放整鸡腿，盖上盖子小火四十分钟。一滴水不加，汤汁自己会出来。',
        '#锅里的面包',
        '锅先在烤箱里烤热，面团放进去，盖盖烤三十分钟，开盖再烤十五分钟。外壳会唱歌。',
        '#用完怎么收',
        '温水软布洗净，擦干，薄薄抹一层油。别用钢丝球。',
      ),
      pair(53, 51),
    ],
  ],
  [
    '第一台笔记本电脑怎么挑',
    5,
    'goods-26.webp',
    1,
    [
      film,
      write(
        '上课、写稿、剪视频，用处不同，选法也不同。不用记参数，回答三个问题就行。',
        '#每天要背多远？',
        '超过二十分钟，就选1.3公斤以下的。轻一点，才会真的带出门。',
        '#离插座多远？',
        '图书馆和咖啡馆的插座永远不够。续航十小时以上，心里才踏实。',
        '#开多少个网页？',
        '诚实一点。超过二十个，就选16GB内存。',
      ),
      pair(26, 27),
    ],
  ],
  [
    '换季毛衣不起球的秘密',
    2,
    'goods-11.webp',
    0,
    [write('起球不是质量差，是纤维在摩擦里抱成了团。翻面洗、装进洗衣袋、平铺晾，三件事就能少一半。', 11), pair(11, 12)],
  ],
  [
    '小厨房的收纳课',
    4,
    'goods-51.webp',
    0,
    [
      write('台面只留每天都用的三样：锅、壶、刀。其余的，按“一周用几次”分层放。伸手就到的那层最金贵。', 51),
      pair(35, 36),
    ],
  ],
  [
    '早餐十分钟，热的',
    4,
    'goods-37.webp',
    0,
    [write('前一晚把米和水放进电饭煲，定时到起床前。起来煎一个蛋，热一杯奶，十分钟，都是热的。', 35), pair(53, 68)],
  ],
  [
    '睡不好？先看看枕头',
    3,
    'goods-47.webp',
    0,
    [write('侧睡时鼻尖、下巴、胸口在一条线上，枕头的高度就对了。太高，第二天脖子会告诉您。', 47), pair(47, 45)],
  ],
  [
    '耳机选入耳还是头戴',
    5,
    'goods-29.webp',
    0,
    [write('地铁上选降噪头戴，跑步选轻巧入耳。一天要戴四小时以上的，先试夹不夹头。', 29), pair(29, 30)],
  ],
  [
    '阳台上的第一盆绿植',
    3,
    'goods-54.webp',
    0,
    [write('龟背竹最好相处：一周浇一次水，擦一擦叶子，离窗一米。它长新叶的那天，您会想告诉别人。', 54), pair(54, 55)],
  ],
  [
    '出差三天，一只登机箱',
    2,
    'goods-20.webp',
    0,
    [
      write('两件衬衫一条裤子，鞋穿在脚上。洗漱包放在最上面，安检时不用翻。空出来的三分之一，留给带回家的东西。', 20),
      pair(20, 4),
    ],
  ],
]

const stories = drafts.map(([title, kind, cover, layout, blocks], at): Story => ({
  id: at + 1,
  title,
  kind,
  cover_pic: picture(cover),
  layout,
  read_count: 12_806 - at * 947,
  blocks,
}))

answer(topic.type, () => ({ list: kinds }))

answer(topic.list, ({ type, page }) => {
  const found = stories.filter(({ kind }) => Number(type) === 1 || kind === Number(type))
  return pageOf(
    found.map(({ kind: _kind, blocks: _blocks, ...card }) => card),
    page,
  )
})

answer(topic.detail, ({ id }) => {
  const story = stories.find(one => one.id === Number(id)) ?? refuse('专题不存在')
  story.read_count = Number(story.read_count) + 1
  const { title, cover_pic, blocks } = story
  return { topic: { id: story.id, title, app_share_title: `${title}｜Orvane`, qrcode_pic: cover_pic, detail: blocks } }
})

const news: [title: string, day: string, img: string, ...parts: string[]][] = [
  [
    '年终好物季开始了，先看这份清单',
    '2026-12-18',
    'banner-1.webp',
    '12月18日到1月3日，全场满199元减30元，可以和会员价一起用。优惠券每天上午十点补货，先到先得。',
    '#怎么买最划算',
    '先到领券中心把券领好，再把想要的放进购物车一起结算。同一家店的商品会放在一个包裹里，运费只算一次。',
    '#什么时候到',
    '下午四点前付款的订单当天发出。江浙沪一般次日到，西北和海岛三到五天。',
  ],
  [
    '关于冬季配送时间的说明',
    '2026-12-12',
    'store-4.webp',
    '受降雪影响，东北和内蒙古部分地区的包裹会晚一到两天。您可以在订单里随时查看它走到了哪里。',
    '生鲜和绿植在零下十度以下的地区暂停发货，天气转暖后会自动恢复，已付款的订单可以随时取消并全额退款。',
  ],
  [
    '七天无理由退货，这样寄最快',
    '2026-12-05',
    'store-5.webp',
    '在订单里点“申请售后”，选好原因，拍两张照片，一般两小时内就会通过。',
    '寄回时请把吊牌和配件一起放进原来的盒子。仓库签收后当天退款，原路返回。',
  ],
  [
    '会员等级有什么不一样',
    '2026-11-28',
    'member-3.webp',
    '银卡起享会员价和双倍积分，金卡每月有运费券，钻石会员有专属客服。在会员中心可以申请升级，工作人员会尽快审核。',
  ],
  [
    '十二家街坊门店加入附近门店',
    '2026-11-20',
    'store-1.webp',
    '鲜花、面包、咖啡和修鞋铺，都可以在手机上下单，到店自取或者送到家门口。',
  ],
  [
    '当心冒充客服的电话',
    '2026-11-11',
    'store-8.webp',
    '我们不会在电话里要您的验证码和支付密码，也不会让您转账“解冻订单”。接到这样的电话，请直接挂断。',
  ],
  [
    '赣南脐橙开园，第一车已经出发',
    '2026-11-06',
    'goods-63.webp',
    '今年雨水少，果子小一圈，却更甜。果园上午采摘，下午装箱，全程不打蜡。',
  ],
  [
    '旧衣回收箱放到了这些门店',
    '2026-10-30',
    'store-9.webp',
    '洗净晾干的衣物都可以投进去。合适的会送到需要的人手里，其余的做成再生棉。',
  ],
  ['购物积分可以抵现金了', '2026-10-21', 'goods-25.webp', '结算时打开积分开关，一百积分抵一元。积分不会过期。'],
  [
    '新版订单页面说明',
    '2026-10-15',
    'goods-24.webp',
    '现在可以在一个页面里看到物流、售后和评价。找不到的订单，下拉一下就会刷新。',
  ],
  [
    '秋季上新：把针织穿在身上',
    '2026-09-28',
    'goods-11.webp',
    '十二款针织今天上架，从薄开衫到厚毛衣。每一款都标了厚度和适合的温度。',
  ],
  ['Orvane 商城搬新家了', '2026-09-10', 'store-10.webp', '客服中心搬到了文三路100号。电话没有变，欢迎来喝杯茶。'],
]

const articles = news.map(([title, day, img, ...parts], at): ArticleSummary & Article => ({
  id: at + 1,
  title,
  created_at: `${day} 10:00`,
  img: picture(img),
  content:
    `<p><img src="${picture(img)}"></p>` +
    parts.map(part => (part.startsWith('#') ? `<h2>${part.slice(1)}</h2>` : `<p>${part}</p>`)).join(''),
}))

answer(article.list, ({ page }) =>
  pageOf(
    articles.map(({ id, title, created_at, img }) => ({ id, title, created_at, img })),
    page,
  ),
)

answer(article.detail, (ask, { headers }) => {
  if ('type' in ask) return { article: aboutUs }
  const found = articles.find(({ id }) => id === Number(ask.id)) ?? refuse('文章不存在')
  const sharer = members.find(({ id }) => String(id) === headers['x-parent-id'])
  return {
    article: found,
    share_user: sharer ? { avatar_url: sharer.avatar, nickname: sharer.nickname, mobile: hidden(sharer.mobile) } : null,
  }
})
