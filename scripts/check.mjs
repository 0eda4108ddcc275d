// Runs all checks, most of them in parallel.
import { spawn } from 'node:child_process'
import { availableParallelism } from 'node:os'

const env = {
  // A worker for each core, but many machines have no memory for more than eight.
  VITEST_MAX_WORKERS: Math.min(8, availableParallelism()),
  ...process.env,
  FORCE_COLOR: '0',
  // Tests don't run where the machine sets NODE_ENV to production.
  NODE_ENV: 'test',
}
const started = Date.now()
let passed = 0
let failed = false

/** Runs one check. Output is printed only after a failure, in one piece, since several run at once. */
const check = (name, command, ...parts) =>
  new Promise(done => {
    const began = Date.now()
    // On Windows only the shell finds `npx`.
    const shell = process.platform === 'win32'
    const child = spawn(command, parts, { env, shell })
    let output = ''
    child.stdout.on('data', text => (output += text))
    child.stderr.on('data', text => (output += text))
    child.on('close', code => {
      const seconds = ((Date.now() - began) / 1000).toFixed(1)
      console.log(`${code ? '✗' : '✓'} ${name} (${seconds} s)`)
      if (code) console.log(output)
      failed ||= code !== 0
      passed += Number(/Tests\s.*?(\d+) passed/.exec(output)?.[1] ?? 0)
      done()
    })
  })

await Promise.all([
  check('format', 'npx', 'oxfmt', '--check'),
  check('lint', 'npx', 'oxlint'),
  check('styles', 'node', 'scripts/styles.mjs'),
  check('fields', 'node', 'scripts/fields.mjs'),
  check('templates', 'npx', 'eslint', '--cache', '--cache-location', 'node_modules/.cache/eslint', 'src'),
  check('types', 'npx', 'vue-tsc', '--noEmit', '--incremental', '--tsBuildInfoFile', '.cache/types.json'),
  check('tests', 'npx', 'vitest', 'run', '--project', 'phone'),
])
// Tests of the built client in a browser. Beside the others, they would take more memory than many machines have.
await check('browser', 'npx', 'vitest', 'run', '--project', 'roads')

console.log(`\n${Math.round((Date.now() - started) / 1000)} s in all`)
console.log(`${passed} passed, ${failed ? 'some' : 0} failed`)
process.exit(failed ? 1 : 0)
