/*
 * Answers the album calls from albums that are built once, at load time, out of the stock. Each
 * call with an album id looks up the album first and then, if needed, a page inside it; an unknown
 * id ends in `refuse`. Pages carry their goods along with the fields of `AlbumPage`, so the detail
 * call copies chosen fields and leaves the goods to a call of their own. Visits are counted in
 * memory by page id.
 */
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { albumApi, AlbumLayout, type AlbumPage } from '../../src/server/album.ts'
import { answer, pageOf, refuse } from '../answer.ts'
import { findGoods, stock, type StockedGoods } from '../goods.ts'
import { yuan } from '../money.ts'
import { picture, sampleVideo } from '../pictures.ts'
import { pageCode } from '../posters.ts'

interface KeptPage extends AlbumPage {
  goods: StockedGoods[]
}

interface KeptAlbum {
  /**
   * Counts from 1 in the order in which the brands first appear in the stock.
   */
  id: number
  name: string
  /**
   * The first page must have an image, because the list, the share card and the poster all read
   * `pages[0]`. That is why the video page goes in at index 1 and not at the front.
   */
  pages: KeptPage[]
  /** Has a video, music, an author and a file. */
  isRich?: true
}

/** One album for each brand, one page for each picture of its goods. */
const albums: KeptAlbum[] = [...new Set(stock.map(({ brand }) => brand))].map((name, albumIndex) => ({
  id: albumIndex + 1,
  name,
  pages: stock
    .filter(({ brand }) => brand === name)
    .flatMap(goods =>
      goods.pictures.map((file, pictureIndex) => ({
        // An id that no other page has.
        id: (albumIndex + 1) * 1000 + goods.id * 10 + pictureIndex,
        image: picture(file),
        goods: [goods],
      })),
    ),
}))
const [first] = albums
first!.isRich = true
// The second page has a video, and all goods of the album.
first!.pages.splice(1, 0, {
  id: 1,
  video: sampleVideo('clothes').url,
  video_thumb_image: sampleVideo('clothes').cover,
  goods: [...new Set(first!.pages.flatMap(({ goods }) => goods))],
})

/**
 * `Number` lets a text id such as '2' match. Callers use the result as an album at once, so they
 * rely on `refuse` not returning.
 */
const albumOf = (id: number | string) => albums.find(album => album.id === Number(id)) ?? refuse('画册不存在')
const pageIn = (album: KeptAlbum, id: number | string) =>
  album.pages.find(page => page.id === Number(id)) ?? refuse('画册页不存在')

answer(albumApi.list, ({ page, pagesize }, visit) => ({
  // Members with even ids see the other layout.
  arrange_type: visit.guest || visit.member.id % 2 ? AlbumLayout.shelf : AlbumLayout.covers,
  count: albums.length,
  list: pageOf(albums, page, pagesize).list.map(({ id, pages }) => ({ id, album_image: pages[0]!.image! })),
}))

answer(albumApi.detail, ({ album_id }) => {
  // `isRich` is missing on the other albums, so it needs `!!` before `Number`: `Number(undefined)`
  // would be NaN, not 0.
  const { name, pages, isRich } = albumOf(album_id)
  return {
    auto_time: 3,
    can_tel: Number(!!isRich),
    detail: {
      bg_type: 'color' as const,
      bg_color: '#f4efe8',
      bg_image: '',
      bg_video: isRich ? picture('lesson.mp4') : '',
      file: isRich ? picture('poster-1.webp') : '',
      author_avatar: isRich ? picture('avatar-3.webp') : '',
      author_nick: isRich ? `${name} 画册编辑` : '',
      author_mobile: isRich ? '4008001234' : '',
      share_title: `${name} 画册`,
      share_image: pages[0]!.image!,
      share_desc: '翻一翻，喜欢就带回家',
    },
    album_page: pages.map(({ id, image, video, video_thumb_image }) => ({ id, image, video, video_thumb_image })),
  }
})

const visits = new Map<number, number>()
answer(albumApi.reportVisit, ({ album_id, album_page_id }) => {
  // Counting under the id of the page that was found, not the id in the request, refuses unknown
  // pages first and gives '1' and 1 the same key.
  const { id } = pageIn(albumOf(album_id), album_page_id)
  visits.set(id, (visits.get(id) ?? 0) + 1)
  return null
})

// `isOffShelf` is read at the time of the call, so goods taken off the shelf later disappear here
// although the page still holds them. The list may be empty.
answer(albumApi.goods, ({ album_id, album_page_id }) =>
  pageIn(albumOf(album_id), album_page_id)
    .goods.map(({ id }) => findGoods(id))
    .filter(({ isOffShelf }) => !isOffShelf)
    .map(({ id, name, pictures, sales, price, marketPrice }) => ({
      id,
      name,
      cover_pic: picture(pictures[0]!),
      sales,
      price: yuan(price),
      originalPrice: yuan(marketPrice),
    })),
)

/** The album's cover above a dark area for the viewer's name and the QR code. */
async function posterBackground({ goods }: KeptPage) {
  const file = await readFile(join(import.meta.dirname, '../pictures', goods[0]!.pictures[0]!))
  // An SVG shown as an image can't load outside files, so the picture is embedded as base64. It
  // fills the upper 870 of 1203 units.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="885" height="1203" font-family="'PingFang SC','Noto Sans CJK SC',sans-serif">
<rect width="885" height="1203" fill="#3a2f28"/>
<image href="data:image/webp;base64,${file.toString('base64')}" width="885" height="870" preserveAspectRatio="xMidYMid slice"/>
<text x="72" y="950" font-size="39" fill="#fff">扫码翻开这本画册</text>
</svg>`
  // The encoding is needed for characters such as the `#` of the colours, which would otherwise
  // start a URL fragment and cut the SVG short.
  return `data:image/svg+xml,${encodeURIComponent(svg)}`
}

answer(albumApi.share, async ({ album_id, album_page_id }, visit) => {
  const album = albumOf(album_id)
  // `pageIn` returns the very object in `pages`, so `indexOf` finds it. The video page of the
  // first album, id 1, gives index 1.
  const pageIndex = album.pages.indexOf(pageIn(album, album_page_id))
  const referrer = visit.guest ? '' : `&pid=${visit.member.id}`
  const route = `/plugins/smart_album/detail/detail?id=${album.id}&swiperIndex=${pageIndex}${referrer}`
  // The image and the poster show the album's cover whichever page is shared; only the route in
  // the QR code leads to the chosen page.
  return {
    share: { title: `${album.name} 画册`, desc: '翻一翻，喜欢就带回家', image: album.pages[0]!.image! },
    poster: {
      bg_pic: { url: await posterBackground(album.pages[0]!) },
      head: { is_show: 1, left: 32, top: 560, size: 56 },
      name: { is_show: 1, left: 100, top: 580, font: 14, color: '#ffffff' },
      qr_code: { is_show: 1, left: 250, top: 530, size: 100, file: pageCode(route, visit) },
    },
  }
})
