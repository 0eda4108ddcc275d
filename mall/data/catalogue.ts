/**
 * Holds the goods data of the mall: the shapes of goods and categories, the picture files of the
 * pages, a two-level category tree and the 72 goods themselves. It is plain data without
 * functions, tied together by numbers and names. A goods row points to a second-level category by
 * id, and that id also tells the department. Videos link to goods by id, while coupons find their
 * department by its name. A change of an id or a department name therefore reaches code that the
 * compiler doesn't connect with it.
 */
export interface CatalogueGoods {
  /**
   * Identifies the goods wherever they are linked. The sample videos name them by this number: the
   * shirt-folding video points to goods 4, a shirt, and the breakfast video to goods 53, a frying
   * pan. After a renumbering those videos would show other goods without any error. Ids of
   * attribute groups are derived from it as id times 10 plus position, so goods 20 has groups 201
   * and 202. couponApplies takes goods as belonging to a store when their id is not in the mall's
   * stock, so goods of stores need ids that no mall goods have.
   */
  id: number
  /**
   * Text for display and not a key: goods are linked by id, so a name can change without breaking
   * a link. Some names are a few characters long and others run on with selling points after a
   * space, as for goods 3, so a layout has to cope with both. The names of goods 24, 26, 68 and 69
   * begin with the text of their brand, which has to be changed in both places. Award rows for
   * past sales carry this name too, as goods_name and as name.
   */
  name: string
  /**
   * One short line of advertising beside the name. It is required, so new goods need one. Figures
   * in it often repeat what is said elsewhere in the row: for goods 19 the 15.6 inches of the
   * laptop compartment stand here, and for goods 34 the lens is named only here. When the
   * properties of goods change, this line has to be read again together with name, attributes and
   * detail, as nothing derives one from the other.
   */
  subtitle: string
  /** Id of a second-level category. */
  category: number
  /**
   * In yuan, not in cents, and with decimals where needed: the data runs from 15.8 for goods 68 to
   * 4299 for goods 26. Calculations start from this number and are formatted by yuan() at the end,
   * as with the 8% for creators, where 159 gives 12.72. Coupons count in the same unit. Goods 1 at
   * 459 reach the 399 that the clothing coupon asks for and come to 409 after its 50 off, while
   * goods 4 at 159 alone do not reach it.
   */
  price: number
  /**
   * The higher price for comparison, in yuan like price. It is above price in each row, and a new
   * row should keep to that, since a lower or equal value would leave no saving to show. The gap
   * differs widely: goods 17 cost 559 against 1099, about half, while goods 68 cost 15.8 against
   * 19.9. The type doesn't tie the two numbers together, so a price that is raised has to be
   * compared with this one by hand.
   */
  marketPrice: number
  /**
   * A starting figure for the number sold, not a count of orders kept in this mall. The list of
   * goods for creators sends it as virtual_sales. The values lie between 742 for goods 34 and
   * 31245 for goods 63, so pages meet three to five digits. Buyers listed under a video are
   * counted from orders instead, and the two numbers are not expected to agree.
   */
  sales: number
  /**
   * Pieces available for the goods as a whole, from 96 for goods 34 up to 6000 for goods 68. Goods
   * linked to a video don't show this number directly: goodsOf adds up the stock of their skus. It
   * shares its name with the `stock` list of goods.ts, which holds goods and not a quantity, so
   * code that uses both has to keep them apart.
   */
  stock: number
  /**
   * The Chinese measure word for one sold piece, which depends on the kind of goods: 件 for a coat,
   * 双 for shoes, 台 for appliances. It names the unit of sale and not the single item. Towels,
   * goods 48, are sold as 套, so a quantity of 1 means four towels, and goods 47 are sold as 对, so
   * 1 means two pillows. Price and stock count in this same unit, and changing it means changing
   * them as well.
   */
  unit: string
  /**
   * Plain text without a list of brands behind it, so goods belong to the same brand only if the
   * text is identical to the character. A brand is not bound to a department: goods 5 and goods 18
   * share one, though the first are clothes of department 1 and the second a bag of department 2.
   * The department therefore can't be told from the brand, nor the other way round.
   */
  brand: string
  /**
   * File names without a folder; picture() is applied to them where they are shown. The first is
   * the cover in the list for creators and in the goods of a video, so the order matters. Both
   * places take pictures[0] with a non-null assertion, which means an empty list would compile and
   * then pass undefined on. Rows have two to four pictures. Pictures named by attribute values are
   * taken from the same row's list, so replacing a file means looking in both places.
   */
  pictures: string[]
  /** Two groups at most. Values that change the look have a picture of their own. */
  attributes: { name: string, values: { name: string, picture?: string }[] }[]
  /** Paragraphs of the detail page. */
  detail: string[]
  /**
   * Short labels for the goods. Three texts occur in the data, 热销, 新品 and 包邮, with two per row at
   * most. The type is an open string, so a misspelt label compiles and simply becomes a new one
   * that no comparison with the usual text will match. The list is required but may be empty, as
   * for goods 6, so code can go through it without a check for undefined.
   */
  tags: string[]
  /** Other words that people search for. */
  alias?: string
}

/**
 * A department with its second-level categories. The tree ends there, because the children have no
 * children of their own in this type. Goods refer to a child and not to a department, so the goods
 * of a department are found through the ids: those in categories 11 to 15 make up department 1.
 * Code that looks for the category of goods has to search the children, as a search among the
 * departments alone would not find it.
 */
export interface CatalogueCategory {
  /**
   * Number of the department, 1 to 8 in the data. It is the leading part of the ids of its
   * children, and offered() counts on that when it compares Math.floor(category / 10) with the
   * requested department. couponApplies compares this same id with the department of the goods. A
   * department can have children from 10 times its id up to that plus 9; an eleventh child would
   * fall into the next department.
   */
  id: number
  /**
   * More than a label: couponApplies looks for the first department whose name begins the name of
   * a coupon. '服饰满减券' is thereby limited to department 1 and '数码折扣券' to department 3, while
   * '全场满减券' begins with no department and applies to all. Renaming 服饰 here without the coupon
   * would turn the clothing coupon into one for the whole mall. For the same reason no department
   * name should begin with the name of another, since the search stops at the first match.
   */
  name: string
  /**
   * Optional here though required for children, so code that shows departments has to allow for
   * undefined. In the data each department has one, and it is the same file as the picture of its
   * first child: department 2 and category 21 both use cat-06.webp. If the first child gets
   * another picture or another place in the list, the department doesn't follow by itself.
   */
  picture?: string
  /**
   * The level that goods point to with their category. An id is ten times the department's plus a
   * position from 1, so the third child of department 5 is 53, and goods 47 with category 53
   * belong to department 5. A child with an id outside that pattern would still show in the tree,
   * but its goods would be listed under another department. Moving a child to another department
   * therefore needs a new id, and the goods that carry the old one need it as well.
   */
  children: { id: number, name: string, picture: string }[]
}

/**
 * Files for the pages themselves; pictures of goods and categories stand in their own rows. Names
 * are bare file names, as there. In the lists the position carries meaning: the first two cubes
 * have another shape than the rest, and the member pictures follow the levels, so a file can't be
 * put in anywhere. `nav` is keyed by the Chinese label of the entry. Its keys are known to the
 * compiler, so a mistyped label fails there instead of giving an empty picture. Each entry of
 * `bar` has a pair, one file for the plain state and one for the chosen state.
 */
