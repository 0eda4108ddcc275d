// Checks the types of everything, or of one area alone with its file in the demo mall: npm run types -- live
import { spawnSync } from 'node:child_process'
import { existsSync, mkdirSync, writeFileSync } from 'node:fs'

const areas = process.argv.slice(2)
let project = 'tsconfig.json'
if (areas.length) {
  const include = areas.flatMap(area => {
    if (!existsSync(`src/areas/${area}`) && !existsSync(`src/${area}`)) throw new Error(`no area or folder ${area}`)
    return [
      `../src/areas/${area}`,
      `../src/${area}`,
      `../mall/${area}.ts`,
      `../mall/${area}`,
      `../tests/${area}.test.ts`,
    ]
  })
  mkdirSync('.cache', { recursive: true })
  project = `.cache/types-${areas.join('-').replaceAll('/', '.')}.json`
  const shared = ['../src/shell/*.d.ts', '../src/*.d.ts']
  writeFileSync(project, JSON.stringify({ extends: '../tsconfig.json', include: [...include, ...shared] }))
}
const { status } = spawnSync('npx', ['vue-tsc', '--noEmit', '--project', project], { stdio: 'inherit' })
process.exit(status ?? 1)
