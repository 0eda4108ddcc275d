import { categoryApi, type CategoryTree, CategoryStyle } from '../../src/server/category.ts'
import { goodsApi } from '../../src/server/goods.ts'
import { answer } from '../answer.ts'
import { categories, pictures } from '../data/catalogue.ts'
import { brands } from '../goods.ts'
import { picture } from '../pictures.ts'

/** Banners of the categories, by id. */
const adverts: Record<number, [banner: number, url: string] | undefined> = {
  1: [1, '/pages/topic/detail?id=1'],
  2: [1, '/pages/topic/detail?id=2'],
  3: [3, '/pages/goods/list?cat_id=3'],
  5: [2, '/pages/topic/detail?id=3'],
  6: [5, '/pages/goods/list?cat_id=6'],
  71: [4, '/pages/goods/list?cat_id=71'],
}

const banner = (id: number) => {
  const advert = adverts[id]
  return advert && { advert_pic: picture(pictures.banners[advert[0] - 1]!), advert_url: advert[1] }
}

/** The categories, with the style of their page. */
export const categoryTree: CategoryTree = {
  cat_style: CategoryStyle.secondLevel,
  list: categories.map(({ id, name, picture: pic_url = '', children }) => ({
    id,
    name,
    pic_url: picture(pic_url),
    ...banner(id),
    child: children.map(child => ({ ...child, pic_url: picture(child.picture), ...banner(child.id) })),
  })),
}

answer(categoryApi.list, () => categoryTree)
answer(goodsApi.brands, () => brands)
