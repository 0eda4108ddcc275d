import { mkdirSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import { Features, transform } from 'lightningcss'
import components from 'unplugin-vue-components/vite'
import { minifySync, normalizePath, type Plugin } from 'vite'
import { defineConfig } from 'vitest/config'
import client from './package.json' with { type: 'json' }

// Tests order and pay: always at the demo mall, whatever this machine's settings say.
if (process.env.VITEST) {
  for (const name of Object.keys(process.env)) if (name.startsWith('MALL_')) delete process.env[name]
  Object.assign(process.env, { MALL_API_ROOT: '', MALL_ID: '1' })
}

/** With slashes on Windows, too: some of these paths become part of scripts. */
const pathTo = (path: string) => normalizePath(fileURLToPath(new URL(path, import.meta.url)))

/**
 * Turns lengths for a phone of 750 rpx into rem: the root's font size follows the phone's width. Also resolves nested
 * rules: Vue's scoped styles would apply some of them to the wrong element.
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

/** Moves Vant's icon font, three quarters of its CSS, into a file of its own. */
const iconFont: Plugin = {
  name: 'icon-font',
  enforce: 'pre',
  // The dev server would take the new file for a change.
  apply: 'build',
  transform: {
    filter: { id: /vant\/es\/icon\/index\.css$/ },
    handler(css) {
      const font = /src:\s*url\("?data:font\/woff2;[^,]*,([^)"]+)"?\)[^;}]*/
      const [, base64] = font.exec(css) ?? this.error('the icon font is not where it was')
      mkdirSync(pathTo('.cache'), { recursive: true })
      writeFileSync(pathTo('.cache/icons.woff2'), Buffer.from(base64!, 'base64'))
      return css.replace(font, `src:url("${pathTo('.cache/icons.woff2')}") format("woff2")`)
    },
  },
}

/**
 * Turns Vant's px, which are meant for a phone of 375 px, into rem, so that its controls grow with the page. Not 1px
 * lines.
 */
const controlSizes: Plugin = {
  name: 'control-sizes',
  enforce: 'pre',
  transform: {
    filter: { id: /vant\/es\/.*\.css$/ },
    handler: css =>
      css.replace(/(?<!max-width:|\d)(\d*\.?\d+)px\b/g, (px, n) => (n === '1' ? px : `${+(n / 50).toFixed(4)}rem`)),
  },
}

/**
 * Adds a line that makes Chromium compile all functions while a file is loaded, not with the first tap that needs them.
 */
const readyFunctions: Plugin = {
  name: 'ready-functions',
  apply: 'build',
  generateBundle: {
    // Last, since the line has to be the first one.
    order: 'post',
    handler(_, files) {
      for (const file of Object.values(files))
        if (file.type === 'chunk') file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
    },
  },
}

const fetchFilesPath = pathTo('src/shell/fetch-files.ts')

/** Replaces the bundler's wrapper around `import()`, so that lost scripts can be loaded again: see fetch-files.ts. */
const fetchFiles: Plugin = {
  name: 'fetch-files',
  enforce: 'pre',
  apply: 'build',
  resolveId: { filter: { id: /vite\/preload-helper/ }, handler: () => fetchFilesPath },
  generateBundle() {
    if (!this.getModuleInfo(fetchFilesPath)) this.error('what the bundler puts around `import()` has another name')
  },
}

/** Makes index.html smaller: the bundler leaves its script and comments as they are. */
const smallDocument: Plugin = {
  name: 'small-document',
  apply: 'build',
  transformIndexHtml: html =>
    html
      .replace(/<!--.*-->\s*/g, '')
      .replace(
        /(?<=<script>)[^]*?(?=<\/script>)/,
        script => minifySync('head.js', script, { compress: { target: 'es2017' } }).code,
      ),
}

/** Templates that use these controls of Vant get the shell's versions, which add focus and keyboard support. */
function ownControls(name: string) {
  if (name === 'VanPopup') return { from: pathTo('src/shell/Popup.vue') }
  if (/^Van(Date|Time)?Picker$/.test(name)) return { name, from: pathTo('src/shell/pickers.ts') }
  // A field may be typed in before the services have loaded: "12,50" would become 1250.
  if (name === 'VanField')
    return {
      name: 'Field',
      from: 'vant/es',
      sideEffects: ['vant/es/field/style/index', pathTo('src/shell/keyboard.ts')],
    }
  return undefined
}

/** Other sites can't show the client in a frame, nor redirect a window in which they have opened it. */
const headers = {
  'content-security-policy': "frame-ancestors 'self'",
  'cross-origin-opener-policy': 'same-origin',
}