export const pictures = {
  /** 1065 x 480 */
  banners: ['banner-1.webp', 'banner-2.webp', 'banner-3.webp', 'banner-4.webp', 'banner-5.webp'],
  /** 750 x 1000 */
  posters: ['poster-1.webp', 'poster-2.webp', 'poster-3.webp'],
  /** The first two are square (480 x 480), the others flat (480 x 230). */
  cubes: ['cube-1.webp', 'cube-2.webp', 'cube-3.webp', 'cube-4.webp', 'cube-5.webp', 'cube-6.webp'],
  nav: {
    分类: 'nav-01.webp',
    优惠券: 'nav-02.webp',
    秒杀: 'nav-03.webp',
    拼团: 'nav-04.webp',
    附近门店: 'nav-05.webp',
    直播: 'nav-06.webp',
    签到: 'nav-07.webp',
    课程: 'nav-08.webp',
    积分: 'nav-09.webp',
    会员: 'nav-10.webp',
    红包: 'nav-11.webp',
    新品: 'nav-12.webp',
    榜单: 'nav-13.webp',
    充值: 'nav-14.webp',
    话题: 'nav-15.webp',
    美食: 'nav-16.webp',
    服饰: 'nav-17.webp',
    数码: 'nav-18.webp',
    家居: 'nav-19.webp',
    全部: 'nav-20.webp',
    砍价: 'nav-25.webp',
    夺宝: 'nav-26.webp',
    接龙: 'nav-27.webp',
    预约: 'nav-28.webp',
  },
  bar: {
    home: { plain: 'bar-home.webp', chosen: 'bar-home-on.webp' },
    category: { plain: 'bar-category.webp', chosen: 'bar-category-on.webp' },
    cart: { plain: 'bar-cart.webp', chosen: 'bar-cart-on.webp' },
    user: { plain: 'bar-user.webp', chosen: 'bar-user-on.webp' },
  },
  avatars: ['avatar-1.webp', 'avatar-2.webp', 'avatar-3.webp', 'avatar-4.webp', 'avatar-5.webp', 'avatar-6.webp', 'avatar-7.webp', 'avatar-8.webp'],
  /** 480 x 320 */
  stores: [
    'store-1.webp', 'store-2.webp', 'store-3.webp', 'store-4.webp', 'store-5.webp', 'store-6.webp',
    'store-7.webp', 'store-8.webp', 'store-9.webp', 'store-10.webp', 'store-11.webp', 'store-12.webp',
  ],
  /** Lowest level first. */
  members: ['member-1.webp', 'member-2.webp', 'member-3.webp', 'member-4.webp'],
  logo: 'logo.webp',
  /** 702 x 200, with the perforation at 202 from the left. */
  coupon: 'coupon.webp',
}

/**
 * Eight departments with 40 second-level categories, and each of the 40 has at least one goods
 * row, so no category page starts empty. Picture files are numbered through the whole tree, from
 * cat-01 to cat-40, and not per department, so the number of a file says nothing about the id:
 * category 31 uses cat-12.webp. The order matters for coupons, because the first department whose
 * name fits is taken. A new category needs a goods row with its id, or its page would have nothing
 * to show.
 */
export const categories: CatalogueCategory[] = [
  {
    id: 1, name: '服饰', picture: 'cat-01.webp',
    children: [
      { id: 11, name: '外套', picture: 'cat-01.webp' },
      { id: 12, name: '衬衫T恤', picture: 'cat-02.webp' },
      { id: 13, name: '裙装', picture: 'cat-03.webp' },
      { id: 14, name: '裤装', picture: 'cat-04.webp' },
      { id: 15, name: '毛衣卫衣', picture: 'cat-05.webp' },
    ],
  },
  {
    id: 2, name: '鞋靴箱包', picture: 'cat-06.webp',
    children: [
      { id: 21, name: '运动鞋', picture: 'cat-06.webp' },
      { id: 22, name: '女鞋', picture: 'cat-07.webp' },
      { id: 23, name: '手提包', picture: 'cat-08.webp' },
      { id: 24, name: '双肩包', picture: 'cat-09.webp' },
      { id: 25, name: '行李箱', picture: 'cat-10.webp' },
      { id: 26, name: '配饰', picture: 'cat-11.webp' },
    ],
  },
  {
    id: 3, name: '数码', picture: 'cat-12.webp',
    children: [
      { id: 31, name: '手机', picture: 'cat-12.webp' },
      { id: 32, name: '电脑平板', picture: 'cat-13.webp' },
      { id: 33, name: '耳机音响', picture: 'cat-14.webp' },
      { id: 34, name: '腕表', picture: 'cat-15.webp' },
      { id: 35, name: '相机', picture: 'cat-16.webp' },
      { id: 36, name: '数码配件', picture: 'cat-17.webp' },
    ],
  },
  {
    id: 4, name: '家电', picture: 'cat-18.webp',
    children: [
      { id: 41, name: '厨房电器', picture: 'cat-18.webp' },
      { id: 42, name: '清洁电器', picture: 'cat-19.webp' },
      { id: 43, name: '个护电器', picture: 'cat-20.webp' },
      { id: 44, name: '风扇', picture: 'cat-21.webp' },
    ],
  },
  {
    id: 5, name: '家居', picture: 'cat-22.webp',
    children: [
      { id: 51, name: '沙发座椅', picture: 'cat-22.webp' },
      { id: 52, name: '灯具', picture: 'cat-23.webp' },
      { id: 53, name: '床品毛巾', picture: 'cat-24.webp' },
      { id: 54, name: '杯碗餐具', picture: 'cat-25.webp' },
      { id: 55, name: '锅具', picture: 'cat-26.webp' },
      { id: 56, name: '绿植香薰', picture: 'cat-27.webp' },
    ],
  },
  {
    id: 6, name: '美妆', picture: 'cat-28.webp',
    children: [
      { id: 61, name: '彩妆', picture: 'cat-28.webp' },
      { id: 62, name: '护肤', picture: 'cat-29.webp' },
      { id: 63, name: '香水', picture: 'cat-30.webp' },
      { id: 64, name: '洗护', picture: 'cat-31.webp' },
    ],
  },
  {
    id: 7, name: '食品', picture: 'cat-32.webp',
    children: [
      { id: 71, name: '水果', picture: 'cat-32.webp' },
      { id: 72, name: '茶与咖啡', picture: 'cat-33.webp' },
      { id: 73, name: '零食坚果', picture: 'cat-34.webp' },
      { id: 74, name: '乳品', picture: 'cat-35.webp' },
      { id: 75, name: '酒水', picture: 'cat-36.webp' },
    ],
  },
  {
    id: 8, name: '乐享生活', picture: 'cat-37.webp',
    children: [
      { id: 81, name: '玩具', picture: 'cat-37.webp' },
      { id: 82, name: '图书', picture: 'cat-38.webp' },
      { id: 83, name: '宠物', picture: 'cat-39.webp' },
      { id: 84, name: '户外出行', picture: 'cat-40.webp' },
    ],
  },
]

/**
 * Ids run from 1 to 72 in the order of the rows, but code should look goods up by id, since a
 * position is one lower. Rows mostly follow the categories, with exceptions such as goods 23 of
 * category 84 between bags and phones, so a category can't be cut out as a range. Goods with two
 * attributes have a choice for each pair: 4 colours and 5 sizes make 20 for goods 1. Nine rows,
 * goods 38 among them, have no attributes, and goodsOf reports use_attr 0 for such goods.
 */
