// Checks three rules for the code in src:
// - A component's styles are scoped, nested in a class of its name, and change nothing outside it but Vant's controls.
// - A component's purpose stands above its imports. Further down, editors would show it as the description of that code.
// - Areas don't import from each other. What two of them need belongs to families, shared or server.
import { readdirSync, readFileSync } from 'node:fs'
import { basename, join } from 'node:path/posix'

/** With slashes on Windows, too. */
const filesIn = folder => readdirSync(folder, { recursive: true }).map(name => name.replaceAll('\\', '/'))

const pieces = ['style', 'pieces']
  .map(name => readFileSync(`src/shell/${name}.css`, 'utf8'))
  .join('\n')
  .match(/(?<=^\.)(?!van-)[\w-]+/gm)
  .join('|')
const foreign = ['RichText', 'MapView'] // They show HTML and maps that aren't drawn by Vue.

for (const file of filesIn('src').filter(name => name.endsWith('.vue'))) {
  const name = basename(file, '.vue')
  const own = name.replace(/\B[A-Z]/g, '-$&').toLowerCase()
  const rules = [
    [/^<style(?! scoped>)/, 'write <style scoped>'],
    [new RegExp(`^(?!\\.${own}[\\s,-])[^\\s<}/@]`), `nest this in .${own}`],
    [new RegExp(`\\.(${pieces})(?![\\w-]).*[{,]$`), 'a shared piece: give the element a class of its own as well'],
    [foreign.includes(name) ? /^$(?=.)/ : /:deep\((?!\.van-)/, "reaches into another component's inside"],
  ]
  const text = readFileSync(`src/${file}`, 'utf8')
  if (/^( \*|\/\*\*).*\*\/\n(const \{[^}]*\} = )?(defineProps|usePage)\b/m.test(text)) {
    console.log(`src/${file}: what this component is for belongs above its imports, as "// …"`)
    process.exitCode = 1
  }
  const lines = text.split('\n')
  const start = lines.findIndex(line => line.startsWith('<style'))
  for (let at = start; at >= 0 && at < lines.length; at++)
    for (const [wrong, words] of rules)
      if (wrong.test(lines[at])) {
        console.log(`src/${file}:${at + 1}: ${words}`)
        process.exitCode = 1
      }
}

for (const file of filesIn('src/areas').filter(name => /\.(ts|vue)$/.test(name))) {
  const text = readFileSync(`src/areas/${file}`, 'utf8')
  for (const [, from] of text.matchAll(/(?:from |import\()'(@\/areas\/.*?|\..*?)'/g))
    if (from.startsWith('@') || !join(file, '..', from).startsWith(`${file.split('/')[0]}/`)) {
      console.log(`src/areas/${file}: imports ${from}, another area's`)
      process.exitCode = 1
    }
}