/** Runs the demo mall in the client's dev server. */
const mall: Plugin = {
  name: 'mall',
  // A change reloads the whole mall: parts of two versions wouldn't fit together.
  hotUpdate({ modules }) {
    if (this.environment.name === 'ssr' && modules.length) this.environment.moduleGraph.invalidateAll()
  },
  configResolved({ command, env, logger }) {
    if (env.MALL_API_ROOT && !/^(https?:\/)?\/\S*$/.test(env.MALL_API_ROOT))
      throw new Error(`MALL_API_ROOT begins with https:// or with a slash and has no blanks: ${env.MALL_API_ROOT}`)
    if (!/^\d+$/.test(env.MALL_ID ?? '1')) throw new Error(`MALL_ID is a whole number: ${env.MALL_ID}`)
    if (!/^(-?[\d.]+, *-?[\d.]+)?$/.test(env.MALL_BOOKING_POSITION ?? ''))
      throw new Error(`MALL_BOOKING_POSITION looks like 30.2755,120.1262: ${env.MALL_BOOKING_POSITION}`)
    if (command === 'build' && !env.MALL_API_ROOT)
      logger.warn('MALL_API_ROOT is not set: this client belongs to the demo mall, where payments are only played.')
  },
  configureServer(dev) {
    // Removed: anybody in the same network could start an editor with it.
    dev.middlewares.use('/__open-in-editor', (_, out) => {
      out.statusCode = 404
      out.end()
    })
    const load = () => dev.ssrLoadModule('/mall/http.ts') as Promise<typeof import('./mall/http.ts')>
    dev.httpServer?.on('upgrade', async (call, socket, head) => (await load()).serveSocket(call, socket, head))
    dev.middlewares.use(async (call, out, next) => {
      try {
        const { serve } = await load()
        await serve(call, out, next)
      } catch (error) {
        // The mall's code may have an error: the server goes on.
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
  // The built client works in any folder of a web server.
  base: './',
  // Tests ignore `.env.local`, too, also in servers that they start.
  envDir: process.env.VITEST || process.env.ORVANE_BUILT ? false : undefined,
  plugins: [
    // Without comments: with one beside its root element, a component wouldn't get its parent's scoped styles.
    vue({ template: { compilerOptions: { comments: false, runtimeModuleName: '@/shell/drawing' } } }),
    rpx,
    iconFont,
    controlSizes,
    readyFunctions,
    fetchFiles,
    smallDocument,
    mall,
    components({ dirs: [], dts: false, resolvers: [ownControls, VantResolver()] }),
  ],
  envPrefix: ['VITE_', 'MALL_'],
  // Neither the client nor Vant uses Vue's options API: that saves a tenth of Vue.
  define: { __VUE_OPTIONS_API__: 'false', __VERSION__: JSON.stringify(client.version) },
  resolve: { alias: { '@': pathTo('src') } },
  // Otherwise the dev server would find Vant later, and reload the page.
  optimizeDeps: { include: ['vant/es'] },
  server: { headers },
  preview: { headers },
  build: {
    target: 'es2022',
    cssTarget: ['chrome90', 'safari15.4'],
    modulePreload: {
      polyfill: false,
      // Also for scripts without dependencies: fetch-files.ts has to load every script itself.
      resolveDependencies: (file, deps, { hostType }) => (deps.length || hostType === 'html' ? deps : [file]),
    },
    rolldownOptions: {
      output: {
        // Short names: the first script lists many of them.
        hashCharacters: 'base36',
        chunkFileNames: 'assets/[hash].js',
        codeSplitting: {
          groups: [
            // Home's parts stay in the first script.
            { name: 'start', tags: ['$initial'], priority: 1 },
            // The product page has ninety parts: in one file they load in half the time. Other pages share many of them.
            { name: 'goods', test: /\/(page-table\.ts|GoodsPage\.vue)$/ },
          ],
        },
      },
    },
    assetsInlineLimit: 2048,
    chunkSizeWarningLimit: 700,
  },
  test: {
    // No retries while developing: unstable tests have to be noticed.
    retry: process.env.CI ? 1 : 0,
    env: { TZ: 'Asia/Shanghai', NODE_ENV: 'development' },
    // Test files share workers, which takes half the time. tests/fresh.ts resets the modules for each file.
    isolate: false,
    execArgv: [
      // A worker that may take more clears up later: it would fill gigabytes.
      '--max-old-space-size=1024',
      // From 25 on, Node has a store of its own, which would hide the phone's.
      ...(process.allowedNodeEnvironmentFlags.has('--webstorage') ? ['--no-webstorage'] : []),
    ],
    setupFiles: 'tests/fresh.ts',
    // Its scripts import CSS, which Node can't.
    server: { deps: { inline: ['vant'] } },
    projects: [
      {
        extends: true,
        test: {
          name: 'phone',
          include: ['tests/!(roads)/**/*.test.ts'],
          environment: 'happy-dom',
          // Vant as one prepared file: that saves a quarter of the time.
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
