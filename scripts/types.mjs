// Checks the types of everything, or of one area alone with its demo mall and its tests: npm run types -- live
import { spawnSync } from 'node:child_process'
import { existsSync, mkdirSync, writeFileSync } from 'node:fs'

const areas = process.argv.slice(2)
let project = 'tsconfig.json'
if (areas.length) {
  const folders = areas.flatMap(area => {
    // Besides areas: any folder of src, as "shared/goods".
    const found = [`src/areas/${area}`, `src/${area}`, `mall/${area}`, `tests/${area}`].filter(existsSync)
    if (!found.length) throw new Error(`no area or folder ${area}`)
    return found.map(folder => `../${folder}`)
  })
  mkdirSync('.cache', { recursive: true })
  project = `.cache/types-${areas.join('-').replaceAll('/', '.')}.json`
  writeFileSync(project, JSON.stringify({ extends: '../tsconfig.json', include: [...folders, '../src/**/*.d.ts'] }))
}
const vueTsc = 'node_modules/vue-tsc/bin/vue-tsc.js'
const { status } = spawnSync('node', [vueTsc, '--noEmit', '--project', project], { stdio: 'inherit' })
process.exit(status ?? 1)