export const catalogue: CatalogueGoods[] = [
  {
    id: 1, name: '轻薄羽绒服立领短款外套', subtitle: '90%白鸭绒，约一杯咖啡的重量',
    category: 11, price: 459, marketPrice: 899, sales: 8632, stock: 1260, unit: '件', brand: '云杉里', tags: ['热销', '包邮'], alias: '冬装 冬季',
    pictures: ['goods-01.webp', 'goods-01-2.webp', 'goods-01-3.webp', 'goods-01-4.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '雾霾蓝', picture: 'goods-01.webp' }, { name: '枫叶红', picture: 'goods-01-2.webp' }, { name: '奶油白', picture: 'goods-01-3.webp' }, { name: '松针绿', picture: 'goods-01-4.webp' }] },
      { name: '尺码', values: [{ name: 'S' }, { name: 'M' }, { name: 'L' }, { name: 'XL' }, { name: 'XXL' }] },
    ],
    detail: [
      '精选90%白鸭绒填充，蓬松度700，轻轻一裹就暖和。',
      '高密防绒面料经过防泼水处理，小雨小雪抖一抖就掉。',
      '附同色收纳袋，叠好只有水杯大小，出差旅行放进包里刚好。',
    ],
  },
  {
    id: 2, name: '羊毛双面呢系带大衣', subtitle: '手工缝制，垂顺有型',
    category: 11, price: 899, marketPrice: 1680, sales: 1936, stock: 320, unit: '件', brand: '素年织造', tags: ['新品', '包邮'], alias: '冬装 冬季',
    pictures: ['goods-02.webp', 'goods-02-2.webp', 'goods-02-3.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '驼色', picture: 'goods-02.webp' }, { name: '燕麦', picture: 'goods-02-2.webp' }, { name: '墨绿', picture: 'goods-02-3.webp' }] },
      { name: '尺码', values: [{ name: 'S' }, { name: 'M' }, { name: 'L' }, { name: 'XL' }] },
    ],
    detail: [
      '双面呢由含绒羊毛织成，贴着毛衣穿也不觉得厚重。',
      '同色腰带可系可放，系上显腰身，放开更随意。',
      '建议干洗，换季时用宽肩衣架挂放。',
    ],
  },
  {
    id: 3, name: '复古水洗牛仔夹克 宽松休闲百搭短款外套', subtitle: '春秋百搭，越穿越有味道',
    category: 11, price: 269, marketPrice: 499, sales: 3518, stock: 780, unit: '件', brand: '北岸工装', tags: ['热销'],
    pictures: ['goods-03.webp', 'goods-03-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '水洗蓝', picture: 'goods-03.webp' }, { name: '炭灰', picture: 'goods-03-2.webp' }] },
      { name: '尺码', values: [{ name: 'S' }, { name: 'M' }, { name: 'L' }, { name: 'XL' }, { name: 'XXL' }] },
    ],
    detail: [
      '12安士纯棉丹宁，经过柔软水洗，上身不硬。',
      '铜质纽扣与橘色缝线，保留老式工装的样子。',
      '首次洗涤请翻面单独冷水清洗。',
    ],
  },
  {
    id: 4, name: '牛津纺宽松长袖衬衫 免烫通勤蓝白条纹', subtitle: '免烫面料，通勤周末都能穿',
    category: 12, price: 159, marketPrice: 299, sales: 6240, stock: 1500, unit: '件', brand: '素年织造', tags: ['包邮'],
    pictures: ['goods-04.webp', 'goods-04-2.webp', 'goods-04-3.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '浅蓝条纹', picture: 'goods-04.webp' }, { name: '纯白', picture: 'goods-04-2.webp' }, { name: '樱花粉', picture: 'goods-04-3.webp' }] },
      { name: '尺码', values: [{ name: 'S' }, { name: 'M' }, { name: 'L' }, { name: 'XL' }, { name: 'XXL' }] },
    ],
    detail: [
      '精梳棉牛津纺，透气挺括，洗后抖平晾干即可。',
      '略宽的肩线与弧形下摆，放出来穿也利落。',
    ],
  },
  {
    id: 5, name: '重磅纯棉印花T恤', subtitle: '260克厚实不透，领口不松垮',
    category: 12, price: 79, marketPrice: 129, sales: 15820, stock: 3600, unit: '件', brand: '慢日', tags: ['热销', '包邮'],
    pictures: ['goods-05.webp', 'goods-05-2.webp', 'goods-05-3.webp', 'goods-05-4.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '砖红', picture: 'goods-05.webp' }, { name: '鼠尾草绿', picture: 'goods-05-2.webp' }, { name: '藏青', picture: 'goods-05-3.webp' }, { name: '奶白', picture: 'goods-05-4.webp' }] },
      { name: '尺码', values: [{ name: 'S' }, { name: 'M' }, { name: 'L' }, { name: 'XL' }, { name: 'XXL' }] },
    ],
    detail: [
      '260克精梳长绒棉，一件的厚度顶两件，白色也不透。',
      '罗纹领口加了弹力纱，反复穿脱仍贴合。',
      '环保水浆印花，手感柔软，不易开裂。',
    ],
  },
  {
    id: 6, name: '珠地棉短袖POLO衫 透气不易皱商务休闲', subtitle: '撞色滚边，清爽不闷',
    category: 12, price: 139, marketPrice: 239, sales: 2874, stock: 960, unit: '件', brand: '北岸工装', tags: [],
    pictures: ['goods-06.webp', 'goods-06-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '湖水绿', picture: 'goods-06.webp' }, { name: '海军蓝', picture: 'goods-06-2.webp' }] },
      { name: '尺码', values: [{ name: 'S' }, { name: 'M' }, { name: 'L' }, { name: 'XL' }, { name: 'XXL' }] },
    ],
    detail: [
      '珠地网眼织法，出汗后也不贴身。',
      '领子内加衬，机洗后依然挺立。',
    ],
  },
  {
    id: 7, name: '法式碎花收腰连衣裙', subtitle: '小雏菊印花，走起来有风',
    category: 13, price: 239, marketPrice: 459, sales: 7421, stock: 640, unit: '件', brand: '木棉与她', tags: ['热销', '新品'],
    pictures: ['goods-07.webp', 'goods-07-2.webp', 'goods-07-3.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '雾蓝雏菊', picture: 'goods-07.webp' }, { name: '豆沙雏菊', picture: 'goods-07-2.webp' }, { name: '墨绿雏菊', picture: 'goods-07-3.webp' }] },
      { name: '尺码', values: [{ name: 'S' }, { name: 'M' }, { name: 'L' }, { name: 'XL' }] },
    ],
    detail: [
      '雪纺面料带内衬，飘逸不走光。',
      '腰间系带可调松紧，小个子也能穿出比例。',
      '轻柔手洗，阴凉处晾干。',
    ],
  },
  {
    id: 8, name: '高腰百褶半身裙 垂感不贴身四季可穿中长款', subtitle: '永久压褶，机洗不变形',
    category: 13, price: 169, marketPrice: 329, sales: 3092, stock: 720, unit: '件', brand: '木棉与她', tags: ['包邮'],
    pictures: ['goods-08.webp', 'goods-08-2.webp', 'goods-08-3.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '酒红', picture: 'goods-08.webp' }, { name: '焦糖', picture: 'goods-08-2.webp' }, { name: '雾灰', picture: 'goods-08-3.webp' }] },
      { name: '尺码', values: [{ name: 'S' }, { name: 'M' }, { name: 'L' }, { name: 'XL' }] },
    ],
    detail: [
      '高温定型压褶，洗完挂起来就恢复整齐。',
      '后腰加了隐形松紧，坐着吃饭也自在。',
    ],
  },
  {
    id: 9, name: '直筒微弹牛仔裤 高腰显瘦水洗不褪色长裤', subtitle: '不挑腿型，坐下不勒腰',
    category: 14, price: 199, marketPrice: 359, sales: 9265, stock: 1840, unit: '条', brand: '北岸工装', tags: ['热销', '包邮'],
    pictures: ['goods-09.webp', 'goods-09-2.webp', 'goods-09-3.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '经典蓝', picture: 'goods-09.webp' }, { name: '原色深蓝', picture: 'goods-09-2.webp' }, { name: '炭黑', picture: 'goods-09-3.webp' }] },
      { name: '尺码', values: [{ name: '26' }, { name: '27' }, { name: '28' }, { name: '29' }, { name: '30' }, { name: '31' }, { name: '32' }] },
    ],
    detail: [
      '棉与少量弹力纱混纺，蹲下起身都不紧绷。',
      '直筒裤型修饰腿部线条，配运动鞋或皮鞋都合适。',
    ],
  },
  {
    id: 10, name: '侧条纹束脚休闲裤', subtitle: '毛圈棉内里，在家出门一条搞定',
    category: 14, price: 129, marketPrice: 219, sales: 4380, stock: 1100, unit: '条', brand: '慢日', tags: [],
    pictures: ['goods-10.webp', 'goods-10-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '烟灰', picture: 'goods-10.webp' }, { name: '军绿', picture: 'goods-10-2.webp' }] },
      { name: '尺码', values: [{ name: 'S' }, { name: 'M' }, { name: 'L' }, { name: 'XL' }, { name: 'XXL' }] },
    ],
    detail: [
      '毛圈棉吸汗透气，四季可穿。',
      '腰部抽绳，裤脚罗纹，两侧口袋带拉链。',
    ],
  },
  {
    id: 11, name: '麻花羊毛圆领毛衣 加厚保暖不扎皮肤打底衫', subtitle: '软糯不扎，冬日第一件',
    category: 15, price: 299, marketPrice: 559, sales: 5117, stock: 860, unit: '件', brand: '素年织造', tags: ['热销', '包邮'], alias: '冬装 冬季',
    pictures: ['goods-11.webp', 'goods-11-2.webp', 'goods-11-3.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '燕麦白', picture: 'goods-11.webp' }, { name: '焦糖棕', picture: 'goods-11-2.webp' }, { name: '雾蓝', picture: 'goods-11-3.webp' }] },
      { name: '尺码', values: [{ name: 'S' }, { name: 'M' }, { name: 'L' }, { name: 'XL' }] },
    ],
    detail: [
      '羊毛与羊驼绒混纺，贴身穿也不扎。',
      '正面三道立体麻花，织得紧实，不易起球。',
      '平铺晾晒，避免拉长。',
    ],
  },
  {
    id: 12, name: '加绒连帽卫衣', subtitle: '双层帽子，里外都柔软',
    category: 15, price: 179, marketPrice: 299, sales: 6803, stock: 1320, unit: '件', brand: '慢日', tags: ['新品'], alias: '冬装 冬季',
    pictures: ['goods-12.webp', 'goods-12-2.webp', 'goods-12-3.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '苔绿', picture: 'goods-12.webp' }, { name: '奶茶', picture: 'goods-12-2.webp' }, { name: '炭灰', picture: 'goods-12-3.webp' }] },
      { name: '尺码', values: [{ name: 'S' }, { name: 'M' }, { name: 'L' }, { name: 'XL' }, { name: 'XXL' }] },
    ],
    detail: [
      '内里细密抓绒，保暖又不臃肿。',
      '前置大口袋能放下手机和钥匙，还能暖手。',
    ],
  },
  {
    id: 13, name: '云感缓震跑步鞋', subtitle: '脚下像踩着一小朵云',
    category: 21, price: 329, marketPrice: 599, sales: 11250, stock: 1460, unit: '双', brand: '疾风野', tags: ['热销', '包邮'],
    pictures: ['goods-13.webp', 'goods-13-2.webp', 'goods-13-3.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '珊瑚橙', picture: 'goods-13.webp' }, { name: '薄荷绿', picture: 'goods-13-2.webp' }, { name: '夜幕蓝', picture: 'goods-13-3.webp' }] },
      { name: '尺码', values: [{ name: '36' }, { name: '37' }, { name: '38' }, { name: '39' }, { name: '40' }, { name: '41' }, { name: '42' }] },
    ],
    detail: [
      '发泡中底回弹柔和，五公里慢跑刚刚好。',
      '一体织网面透气包脚，单只仅重230克。',
      '鞋底加了耐磨橡胶，雨天路面也抓得住。',
    ],
  },
  {
    id: 14, name: '经典小白鞋休闲板鞋 软底耐磨百搭情侣款', subtitle: '头层牛皮，擦一擦又是新的',
    category: 21, price: 219, marketPrice: 399, sales: 13408, stock: 2100, unit: '双', brand: '疾风野', tags: ['包邮'],
    pictures: ['goods-14.webp', 'goods-14-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '白绿', picture: 'goods-14.webp' }, { name: '白红', picture: 'goods-14-2.webp' }] },
      { name: '尺码', values: [{ name: '36' }, { name: '37' }, { name: '38' }, { name: '39' }, { name: '40' }, { name: '41' }, { name: '42' }] },
    ],
    detail: [
      '头层牛皮鞋面，脏了用湿布一擦即可。',
      '鞋垫可拆洗，久走不累脚。',
    ],
  },
  {
    id: 15, name: '尖头细跟单鞋', subtitle: '7厘米跟高，站一天也稳当',
    category: 22, price: 289, marketPrice: 529, sales: 2216, stock: 430, unit: '双', brand: '朵拉米', tags: ['新品'],
    pictures: ['goods-15.webp', 'goods-15-2.webp', 'goods-15-3.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '正红', picture: 'goods-15.webp' }, { name: '裸杏', picture: 'goods-15-2.webp' }, { name: '黑色', picture: 'goods-15-3.webp' }] },
      { name: '尺码', values: [{ name: '35' }, { name: '36' }, { name: '37' }, { name: '38' }, { name: '39' }, { name: '40' }] },
    ],
    detail: [
      '羊皮内里柔软贴脚，后跟加了防磨垫。',
      '重心经过反复调校，细跟也走得稳。',
    ],
  },
  {
    id: 16, name: '切尔西真皮短靴', subtitle: '一脚蹬，修饰脚踝',
    category: 22, price: 369, marketPrice: 699, sales: 3179, stock: 520, unit: '双', brand: '朵拉米', tags: [],
    pictures: ['goods-16.webp', 'goods-16-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '焦糖棕', picture: 'goods-16.webp' }, { name: '黑色', picture: 'goods-16-2.webp' }] },
      { name: '尺码', values: [{ name: '35' }, { name: '36' }, { name: '37' }, { name: '38' }, { name: '39' }, { name: '40' }] },
    ],
    detail: [
      '两侧弹力带方便穿脱，筒口不卡小腿。',
      '牛筋底防滑耐磨，内里短绒保暖。',
    ],
  },
  {
    id: 17, name: '复古锁扣真皮手提包', subtitle: '放得下平板和一整天的心情',
    category: 23, price: 559, marketPrice: 1099, sales: 1840, stock: 260, unit: '个', brand: '朵拉米', tags: ['热销', '包邮'],
    pictures: ['goods-17.webp', 'goods-17-2.webp', 'goods-17-3.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '焦糖', picture: 'goods-17.webp' }, { name: '酒红', picture: 'goods-17-2.webp' }, { name: '墨绿', picture: 'goods-17-3.webp' }] },
    ],
    detail: [
      '植鞣牛皮，用久了会泛出自然光泽。',
      '内有三层隔袋与拉链暗袋，附可拆长肩带。',
    ],
  },
  {
    id: 18, name: '加厚帆布托特包 大容量可放15.6英寸笔记本', subtitle: '一周的菜和三本书都装得下',
    category: 23, price: 69, marketPrice: 119, sales: 8976, stock: 2400, unit: '个', brand: '慢日', tags: ['包邮'],
    pictures: ['goods-18.webp', 'goods-18-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '本白', picture: 'goods-18.webp' }, { name: '芥末黄', picture: 'goods-18-2.webp' }] },
    ],
    detail: [
      '16安士加厚帆布，底部加固，能承重15公斤。',
      '可机洗，洗后自然晾干。',
    ],
  },
  {
    id: 19, name: '都市通勤双肩包', subtitle: '15.6英寸电脑仓，背负轻松',
    category: 24, price: 239, marketPrice: 429, sales: 5634, stock: 940, unit: '个', brand: '远行客', tags: ['热销'],
    pictures: ['goods-19.webp', 'goods-19-2.webp', 'goods-19-3.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '雾蓝', picture: 'goods-19.webp' }, { name: '石墨', picture: 'goods-19-2.webp' }, { name: '杏色', picture: 'goods-19-3.webp' }] },
    ],
    detail: [
      '独立电脑仓带加厚海绵，磕碰不怕。',
      '背板透气网布，肩带加宽，久背不勒肩。',
      '防泼水面料，背面有藏钱包的暗袋。',
    ],
  },
  {
    id: 20, name: '静音万向轮登机箱 20英寸轻便耐摔密码锁', subtitle: '20寸可直接带上飞机',
    category: 25, price: 299, marketPrice: 599, sales: 7320, stock: 680, unit: '个', brand: '远行客', tags: ['热销', '包邮'],
    pictures: ['goods-20.webp', 'goods-20-2.webp', 'goods-20-3.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '奶油白', picture: 'goods-20.webp' }, { name: '雾粉', picture: 'goods-20-2.webp' }, { name: '松石绿', picture: 'goods-20-3.webp' }] },
      { name: '尺寸', values: [{ name: '20寸' }, { name: '24寸' }, { name: '28寸' }] },
    ],
    detail: [
      '箱体轻而有韧性，受压后能自行回弹。',
      '八轮静音，清晨赶飞机也不吵邻居。',
      '海关密码锁，内里干湿分区。',
    ],
  },
  {
    id: 21, name: '刺绣弯檐棒球帽', subtitle: '帽围可调，显脸小',
    category: 26, price: 49, marketPrice: 89, sales: 4417, stock: 1800, unit: '顶', brand: '慢日', tags: [],
    pictures: ['goods-21.webp', 'goods-21-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '砖红', picture: 'goods-21.webp' }, { name: '藏青', picture: 'goods-21-2.webp' }] },
    ],
    detail: [
      '水洗棉软顶，不压发型。',
      '后扣可调，适合54至60厘米头围。',
    ],
  },
  {
    id: 22, name: '复古圆框太阳镜', subtitle: '偏光镜片，开车也清楚',
    category: 26, price: 129, marketPrice: 259, sales: 2598, stock: 560, unit: '副', brand: '远行客', tags: ['新品'],
    pictures: ['goods-22.webp', 'goods-22-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '玳瑁', picture: 'goods-22.webp' }, { name: '黑色', picture: 'goods-22-2.webp' }] },
    ],
    detail: [
      '偏光镜片滤去路面与水面的眩光。',
      '板材镜框仅重26克，鼻托不留印。',
    ],
  },
  {
    id: 23, name: '晴雨两用自动伞 黑胶防晒加固十骨抗风折叠伞', subtitle: '一键开合，黑胶防晒',
    category: 84, price: 59, marketPrice: 109, sales: 9812, stock: 2700, unit: '把', brand: '远行客', tags: ['热销'],
    pictures: ['goods-23.webp', 'goods-23-2.webp', 'goods-23-3.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '晴空蓝', picture: 'goods-23.webp' }, { name: '暖杏', picture: 'goods-23-2.webp' }, { name: '莓红', picture: 'goods-23-3.webp' }] },
    ],
    detail: [
      '伞面涂层阻隔阳光，雨天甩一甩就干。',
      '十骨加固，大风天也不易翻面。',
    ],
  },
  {
    id: 24, name: '澳粒 M5 智能手机', subtitle: '5000毫安长续航，夜景也清晰',
    category: 31, price: 2399, marketPrice: 2799, sales: 3266, stock: 480, unit: '台', brand: '澳粒', tags: ['新品', '包邮'],
    pictures: ['goods-24.webp', 'goods-24-2.webp', 'goods-24-3.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '松石绿', picture: 'goods-24.webp' }, { name: '暮光紫', picture: 'goods-24-2.webp' }, { name: '晨雾灰', picture: 'goods-24-3.webp' }] },
      { name: '版本', values: [{ name: '8GB+128GB' }, { name: '8GB+256GB' }, { name: '12GB+512GB' }] },
    ],
    detail: [
      '6.6英寸护眼屏，120赫兹顺滑刷新。',
      '三摄组合，夜里的灯火也拍得干净。',
      '67瓦快充，洗漱的功夫充到一半。',
    ],
  },
  {
    id: 25, name: '20000毫安大容量充电宝', subtitle: '自带线，可充手机四次',
    category: 36, price: 119, marketPrice: 199, sales: 12760, stock: 3300, unit: '个', brand: '澳粒', tags: ['热销'],
    pictures: ['goods-25.webp', 'goods-25-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '抹茶绿', picture: 'goods-25.webp' }, { name: '深空灰', picture: 'goods-25-2.webp' }] },
    ],
    detail: [
      '22.5瓦快充，出门不用再找插座。',
      '数字屏显示余量，符合民航随身携带规定。',
    ],
  },
  {
    id: 26, name: '澳粒 Air 14 轻薄笔记本 16G+512G 全金属高清屏', subtitle: '1.2公斤，电池用一整天',
    category: 32, price: 4299, marketPrice: 4999, sales: 1124, stock: 210, unit: '台', brand: '澳粒', tags: ['包邮'],
    pictures: ['goods-26.webp', 'goods-26-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '月光银', picture: 'goods-26.webp' }, { name: '玫瑰金', picture: 'goods-26-2.webp' }] },
      { name: '版本', values: [{ name: '16GB+512GB' }, { name: '16GB+1TB' }] },
    ],
    detail: [
      '14英寸高分屏，文字锐利，色彩自然。',
      '全金属机身，厚度不到1.6厘米。',
      '静音风扇，图书馆里也放心用。',
    ],
  },
  {
    id: 27, name: '11英寸手写平板电脑', subtitle: '附触控笔，记笔记像写在纸上',
    category: 32, price: 1899, marketPrice: 2299, sales: 2043, stock: 370, unit: '台', brand: '澳粒', tags: [],
    pictures: ['goods-27.webp', 'goods-27-2.webp'],
    attributes: [
      { name: '版本', values: [{ name: '128GB' }, { name: '256GB' }] },
    ],
    detail: [
      '类纸屏幕减少反光，看书久了眼睛不累。',
      '触控笔有4096级压感，写字画画都跟手。',
    ],
  },
  {
    id: 28, name: '87键热插拔机械键盘', subtitle: '敲起来像雨点落在木窗上',
    category: 36, price: 259, marketPrice: 399, sales: 3871, stock: 620, unit: '把', brand: '澳粒', tags: ['新品'],
    pictures: ['goods-28.webp', 'goods-28-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '奶油橘', picture: 'goods-28.webp' }, { name: '雾蓝', picture: 'goods-28-2.webp' }] },
      { name: '轴体', values: [{ name: '茶轴' }, { name: '红轴' }, { name: '青轴' }] },
    ],
    detail: [
      '三种连接方式，电脑平板随手切换。',
      '键帽用耐磨材质，久用不打油。',
    ],
  },
  {
    id: 29, name: '降噪头戴式蓝牙耳机 40小时续航佩戴不压耳', subtitle: '一戴上，世界就安静了',
    category: 33, price: 499, marketPrice: 799, sales: 6905, stock: 730, unit: '副', brand: '圆舞', tags: ['热销', '包邮'],
    pictures: ['goods-29.webp', 'goods-29-2.webp', 'goods-29-3.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '墨蓝', picture: 'goods-29.webp' }, { name: '奶白', picture: 'goods-29-2.webp' }, { name: '豆沙', picture: 'goods-29-3.webp' }] },
    ],
    detail: [
      '主动降噪，地铁里也听得清鼓点。',
      '蛋白皮耳罩柔软透气，眼镜党不夹头。',
      '续航40小时，充十分钟听三小时。',
    ],
  },
  {
    id: 30, name: '真无线蓝牙耳机 入耳式通话降噪运动防汗', subtitle: '半入耳，久戴不胀',
    category: 33, price: 199, marketPrice: 329, sales: 18240, stock: 2600, unit: '副', brand: '圆舞', tags: ['热销'],
    pictures: ['goods-30.webp', 'goods-30-2.webp', 'goods-30-3.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '薄荷', picture: 'goods-30.webp' }, { name: '云白', picture: 'goods-30-2.webp' }, { name: '樱粉', picture: 'goods-30-3.webp' }] },
    ],
    detail: [
      '单只仅4克，跑步甩头都不掉。',
      '开盖即连，通话有双麦降噪。',
    ],
  },
  {
    id: 31, name: '便携蓝牙音箱', subtitle: '小小一只，声音饱满',
    category: 33, price: 149, marketPrice: 259, sales: 4522, stock: 1150, unit: '台', brand: '圆舞', tags: [],
    pictures: ['goods-31.webp', 'goods-31-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '砖红', picture: 'goods-31.webp' }, { name: '湖蓝', picture: 'goods-31-2.webp' }] },
    ],
    detail: [
      '360度出声，放在桌子中间人人听得到。',
      '防水溅，露营时下点小雨也不怕。',
    ],
  },
  {
    id: 32, name: '全天候智能手表', subtitle: '心率睡眠一手掌握',
    category: 34, price: 599, marketPrice: 899, sales: 5390, stock: 880, unit: '块', brand: '澳粒', tags: ['新品', '包邮'],
    pictures: ['goods-32.webp', 'goods-32-2.webp', 'goods-32-3.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '暖橙', picture: 'goods-32.webp' }, { name: '石墨', picture: 'goods-32-2.webp' }, { name: '浅紫', picture: 'goods-32-3.webp' }] },
    ],
    detail: [
      '全天记录心率、血氧与睡眠。',
      '一次充电用12天，游泳也能戴。',
    ],
  },
  {
    id: 33, name: '简约石英皮带腕表', subtitle: '三针一历，看时间就够了',
    category: 34, price: 399, marketPrice: 799, sales: 1683, stock: 340, unit: '块', brand: '欧林', tags: [],
    pictures: ['goods-33.webp', 'goods-33-2.webp', 'goods-33-3.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '棕色表带', picture: 'goods-33.webp' }, { name: '雾蓝表带', picture: 'goods-33-2.webp' }, { name: '黑色表带', picture: 'goods-33-3.webp' }] },
    ],
    detail: [
      '蓝宝石涂层镜面，日常不易留痕。',
      '头层牛皮表带，可自行快拆更换。',
    ],
  },
  {
    id: 34, name: '复古微单相机套机', subtitle: '2400万像素，含35毫米镜头',
    category: 35, price: 3699, marketPrice: 4399, sales: 742, stock: 96, unit: '台', brand: '远景', tags: ['包邮'],
    pictures: ['goods-34.webp', 'goods-34-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '棕色', picture: 'goods-34.webp' }, { name: '黑色', picture: 'goods-34-2.webp' }] },
    ],
    detail: [
      '机械拨盘手感清脆，第一次用也好上手。',
      '翻转屏方便自拍和低角度取景。',
      '手机无线传图，拍完就能分享。',
    ],
  },
  {
    id: 35, name: '柴火饭智能电饭煲 4升双内胆可预约家用3到6人', subtitle: '4升厚釜，粒粒有嚼劲',
    category: 41, price: 299, marketPrice: 499, sales: 8456, stock: 970, unit: '台', brand: '小满家', tags: ['热销', '包邮'],
    pictures: ['goods-35.webp', 'goods-35-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '奶油白', picture: 'goods-35.webp' }, { name: '雾蓝', picture: 'goods-35-2.webp' }] },
      { name: '容量', values: [{ name: '3升' }, { name: '4升' }, { name: '5升' }] },
    ],
    detail: [
      '立体加热，上下米饭一样软硬。',
      '可预约24小时，早晨起来就有热粥。',
      '内盖可拆，洗起来不费劲。',
    ],
  },
  {
    id: 36, name: '手冲细嘴电热水壶', subtitle: '五分钟一壶，保温不反复烧',
    category: 41, price: 169, marketPrice: 289, sales: 3740, stock: 830, unit: '台', brand: '小满家', tags: [],
    pictures: ['goods-36.webp', 'goods-36-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '灰豆绿', picture: 'goods-36.webp' }, { name: '奶杏', picture: 'goods-36-2.webp' }] },
    ],
    detail: [
      '316不锈钢内胆，喝水更放心。',
      '细嘴出水稳定，冲咖啡泡茶都顺手。',
    ],
  },
  {
    id: 37, name: '5升可视空气炸锅 免翻面少油家用大容量', subtitle: '少油也香脆，看得见火候',
    category: 41, price: 259, marketPrice: 459, sales: 10483, stock: 1240, unit: '台', brand: '小满家', tags: ['热销'],
    pictures: ['goods-37.webp', 'goods-37-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '墨绿', picture: 'goods-37.webp' }, { name: '暖白', picture: 'goods-37-2.webp' }] },
    ],
    detail: [
      '透明视窗加内灯，不用反复抽开看。',
      '炸篮不沾涂层，冲一冲就干净。',
    ],
  },
  {
    id: 38, name: '无线手持吸尘器', subtitle: '1.4公斤，一只手吸完全屋',
    category: 42, price: 699, marketPrice: 1199, sales: 4128, stock: 460, unit: '台', brand: '净巢', tags: ['新品', '包邮'],
    pictures: ['goods-38.webp', 'goods-38-2.webp'],
    attributes: [],
    detail: [
      '五重过滤，吸进去的灰不再飘出来。',
      '续航60分钟，附床褥刷和缝隙吸头。',
    ],
  },
  {
    id: 39, name: '扫拖一体机器人 激光导航自动回充超薄机身', subtitle: '回家就是干净的地板',
    category: 42, price: 1499, marketPrice: 2299, sales: 2967, stock: 310, unit: '台', brand: '净巢', tags: ['热销', '包邮'],
    pictures: ['goods-39.webp', 'goods-39-2.webp'],
    attributes: [],
    detail: [
      '激光识路，桌腿椅脚都绕得开。',
      '扫完自动回充，手机上可划禁区。',
      '拖布遇地毯自动抬起。',
    ],
  },
  {
    id: 40, name: '声波电动牙刷 软毛护龈五档续航60天情侣款', subtitle: '软毛护龈，一次充电用90天',
    category: 43, price: 129, marketPrice: 239, sales: 14072, stock: 2900, unit: '支', brand: '净巢', tags: ['热销'],
    pictures: ['goods-40.webp', 'goods-40-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '薄荷绿', picture: 'goods-40.webp' }, { name: '雾蓝', picture: 'goods-40-2.webp' }] },
    ],
    detail: [
      '三档力度，牙龈敏感也能用。',
      '两分钟定时，每30秒提醒换区。',
    ],
  },
  {
    id: 41, name: '负离子护发吹风机', subtitle: '大风量，三分钟吹干长发',
    category: 43, price: 219, marketPrice: 399, sales: 5218, stock: 760, unit: '台', brand: '净巢', tags: [],
    pictures: ['goods-41.webp', 'goods-41-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '莓粉', picture: 'goods-41.webp' }, { name: '墨蓝', picture: 'goods-41-2.webp' }] },
    ],
    detail: [
      '恒温57度，不伤发丝。',
      '折叠手柄，附磁吸风嘴。',
    ],
  },
  {
    id: 42, name: '静音循环电风扇', subtitle: '风柔得像傍晚的院子',
    category: 44, price: 189, marketPrice: 329, sales: 3605, stock: 890, unit: '台', brand: '小满家', tags: ['包邮'],
    pictures: ['goods-42.webp', 'goods-42-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '天空蓝', picture: 'goods-42.webp' }, { name: '奶绿', picture: 'goods-42-2.webp' }] },
    ],
    detail: [
      '七片扇叶，夜里开着也听不见。',
      '左右摇头，三档风速，可定时。',
    ],
  },
  {
    id: 43, name: '云朵布艺双人沙发 小户型可拆洗高回弹坐垫', subtitle: '窝进去就不想起来',
    category: 51, price: 1899, marketPrice: 3299, sales: 864, stock: 120, unit: '张', brand: '木与棉', tags: ['热销'],
    pictures: ['goods-43.webp', 'goods-43-2.webp', 'goods-43-3.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '雾蓝', picture: 'goods-43.webp' }, { name: '燕麦', picture: 'goods-43-2.webp' }, { name: '苔绿', picture: 'goods-43-3.webp' }] },
    ],
    detail: [
      '高回弹海绵加羽绒层，坐感柔软有支撑。',
      '布套可拆洗，附两只靠枕。',
      '送货上门，师傅现场安装。',
    ],
  },
  {
    id: 44, name: '半圆靠背单人椅', subtitle: '书桌餐桌都合适',
    category: 51, price: 329, marketPrice: 599, sales: 1472, stock: 280, unit: '把', brand: '木与棉', tags: ['包邮'],
    pictures: ['goods-44.webp', 'goods-44-2.webp', 'goods-44-3.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '姜黄', picture: 'goods-44.webp' }, { name: '砖红', picture: 'goods-44-2.webp' }, { name: '墨绿', picture: 'goods-44-3.webp' }] },
    ],
    detail: [
      '实木椅腿，承重150公斤。',
      '细绒面料耐磨，擦拭即可。',
    ],
  },
  {
    id: 45, name: '百褶布罩床头台灯', subtitle: '把夜晚调成暖黄色',
    category: 52, price: 159, marketPrice: 289, sales: 2935, stock: 540, unit: '盏', brand: '木与棉', tags: ['新品'],
    pictures: ['goods-45.webp', 'goods-45-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '鼠尾草绿', picture: 'goods-45.webp' }, { name: '蜜桃', picture: 'goods-45-2.webp' }] },
    ],
    detail: [
      '拉绳开关，躺着也够得到。',
      '附可调光灯泡，三档亮度。',
    ],
  },
  {
    id: 46, name: '北欧三头餐厅吊灯', subtitle: '饭菜在灯下更好看',
    category: 52, price: 359, marketPrice: 659, sales: 927, stock: 190, unit: '盏', brand: '木与棉', tags: [],
    pictures: ['goods-46.webp', 'goods-46-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '湖蓝', picture: 'goods-46.webp' }, { name: '暖橘', picture: 'goods-46-2.webp' }] },
    ],
    detail: [
      '铝制灯罩，线长可调，适合1.2至1.6米餐桌。',
      '含安装配件与三只灯泡。',
    ],
  },
  {
    id: 47, name: '全棉羽丝绒枕头一对 酒店同款蓬松护颈枕芯', subtitle: '托住颈窝，一觉到天亮',
    category: 53, price: 139, marketPrice: 259, sales: 7716, stock: 1600, unit: '对', brand: '棉花糖', tags: ['包邮'],
    pictures: ['goods-47.webp', 'goods-47-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '月白', picture: 'goods-47.webp' }, { name: '浅灰蓝', picture: 'goods-47-2.webp' }] },
    ],
    detail: [
      '全棉面料，内芯蓬松，可整只水洗。',
      '中等高度，仰睡侧睡都舒服。',
    ],
  },
  {
    id: 48, name: '长绒棉毛巾四条装', subtitle: '吸水快，越洗越软',
    category: 53, price: 59, marketPrice: 99, sales: 21360, stock: 5200, unit: '套', brand: '棉花糖', tags: ['热销'],
    pictures: ['goods-48.webp', 'goods-48-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '海盐蓝', picture: 'goods-48.webp' }, { name: '抹茶', picture: 'goods-48-2.webp' }] },
    ],
    detail: [
      '精选长绒棉，一条能吸自身五倍的水。',
      '首次使用前请先清洗一遍。',
    ],
  },
  {
    id: 49, name: '手作陶瓷马克杯', subtitle: '400毫升，早安咖啡刚刚好',
    category: 54, price: 39, marketPrice: 69, sales: 9034, stock: 3100, unit: '只', brand: '一口窑', tags: ['热销'],
    pictures: ['goods-49.webp', 'goods-49-2.webp', 'goods-49-3.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '雾蓝', picture: 'goods-49.webp' }, { name: '柿子红', picture: 'goods-49-2.webp' }, { name: '草木绿', picture: 'goods-49-3.webp' }] },
    ],
    detail: [
      '高温白瓷，可进微波炉和洗碗机。',
      '手工上釉，每只花色略有不同。',
    ],
  },
  {
    id: 50, name: '316不锈钢保温杯', subtitle: '早上装的热水，晚上还烫口',
    category: 54, price: 99, marketPrice: 179, sales: 11847, stock: 2700, unit: '只', brand: '一口窑', tags: ['包邮'],
    pictures: ['goods-50.webp', 'goods-50-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '冰川蓝', picture: 'goods-50.webp' }, { name: '蜜桃粉', picture: 'goods-50-2.webp' }] },
      { name: '容量', values: [{ name: '350毫升' }, { name: '500毫升' }] },
    ],
    detail: [
      '真空双层，保温12小时，保冷24小时。',
      '杯口圆润，装满只需单手开合。',
    ],
  },
  {
    id: 51, name: '釉下彩碗盘餐具套装', subtitle: '一人食也要好好吃饭',
    category: 54, price: 129, marketPrice: 229, sales: 3268, stock: 640, unit: '套', brand: '一口窑', tags: [],
    pictures: ['goods-51.webp', 'goods-51-2.webp'],
    attributes: [],
    detail: [
      '釉下彩工艺，花纹不褪，不含铅镉。',
      '一碗一碟一盘，附木筷一双。',
    ],
  },
  {
    id: 52, name: '珐琅铸铁炖锅 24厘米燃气电磁炉通用', subtitle: '小火慢炖，汤汁浓郁',
    category: 55, price: 369, marketPrice: 699, sales: 2753, stock: 380, unit: '口', brand: '炉边', tags: ['热销', '包邮'],
    pictures: ['goods-52.webp', 'goods-52-2.webp', 'goods-52-3.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '樱桃红', picture: 'goods-52.webp' }, { name: '松石绿', picture: 'goods-52-2.webp' }, { name: '芥末黄', picture: 'goods-52-3.webp' }] },
      { name: '尺寸', values: [{ name: '20厘米' }, { name: '24厘米' }] },
    ],
    detail: [
      '锅盖自带回水点，炖肉不柴。',
      '明火、电磁炉、烤箱都能用。',
      '用木铲或硅胶铲，避免刮伤釉面。',
    ],
  },
  {
    id: 53, name: '麦饭石不粘平底锅 28厘米少油烟煎蛋牛排锅', subtitle: '煎蛋自己会滑',
    category: 55, price: 99, marketPrice: 189, sales: 13590, stock: 2200, unit: '口', brand: '炉边', tags: ['热销'],
    pictures: ['goods-53.webp', 'goods-53-2.webp'],
    attributes: [
      { name: '尺寸', values: [{ name: '24厘米' }, { name: '28厘米' }] },
    ],
    detail: [
      '五层涂层，少油也不粘。',
      '加厚复底受热均匀，燃气电磁炉通用。',
    ],
  },
  {
    id: 54, name: '龟背竹盆栽', subtitle: '带盆送到家，一周浇一次水',
    category: 56, price: 69, marketPrice: 128, sales: 4871, stock: 720, unit: '盆', brand: '半亩园', tags: ['新品'],
    pictures: ['goods-54.webp', 'goods-54-2.webp'],
    attributes: [
      { name: '花盆', values: [{ name: '陶土盆', picture: 'goods-54.webp' }, { name: '白瓷盆', picture: 'goods-54-2.webp' }] },
    ],
    detail: [
      '耐阴好养，放在客厅明亮处即可。',
      '附养护卡，七天内枯萎免费补发。',
    ],
  },
  {
    id: 55, name: '木棉与雪松香薰蜡烛', subtitle: '点上它，屋子就慢下来',
    category: 56, price: 88, marketPrice: 158, sales: 3342, stock: 860, unit: '只', brand: '半亩园', tags: [],
    pictures: ['goods-55.webp', 'goods-55-2.webp'],
    attributes: [
      { name: '香型', values: [{ name: '琥珀', picture: 'goods-55.webp' }, { name: '雾粉', picture: 'goods-55-2.webp' }] },
    ],
    detail: [
      '大豆蜡手工浇注，可燃约40小时。',
      '首次点燃请让表面完全融化，之后燃烧更均匀。',
    ],
  },
  {
    id: 56, name: '丝绒哑光口红', subtitle: '一抹显气色，喝水不沾杯',
    category: 61, price: 89, marketPrice: 169, sales: 16420, stock: 3800, unit: '支', brand: '如贝', tags: ['热销', '包邮'],
    pictures: ['goods-56.webp', 'goods-56-2.webp', 'goods-56-3.webp'],
    attributes: [
      { name: '色号', values: [{ name: '正红', picture: 'goods-56.webp' }, { name: '豆沙', picture: 'goods-56-2.webp' }, { name: '蜜橘', picture: 'goods-56-3.webp' }] },
    ],
    detail: [
      '质地如慕斯，哑光却不拔干。',
      '三支色号都适合黄皮，素颜也能涂。',
    ],
  },
  {
    id: 57, name: '八色眼影盘', subtitle: '日常约会，一盘就够',
    category: 61, price: 79, marketPrice: 149, sales: 6257, stock: 1500, unit: '盒', brand: '如贝', tags: ['新品'],
    pictures: ['goods-57.webp', 'goods-57-2.webp'],
    attributes: [
      { name: '色号', values: [{ name: '玫瑰豆沙', picture: 'goods-57.webp' }, { name: '焦糖奶茶', picture: 'goods-57-2.webp' }] },
    ],
    detail: [
      '粉质细腻不飞粉，新手也好晕开。',
      '附镜子与双头刷。',
    ],
  },
  {
    id: 58, name: '山茶花修护面霜', subtitle: '换季不起皮，妆前也服帖',
    category: 62, price: 169, marketPrice: 299, sales: 7980, stock: 1400, unit: '瓶', brand: '索兰', tags: ['热销'],
    pictures: ['goods-58.webp', 'goods-58-2.webp'],
    attributes: [
      { name: '款式', values: [{ name: '滋润型', picture: 'goods-58.webp' }, { name: '清爽型', picture: 'goods-58-2.webp' }] },
    ],
    detail: [
      '山茶籽油与神经酰胺，帮肌肤留住水分。',
      '不含酒精与香精，敏感肌可先在耳后试用。',
    ],
  },
  {
    id: 59, name: '玻尿酸保湿精华液 30毫升补水提亮敏感肌可用', subtitle: '一滴推开，水感透亮',
    category: 62, price: 139, marketPrice: 259, sales: 9126, stock: 1700, unit: '瓶', brand: '索兰', tags: ['包邮'],
    pictures: ['goods-59.webp', 'goods-59-2.webp'],
    attributes: [],
    detail: [
      '三种分子量玻尿酸，层层补水。',
      '早晚洁面后取两三滴，轻拍至吸收。',
    ],
  },
  {
    id: 60, name: '丝绒玫瑰女士香水', subtitle: '前调荔枝，尾调是温柔的麝香',
    category: 63, price: 269, marketPrice: 499, sales: 2481, stock: 430, unit: '瓶', brand: '索兰', tags: ['新品', '包邮'],
    pictures: ['goods-60.webp', 'goods-60-2.webp', 'goods-60-3.webp'],
    attributes: [
      { name: '香型', values: [{ name: '玫瑰', picture: 'goods-60.webp' }, { name: '琥珀', picture: 'goods-60-2.webp' }, { name: '海盐', picture: 'goods-60-3.webp' }] },
      { name: '容量', values: [{ name: '30毫升' }, { name: '50毫升' }] },
    ],
    detail: [
      '喷在手腕和耳后，留香约六小时。',
      '礼盒包装，附手写贺卡。',
    ],
  },
  {
    id: 61, name: '迷迭香洗发水护发素套装', subtitle: '头皮清爽，发尾顺滑',
    category: 64, price: 79, marketPrice: 139, sales: 10952, stock: 2600, unit: '套', brand: '草本集', tags: ['热销'],
    pictures: ['goods-61.webp', 'goods-61-2.webp'],
    attributes: [
      { name: '香型', values: [{ name: '迷迭香', picture: 'goods-61.webp' }, { name: '樱花', picture: 'goods-61-2.webp' }] },
    ],
    detail: [
      '氨基酸洁净，温和不紧绷。',
      '洗发水500毫升配护发素200毫升。',
    ],
  },
  {
    id: 62, name: '高原红富士苹果5斤 脆甜多汁产地直发', subtitle: '现摘现发，脆甜多汁',
    category: 71, price: 36.9, marketPrice: 59, sales: 23810, stock: 4200, unit: '箱', brand: '山野鲜', tags: ['热销', '包邮'],
    pictures: ['goods-62.webp', 'goods-62-2.webp'],
    attributes: [],
    detail: [
      '海拔1500米果园，昼夜温差大，甜度足。',
      '坏果包赔，签收24小时内拍照联系客服。',
    ],
  },
  {
    id: 63, name: '赣南脐橙10斤装', subtitle: '皮薄无渣，一口爆汁',
    category: 71, price: 49.9, marketPrice: 79, sales: 31245, stock: 5600, unit: '箱', brand: '山野鲜', tags: ['热销', '包邮'],
    pictures: ['goods-63.webp', 'goods-63-2.webp'],
    attributes: [],
    detail: [
      '树上自然成熟，不打蜡不催熟。',
      '阴凉通风处可放两周。',
    ],
  },
  {
    id: 64, name: '明前龙栖山绿茶 250克罐装嫩芽头采', subtitle: '一芽一叶，豆香清甜',
    category: 72, price: 128, marketPrice: 228, sales: 3984, stock: 780, unit: '罐', brand: '听泉', tags: ['新品'],
    pictures: ['goods-64.webp', 'goods-64-2.webp'],
    attributes: [
      { name: '包装', values: [{ name: '单罐' }, { name: '两罐礼盒' }] },
    ],
    detail: [
      '清明前手采，当天炒制。',
      '85度水冲泡，第二泡滋味最好。',
    ],
  },
  {
    id: 65, name: '晨山拼配咖啡豆', subtitle: '坚果与黑巧，不酸不苦',
    category: 72, price: 59, marketPrice: 98, sales: 6418, stock: 1900, unit: '袋', brand: '听泉', tags: [],
    pictures: ['goods-65.webp', 'goods-65-2.webp'],
    attributes: [
      { name: '研磨', values: [{ name: '咖啡豆' }, { name: '手冲粉' }, { name: '意式粉' }] },
    ],
    detail: [
      '下单后烘焙，48小时内寄出。',
      '单向排气阀锁住香气，开封后一个月内喝完。',
    ],
  },
  {
    id: 66, name: '黄油曲奇礼盒', subtitle: '酥到掉渣，配茶正好',
    category: 73, price: 45, marketPrice: 79, sales: 12036, stock: 2800, unit: '盒', brand: '麦田小屋', tags: ['热销'],
    pictures: ['goods-66.webp', 'goods-66-2.webp'],
    attributes: [
      { name: '口味', values: [{ name: '原味' }, { name: '可可' }, { name: '抹茶' }] },
    ],
    detail: [
      '进口黄油，不加人造奶油。',
      '独立小包装，一盒24片。',
    ],
  },
  {
    id: 67, name: '每日坚果大罐装 六种混合果仁 500克独立小包', subtitle: '七种原味坚果，不加糖盐',
    category: 73, price: 69.9, marketPrice: 118, sales: 17653, stock: 3400, unit: '罐', brand: '麦田小屋', tags: ['热销', '包邮'],
    pictures: ['goods-67.webp', 'goods-67-2.webp'],
    attributes: [],
    detail: [
      '低温烘焙，保留坚果本来的香气。',
      '每天一小把，早餐拌酸奶也好吃。',
    ],
  },
  {
    id: 68, name: '牧野鲜牛奶950毫升', subtitle: '从牧场到餐桌不过两天',
    category: 74, price: 15.8, marketPrice: 19.9, sales: 28470, stock: 6000, unit: '盒', brand: '牧野', tags: ['热销'],
    pictures: ['goods-68.webp', 'goods-68-2.webp'],
    attributes: [],
    detail: [
      '巴氏杀菌，保留更多营养。',
      '全程冷链配送，收到后请立即冷藏。',
    ],
  },
  {
    id: 69, name: '玛瑞庄园干红葡萄酒 750毫升送礼聚会佐餐', subtitle: '黑樱桃香，适合配红肉',
    category: 75, price: 119, marketPrice: 239, sales: 2764, stock: 690, unit: '瓶', brand: '玛瑞', tags: ['包邮'],
    pictures: ['goods-69.webp', 'goods-69-2.webp'],
    attributes: [
      { name: '规格', values: [{ name: '单支' }, { name: '六支整箱' }] },
    ],
    detail: [
      '橡木桶陈酿十二个月，口感圆润。',
      '饮用前醒酒半小时。未成年人请勿饮酒。',
    ],
  },
  {
    id: 70, name: '抱抱熊毛绒玩具', subtitle: '软乎乎，陪孩子睡一整晚',
    category: 81, price: 89, marketPrice: 149, sales: 8325, stock: 1700, unit: '只', brand: '小树洞', tags: ['热销', '包邮'],
    pictures: ['goods-70.webp', 'goods-70-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '蜜糖棕', picture: 'goods-70.webp' }, { name: '奶油白', picture: 'goods-70-2.webp' }] },
      { name: '高度', values: [{ name: '40厘米' }, { name: '60厘米' }] },
    ],
    detail: [
      '短绒面料不掉毛，可机洗。',
      '眼睛为刺绣固定，宝宝啃咬也安全。',
    ],
  },
  {
    id: 71, name: '《山间来信》散文集', subtitle: '写给每一个想慢下来的人',
    category: 82, price: 36, marketPrice: 49.8, sales: 5290, stock: 1300, unit: '本', brand: '纸上书房', tags: ['新品'],
    pictures: ['goods-71.webp', 'goods-71-2.webp'],
    attributes: [],
    detail: [
      '林望十年山居笔记，收录散文四十二篇。',
      '随书附赠手绘书签一枚。',
    ],
  },
  {
    id: 72, name: '不锈钢防滑宠物碗', subtitle: '边缘内收，粮食不外撒',
    category: 83, price: 35, marketPrice: 59, sales: 6741, stock: 2100, unit: '只', brand: '毛球球', tags: [],
    pictures: ['goods-72.webp', 'goods-72-2.webp'],
    attributes: [
      { name: '颜色', values: [{ name: '晴空蓝', picture: 'goods-72.webp' }, { name: '蜜桃粉', picture: 'goods-72-2.webp' }] },
    ],
    detail: [
      '底部硅胶圈防滑，吃饭不再满屋追碗。',
      '可拆内胆，冲洗方便。',
    ],
  },
]
