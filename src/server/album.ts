// 素材相册: albums to turn over (school).
import { type Amount, endpoint } from './endpoint'

export interface AlbumPage {
  id: number
  image?: string
  video?: string
  video_thumb_image?: string
}

export interface AlbumSettings {
  /** "img" or "color": what lies behind the pages. */
  bg_type?: 'img' | 'color'
  bg_image?: string
  bg_color?: string
  /** The address of the music, whatever its name says. */
  bg_video?: string
  /** For the viewer to keep. */
  file?: string
  author_avatar?: string
  author_nick?: string
  author_mobile?: string
  share_title?: string
  share_image?: string
  share_desc?: string
}

export interface Album {
  /** Seconds for each page. */
  auto_time?: Amount
  can_tel?: Amount
  detail: AlbumSettings
  album_page: AlbumPage[]
}

export interface AlbumGoods {
  id: number
  name: string
  cover_pic: string
  sales?: Amount
  price?: Amount
  originalPrice?: Amount
}

/** Where something stands on a poster, on a drawing of 375 by 667. */
export interface PosterElement {
  is_show: number
  left: Amount
  top: Amount
  size?: Amount
  font?: Amount
  color?: string
  file?: string
}

export interface AlbumPoster {
  bg_pic?: { url?: string }
  head?: PosterElement
  name?: PosterElement
  qr_code?: PosterElement
}

export interface AlbumShare {
  share?: { title?: string; desc?: string; image?: string }
  poster?: AlbumPoster
}

interface OnePage {
  album_id: number
  album_page_id: number
}

/** Picture albums that one can buy from. */
export const albumApi = {
  list: endpoint<
    { page: number; pagesize: number },
    { arrange_type: number; count: number; list: { id: number; album_image: string }[] }
  >('plugin/album/api/index/index'),
  detail: endpoint<{ album_id: number }, Album>('plugin/album/api/index/detail'),
  reportVisit: endpoint<OnePage, null>('plugin/album/api/index/visit-page'),
  goods: endpoint<OnePage, AlbumGoods[]>('plugin/album/api/index/page-goods'),
  share: endpoint<OnePage, AlbumShare>('plugin/album/api/index/share'),
}
