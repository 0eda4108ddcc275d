// 智能画册: picture albums with goods.
import { type Amount, endpoint } from './endpoint'

export interface AlbumPage {
  id: number
  image?: string
  video?: string
  video_thumb_image?: string
}

export interface AlbumSettings {
  /** Whether `bg_image` or `bg_color` is the background. */
  bg_type?: 'img' | 'color'
  bg_image?: string
  bg_color?: string
  /** Address of the background music. */
  bg_video?: string
  /** A file to download. */
  file?: string
  author_avatar?: string
  author_nick?: string
  author_mobile?: string
  share_title?: string
  share_image?: string
  share_desc?: string
}

export interface Album {
  /** Seconds before the next page when the album plays. */
  auto_time?: number | string
  /** 1: the page has a button that calls the author. */
  can_tel?: number | string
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

/** A part of a poster, placed on a canvas of 375 by 667. */
export interface PosterElement {
  is_show: number
  left: number | string
  top: number | string
  /** The side of a square picture. */
  size?: number | string
  /** The size of a text. */
  font?: number | string
  color?: string
  /** The address of a picture. */
  file?: string
}

export interface AlbumPoster {
  bg_pic?: { url?: string }
  /** The avatar of the member who shares. */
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

/** How albums are listed: on shelves, or as one cover at a time. */
export const AlbumLayout = { shelf: 1, covers: 2 } as const

export const albumApi = {
  list: endpoint<
    { page: number; pagesize: number },
    { /** `AlbumLayout` */ arrange_type: number; count: number; list: { id: number; album_image: string }[] }
  >('plugin/album/api/index/index'),
  detail: endpoint<{ album_id: number }, Album>('plugin/album/api/index/detail'),
  reportVisit: endpoint<OnePage, null>('plugin/album/api/index/visit-page'),
  goods: endpoint<OnePage, AlbumGoods[]>('plugin/album/api/index/page-goods'),
  share: endpoint<OnePage, AlbumShare>('plugin/album/api/index/share'),
}
