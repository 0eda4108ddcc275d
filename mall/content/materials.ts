import { materialApi, type MaterialForm, type MaterialItem } from '../../src/server/material.ts'
import { MediaType } from '../../src/server/post.ts'
import { answer, pageOf, refuse, sharedList } from '../answer.ts'
import { minuteText } from '../clock.ts'
import { findGoods, stock } from '../goods.ts'
import { memberById } from '../members.ts'
import { yuan } from '../money.ts'
import { picture, sampleVideo } from '../pictures.ts'
import { viewerOf } from './people.ts'
import { daysAgo, isReviewed } from './videos.ts'

const types = ['今日爆款', '新品推荐', '节日祝福', '晒单分享'].map((name, at) => ({ id: at + 1, name }))

interface KeptMaterial extends MaterialForm {
  id: number
  by: number
  at: number
  /** Downloads before the mall started. */
  downloads: number
  /** Members who have downloaded it since. */
  downloaders: Set<number>
  rejected?: string
}

const sampleTexts = [
  '换季必备！这一款我已经回购三次了，质感和版型都在线。',
  '今天下单明天到，送家人正合适。',
  '新品首发，前一百名有惊喜～',
  '早安！愿你今天也有好心情。',
  '真实买家晒单：比图片还好看！',
  '自用半年来交作业，性价比真的高。',
]

const materials = sharedList<KeptMaterial>(() =>
  [...sampleTexts, ...sampleTexts].map((describe, at) => {
    const isVideo = at === 2 || at === 8
    const goods = isVideo ? findGoods(11) : stock[at * 5]!
    const { url, cover } = sampleVideo('clothes', 2)
    return {
      id: at + 1,
      by: (at % 4) + 1,
      at: daysAgo(at + 1),
      describe,
      material_type_id: (at % 3) + 1,
      download_type: isVideo ? MediaType.video : MediaType.pictures,
      associated_good: at % 2 ? {} : { id: goods.id },
      img: isVideo
        ? []
        : Array.from({ length: [1, 3, 4][at % 3]! }, (_, which) => ({
            pic_url: picture(stock[at * 5 + which]!.pictures[0]!),
          })),
      video: isVideo ? { video_url: url, thumb_url: cover } : { video_url: '', thumb_url: '' },
      downloads: 86 - at * 5,
      downloaders: new Set<number>(),
      ...(at === 4 && { rejected: '文案中含有夸大用语' }),
    }
  }),
)

const isPublic = (material: KeptMaterial) => !material.rejected && isReviewed(material.at)
const findMaterial = (id: number | string) =>
  materials().find(material => material.id === Number(id)) ?? refuse('素材不存在')

function recordOf(material: KeptMaterial): MaterialItem {
  const { avatar, nickname } = memberById(material.by)
  const goods = material.associated_good.id ? findGoods(material.associated_good.id) : undefined
  return {
    id: material.id,
    user_avatar_url: avatar,
    user_name: nickname,
    created_at: minuteText(material.at),
    describe: material.describe,
    download_type: material.download_type,
    pic_url:
      material.download_type === MediaType.video ? material.video : material.img.map(({ pic_url }) => ({ pic_url })),
    associated_good: goods
      ? {
          id: goods.id,
          name: goods.name,
          cover_pic: picture(goods.pictures[0]!),
          price: yuan(goods.price),
          virtual_sales: goods.sales,
        }
      : [],
    download_total_num: material.downloads + material.downloaders.size,
    remark: material.rejected ?? '',
  }
}

answer(materialApi.types, () => ({ materialTypeList: types }))
answer(materialApi.list, ({ user_name, material_type_id, page, page_size }) =>
  pageOf(
    materials()
      .filter(material => isPublic(material) && material.material_type_id === Number(material_type_id))
      .filter(material => (memberById(material.by).nickname + material.describe).includes(user_name))
      .map(recordOf),
    page,
    page_size,
  ),
)
answer(materialApi.ofCreator, ({ id, page, page_size }, visit) => {
  const creator = Number(id) || visit.member.id
  const isOwn = creator === viewerOf(visit)?.id
  return pageOf(
    materials()
      .filter(material => material.by === creator && (isOwn || isPublic(material)))
      .map(recordOf),
    page,
    page_size,
  )
})
answer(materialApi.save, ({ form }, { member }) => {
  if (!form.describe) refuse('请输入内容')
  if (!types.some(({ id }) => id === Number(form.material_type_id))) refuse('请选择分类')
  const { associated_good } = form
  const img = Array.isArray(form.img) ? form.img.filter(Boolean) : []
  if (img.length > 9) refuse('最多只能上传9张')
  if (associated_good?.id) findGoods(associated_good.id)
  const id = Math.max(0, ...materials().map(material => material.id)) + 1
  materials().unshift({
    ...form,
    img,
    associated_good: associated_good ?? {},
    id,
    by: member.id,
    at: daysAgo(0),
    downloads: 0,
    downloaders: new Set(),
  })
  return null
})
answer(materialApi.remove, ({ material_id }, visit) => {
  const material = findMaterial(material_id)
  if (material.by !== visit.member.id) refuse('只能删除自己的素材')
  materials().splice(materials().indexOf(material), 1)
  visit.msg = '删除成功'
  return null
})
answer(materialApi.reportDownload, ({ plugin_material_id }, visit) => {
  if (!visit.guest) findMaterial(plugin_material_id).downloaders.add(visit.member.id)
  return null
})
