import { createHash } from 'node:crypto'
import { mkdirSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import { Features, transform } from 'lightningcss'
import components from 'unplugin-vue-components/vite'
import { minifySync, type Plugin } from 'vite'
import { defineConfig } from 'vitest/config'
import client from './package.json' with { type: 'json' }

// Tests order and pay: never at a mall or a payment app that this machine's settings name.
if (process.env.VITEST) {
  for (const name of Object.keys(process.env)) if (name.startsWith('MALL_')) delete process.env[name]
  Object.assign(process.env, { MALL_API_ROOT: '', MALL_ID: '1' })
}

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))

/**
 * Lengths are written for a 750 wide phone, and hang on the size of the root's text, which follows the phone's width.
 * Nested rules are written out here: Vue's scoped styles read some of them one element too deep.
 */
const rpx: Plugin = {
  name: 'rpx',
  enforce: 'pre',
  transform: {
    filter: { id: /(\.css|type=style.*)$/ },
    handler(css, filename) {
      const code = css.replace(/(-?\d*\.?\d+)rpx\b/g, (_, n) => `${+(n / 100).toFixed(4)}rem`)
      return transform({
        code: Buffer.from(code),
        filename,
        include: Features.Nesting,
        errorRecovery: true,
      }).code.toString()
    },
  },
}

/** The icon font of the controls stands as text in their CSS, three quarters of it: give it a file of its own. */
const iconFont: Plugin = {
  name: 'icon-font',
  enforce: 'pre',
  // Written while the client is served, the file would count as a change of it.
  apply: 'build',
  transform: {
    filter: { id: /vant\/es\/icon\/index\.css$/ },
    handler(css) {
      const font = /src:\s*url\("?data:font\/woff2;[^,]*,([^)"]+)"?\)[^;}]*/
      const [, base64] = font.exec(css) ?? this.error('the icon font is not where it was')
      mkdirSync(here('.cache'), { recursive: true })
      writeFileSync(here('.cache/icons.woff2'), Buffer.from(base64!, 'base64'))
      return css.replace(font, `src:url(${here('.cache/icons.woff2')}) format("woff2")`)
    },
  },
}

/** The ready-made controls are drawn for a phone 375 wide: they grow and shrink with the rest of the page. Hairlines stay. */
const controlSizes: Plugin = {
  name: 'control-sizes',
  enforce: 'pre',
  transform: {
    filter: { id: /vant\/es\/.*\.css$/ },
    handler: css =>
      css.replace(/(?<!max-width:|\d)(\d*\.?\d+)px\b/g, (px, n) => (n === '1' ? px : `${+(n / 50).toFixed(4)}rem`)),
  },
}

/** What Vue has for pages that a server draws and for a second Vue, and how it compares styles: 1 kB of the first script. */
const shorterVue: Plugin = {
  name: 'shorter-vue',
  apply: 'build',
  transform: {
    filter: { id: /runtime-core\.esm-bundler\.js$/ },
    handler(code) {
      const parts: [part: RegExp, instead: string][] = [
        [/hydrate: hydrateTeleport\b/, ''],
        [/\{\s*const g = getGlobalThis\(\);[^]*?\n\}/, 'internalSetCurrentInstance = i => (currentInstance = i)'],
        [/if \((isInSSRComponentSetup|el && hydrateNode)\)/g, 'if (false)'],
        [/__asyncHydrate\(el, [^]*?(?=get __asyncResolved)/, ''],
        [/!looseEqual\(nextProp, prevProp\)/, 'JSON.stringify(nextProp) !== JSON.stringify(prevProp)'],
      ]
      return parts.reduce((rest, [part, instead]) => {
        if (rest.search(part) < 0) this.error(`Vue has changed: ${part}`)
        return rest.replace(part, instead)
      }, code)
    },
  },
}

/** Browsers that know this line prepare every function while the file arrives, not with the first tap that needs it. */
const readyFunctions: Plugin = {
  name: 'ready-functions',
  apply: 'build',
  generateBundle: {
    // The bundler puts lines of its own before what was there.
    order: 'post',
    handler(_, files) {
      for (const file of Object.values(files))
        if (file.type === 'chunk') file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
    },
  },
}

const fetchFilesPath = here('src/shell/fetch-files.ts')

/** A script that was lost can be asked for again: see fetch-files.ts. */
const fetchFiles: Plugin = {
  name: 'fetch-files',
  enforce: 'pre',
  apply: 'build',
  resolveId: { filter: { id: /vite\/preload-helper/ }, handler: () => fetchFilesPath },
  generateBundle() {
    if (!this.getModuleInfo(fetchFilesPath)) this.error('what the bundler puts around `import()` has another name')
  },
}

/** Nothing runs but what this build has made, whatever a text of the mall brings along. */
const policy: Plugin = {
  name: 'policy',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler(html) {
      const [, script = ''] = /<script>([^]*?)<\/script>/.exec(html) ?? this.error('index.html has lost its script')
      const { code } = minifySync('head.js', script, { compress: { target: 'es2017' } })
      const own = createHash('sha256').update(code).digest('base64')
      // The scanner for codes is wasm, films of lives are unpacked by a worker.
      const content = `script-src 'self' 'sha256-${own}' 'wasm-unsafe-eval'; worker-src blob:; object-src 'none'; base-uri 'none'; form-action 'none'`
      const attrs = { 'http-equiv': 'content-security-policy', content }
      return { html: html.replace(script, () => code), tags: [{ tag: 'meta', attrs, injectTo: 'head-prepend' }] }
    },
  },
}

