// @vitest-environment node
import { createServer, request } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { dispatch } from '../../mall/answer'
import { serve } from '../../mall/http'
import { findMember, logIn } from '../../mall/members'
import type { Entry } from '../../src/server/endpoint'
import { materialApi } from '../../src/server/material'
import { postApi } from '../../src/server/post'
import { shortVideoApi } from '../../src/server/short-video'

const server = createServer((call, out) => {
  void serve(call, out, () => out.writeHead(404).end('not the mall'))
})
let root = ''
beforeAll(async () => {
  await new Promise<void>(done => server.listen(0, '127.0.0.1', done))
  root = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
})
afterAll(() => new Promise(done => server.close(done)))

/** Sends the path as it is: `fetch` would normalise it. */
const ask = (path: string, body?: string, cutOff = false) =>
  new Promise<string>(done => {
    const call = request(`${root}/`, { path, method: body === undefined ? 'GET' : 'POST' })
    call.on('response', answer => answer.resume().on('end', () => done(`${answer.statusCode}`)))
    call.on('error', () => done('gone'))
    if (cutOff) {
      call.setHeader('content-length', 1000)
      call.write(body)
      setTimeout(() => call.destroy(), 50)
    } else call.end(body)
  })

it('gets broken and too large requests, and answers the next one', async () => {
  expect(await ask('/mall/api/mall/mall-config', `[${'{},'.repeat(100_000)}{}]`)).toBe('413')
  expect(await ask('/mall/api/mall/mall-config', '{"half":', true)).toBe('gone')
  expect(await ask('/mall/../x')).toBe('404')
  expect(await ask('/mall/api/mall/mall-config')).toBe('200')
})

it('refuses requests from pages of other sites', async () => {
  const from = async (origin: string) =>
    (await fetch(`${root}/mall/api/mall/mall-config`, { method: 'POST', headers: { origin } })).status
  expect(await Promise.all(['https://foreign.test', 'null', root, 'http://localhost:8080'].map(from))).toEqual([
    403, 403, 200, 200,
  ])
  // A picture on another site's page.
  const headers = { 'sec-fetch-site': 'cross-site' }
  expect((await fetch(`${root}/mall/api/mall/mall-config`, { headers })).status).toBe(403)
  // A picture on the customer service's page, which runs in a sandboxed frame.
  expect((await fetch(`${root}/mall/pictures/avatar-7.webp`, { headers: { origin: 'null' } })).status).toBe(200)
})

it('stores the latest uploads only, and serves none as a script', async () => {
  const upload = async (part: BlobPart, type: string) => {
    const body = new FormData()
    body.append('file', new Blob([part], { type }), 'a')
    const reply = await fetch(`${root}/mall/api/attachment/upload`, { method: 'POST', body })
    return ((await reply.json()) as { data: { url: string } }).data.url
  }
  const read = async (url: string) => {
    const file = await fetch(root + url)
    return [file.headers.get('content-type'), (await file.text()).slice(0, 5)]
  }
  const first = await upload('first', 'text/javascript')
  expect(await read(first)).toEqual(['application/octet-stream', 'first'])
  const large = new Uint8Array(9_900_000)
  for (let nth = 0; nth < 11; nth++) await upload(large, 'image/png')
  expect((await read(first))[1]).not.toBe('first')
  expect(await read(await upload('last', 'image/png'))).toEqual(['image/png', 'last'])
})

it('serves parts of a video', async () => {
  const film = (range: string) => fetch(`${root}/mall/pictures/film.mp4`, { headers: { range } })
  const part = await film('bytes=10-19')
  expect(part.status).toBe(206)
  expect((await part.arrayBuffer()).byteLength).toBe(10)
  expect((await film('bytes=999999999-')).status).toBe(416)
})

/** Sends a request of member 2, which may be one that no client sends. */
const send = (to: Entry<never, unknown>, ask: object) =>
  dispatch(to, ask, { 'x-access-token': logIn(findMember('13800000002')!) })

it('answers the method of an entry only', async () => {
  expect(await send(postApi.list, {})).toMatchObject({ code: 0 })
  expect(await send({ ...postApi.list, method: 'POST' }, {})).toMatchObject({ code: 404 })
})

const post = { title: '新动态', main_text: '内容', cate_id: 1, content_type: 1, source_url: 'a.webp' }
const video = { title: '新视频', video_url: 'a.mp4', label_id: [], related_type: 1 }

it.each([
  [postApi.publish, { ...post, good_id: 999_999 }, 1],
  [shortVideoApi.publish, { ...video, related_goods_id: 999_999 }, 1],
  [materialApi.save, { form: { describe: '没有图片', material_type_id: 1 } }, 0],
])('gets a broken post, and can still list the others: %o', async (to, ask, code) => {
  expect(await send(to, ask)).toMatchObject({ code })
  vi.useFakeTimers({ now: Date.now() + 3_600_000 })
  const lists = [
    await send(postApi.list, { cate_id: '', keyword: '', page: 1 }),
    await send(materialApi.list, { user_name: '', material_type_id: 1, page: 1 }),
  ]
  vi.useRealTimers()
  expect(lists).toMatchObject([{ code: 0 }, { code: 0 }])
})

it('ignores a foreign author in a post', async () => {
  await send(postApi.publish, { ...post, by: 1 })
  const own = async () =>
    ((await send(postApi.ofCreator, { user_id: 2, page: 1 })) as { data: { list: { id: number }[] } }).data.list
  const [{ id } = { id: 0 }, ...rest] = await own()
  await send(postApi.save, { ...post, content_id: id, by: 1, title: '改过' })
  expect(await own()).toHaveLength(rest.length + 1)
})
