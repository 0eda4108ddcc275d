import { categoryApi, type CategoryTree, CategoryStyle } from '../../src/server/category.ts'
import { goodsApi } from '../../src/server/goods.ts'
import { answer } from '../answer.ts'
import { categories, pictures } from '../data/catalogue.ts'
import { brands } from '../goods.ts'
import { picture } from '../pictures.ts'

/** Banners of the categories, by id. */
const adverts: Record<number, { banner: number; url: string } | undefined> = {
  1: { banner: 1, url: '/pages/topic/detail?id=1' },
  2: { banner: 1, url: '/pages/topic/detail?id=2' },
  3: { banner: 3, url: '/pages/goods/list?cat_id=3' },
  5: { banner: 2, url: '/pages/topic/detail?id=3' },
  6: { banner: 5, url: '/pages/goods/list?cat_id=6' },
  71: { banner: 4, url: '/pages/goods/list?cat_id=71' },
}

/** The banner of a category; `banner` is counted from 1. */
const bannerOf = (id: number) => {
  const advert = adverts[id]
  return advert && { advert_pic: picture(pictures.banners[advert.banner - 1]!), advert_url: advert.url }
}

/** The categories, with the style of their page. */
export const categoryTree: CategoryTree = {
  cat_style: CategoryStyle.secondLevel,
  list: categories.map(({ id, name, picture: pic_url = '', children }) => ({
    id,
    name,
    pic_url: picture(pic_url),
    ...bannerOf(id),
    child: children.map(child => ({ ...child, pic_url: picture(child.picture), ...bannerOf(child.id) })),
  })),
}

answer(categoryApi.list, () => categoryTree)
answer(goodsApi.brands, () => brands)