/** Pop-ups take and give back the focus, wheels answer to keys: templates that name these controls get the shell's. */
function ownControls(name: string) {
  if (name === 'VanPopup') return { from: here('src/shell/Popup.vue') }
  if (/^Van(Date|Time)?Picker$/.test(name)) return { name, from: here('src/shell/pickers.ts') }
  return undefined
}

/** No foreign page shows the cashier in a frame, or leads a window elsewhere that it has opened the mall in. */
const headers = {
  'content-security-policy': "frame-ancestors 'self'",
  'cross-origin-opener-policy': 'same-origin',
}

/** The demo mall answers beside the client, in the same server. */
const mall: Plugin = {
  name: 'mall',
  // Half a new mall would find its goods and orders in the other half already: a change starts all of it anew.
  hotUpdate({ modules }) {
    if (this.environment.name === 'ssr' && modules.length) this.environment.moduleGraph.invalidateAll()
  },
  configResolved({ command, env, logger }) {
    if (env.MALL_API_ROOT && !/^(https?:\/)?\//.test(env.MALL_API_ROOT))
      throw new Error(`MALL_API_ROOT begins with https:// or with a slash: ${env.MALL_API_ROOT}`)
    if (command === 'build' && !env.MALL_API_ROOT)
      logger.warn('MALL_API_ROOT is not set: this client belongs to the demo mall, where payments are only played.')
  },
  configureServer(dev) {
    // With it anybody in the same network could start a program here.
    dev.middlewares.use('/__open-in-editor', (_, out) => {
      out.statusCode = 404
      out.end()
    })
    dev.middlewares.use(async (call, out, next) => {
      try {
        const { serve } = (await dev.ssrLoadModule('/mall/http.ts')) as typeof import('./mall/http.ts')
        await serve(call, out, next)
      } catch (error) {
        // Also a slip in the mall's code: the server waits for the next change.
        next(error)
      }
    })
    const list = dev.printUrls
    dev.printUrls = () => {
      list()
      if (dev.config.env.MALL_API_ROOT) return
      dev.config.logger.info('\n  登录: 手机号 13800000001, 密码 123456。短信验证码会显示在这里。\n')
    }
  },
}

export default defineConfig({
  // The built client runs in any folder of a web server.
  base: './',
  // Nor one that `.env.local` names, also where they start a server of their own.
  envDir: process.env.VITEST || process.env.ORVANE_BUILT ? false : undefined,
  plugins: [
    // A comment beside the root of a template would hide that root from the styles of who uses it.
    vue({ template: { compilerOptions: { comments: false, runtimeModuleName: '@/shell/drawing' } } }),
    rpx,
    iconFont,
    controlSizes,
    shorterVue,
    readyFunctions,
    fetchFiles,
    policy,
    mall,
    components({ dirs: [], dts: false, resolvers: [ownControls, VantResolver()] }),
  ],
  envPrefix: ['VITE_', 'MALL_'],
  // Nothing here, nor in the controls, is written with Vue's options: a tenth of Vue less.
  define: { __VUE_OPTIONS_API__: 'false', __VERSION__: JSON.stringify(client.version) },
  resolve: { alias: { '@': here('src') } },
  // Found while the first page is being used, the controls would make it load again.
  optimizeDeps: { include: ['vant/es'] },
  server: { headers },
  preview: { headers },
  build: {
    target: 'es2022',
    cssTarget: ['chrome85', 'safari15.4'],
    modulePreload: {
      polyfill: false,
      // Also one that stands alone has to be here before it is imported.
      resolveDependencies: (file, deps, { hostType }) => (deps.length || hostType === 'html' ? deps : [file]),
    },
    // The first script names many of them: without words it is smaller.
    rolldownOptions: { output: { hashCharacters: 'base36', chunkFileNames: 'assets/[hash].js' } },
    assetsInlineLimit: 2048,
    chunkSizeWarningLimit: 700,
  },
  test: {
    // Elsewhere a test that fails now and then shall be seen.
    retry: process.env.CI ? 1 : 0,
    env: { TZ: 'Asia/Shanghai', NODE_ENV: 'development' },
    // A worker reads the client and the mall once, and runs them anew for each file: half the work of new workers.
    isolate: false,
    setupFiles: 'tests/fresh.ts',
    // Its styles are imported by its scripts.
    server: { deps: { inline: ['vant'] } },
    projects: [
      {
        extends: true,
        test: {
          name: 'phone',
          include: ['tests/!(roads)/**/*.test.ts'],
          environment: 'happy-dom',
          // One copy of the controls, prepared as one file: a quarter less work.
          alias: [{ find: /^vant$/, replacement: 'vant/es' }],
          deps: { optimizer: { client: { enabled: true, include: ['vant/es'] } } },
          testTimeout: 300_000,
          hookTimeout: 60_000,
        },
      },
      {
        extends: true,
        test: {
          name: 'roads',
          include: ['tests/roads/*.test.ts'],
          globalSetup: 'tests/roads/build.ts',
          testTimeout: 900_000,
          hookTimeout: 300_000,
        },
      },
    ],
  },
})
