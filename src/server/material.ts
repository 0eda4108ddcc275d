import { change, deal, endpoint, type PageOf, posted } from './endpoint'
import type { MediaType } from './post'

export interface MaterialType {
  id: number
  name: string
}

interface MaterialVideo {
  video_url: string
  thumb_url: string
}

/** A text with pictures or a video that members share with friends. */
export interface MaterialItem {
  id: number
  user_avatar_url: string
  user_name: string
  created_at: string
  describe: string
  /** `MediaType`: what `pic_url` holds. */
  download_type: number
  pic_url: { pic_url: string }[] | MaterialVideo
  associated_good?: { id: number; name: string; cover_pic: string; price: string; virtual_sales?: number } | never[]
  download_total_num: number
  /** Why it was rejected. */
  remark?: string
}

export interface MaterialForm {
  describe: string
  material_type_id: number
  download_type: MediaType
  associated_good: { id?: number; name?: string; cover_pic?: string }
  img: { id?: number; pic_url: string }[]
  video: MaterialVideo
}

export const materialApi = {
  types: endpoint<void, { materialTypeList: MaterialType[] }>('plugin/material/api/index/basis-data'),
  list: posted<{ user_name: string; material_type_id: number; page: number; page_size: 10 }, PageOf<MaterialItem>>(
    'plugin/material/api/index/list',
  ),
  /** `id` is the creator's; unless set, the member's own materials are listed. */
  ofCreator: posted<{ page: number; page_size: 10; tag: string; id?: number }, PageOf<MaterialItem>>(
    'plugin/material/api/index/user-material-list',
  ),
  save: deal<{ form: MaterialForm }, null>('plugin/material/api/index/save-edit'),
  remove: change<{ material_id: number }>('plugin/material/api/index/destroy'),
  reportDownload: posted<{ plugin_material_id: number }, null>('plugin/material/api/index/download'),
}
