import { sitePicture } from '@/shared/texts/site-picture'

/** Sample data for pages that only show the design of a picture community. */
export const sample = {
  picture: sitePicture('ceshi/ceshi.png'),
  cover: sitePicture('ceshi/ceshi1.jpg'),
  avatar: sitePicture('ceshi/ceshi2.jpg'),
  nickname: '小满的日常',
  goods: '手作陶瓷马克杯 350ml 家用早餐杯',
  title: '把周末过成喜欢的样子',
  text: '早起煮一壶茶，翻几页书，阳光刚好落在桌角。',
  shop: '满记生活馆',
}
