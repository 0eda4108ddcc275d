// Checks that read-reply.ts turns each field of a reply into what its type in src/server says.
import { readdirSync, readFileSync } from 'node:fs'
import ts from 'typescript'

const reader = readFileSync('src/session/read-reply.ts', 'utf8')
const [NUMBERS, LISTS] = ['NUMBERS', 'LISTS'].map(
  name => new RegExp(new RegExp(`const ${name} =\\s*/(.*)/`).exec(reader)[1]),
)
const program = ts.createProgram(
  readdirSync('src/server').map(name => `src/server/${name}`),
  {
    strict: true,
    target: 99,
    module: 99,
    moduleResolution: 100,
    noEmit: true,
    types: [],
    paths: { '@/*': ['./src/*'] },
  },
)
const types = program.getTypeChecker()
const wrong = new Map()
const seen = new Set()

/** Checks every field that a reply of this type can have. */
function read(type, entry) {
  if (type.isUnionOrIntersection()) return type.types.forEach(one => read(one, entry))
  if (types.isArrayType(type) || types.isTupleType(type))
    return types.getTypeArguments(type).forEach(one => read(one, entry))
  if (!(type.flags & ts.TypeFlags.Object) || seen.has(type) || type.getCallSignatures().length) return
  seen.add(type)
  for (const field of types.getPropertiesOfType(type)) {
    const own = types.getNonNullableType(types.getTypeOfSymbol(field))
    const parts = own.isUnion() ? own.types : [own]
    const is = flag => parts.every(part => part.flags & flag)
    const { name } = field
    const why =
      (is(ts.TypeFlags.NumberLike) && !NUMBERS.test(name) && 'a number by its type, left as text') ||
      (is(ts.TypeFlags.StringLike) &&
        // A text that is one of several words can't be a number.
        !parts.every(part => part.isStringLiteral() && /\D/.test(part.value)) &&
        NUMBERS.test(name) &&
        'a text by its type, made a number') ||
      (types.isArrayType(own) &&
        !(field.flags & ts.SymbolFlags.Optional) &&
        !LISTS.test(name) &&
        'a list by its type, gone when empty')
    if (why) wrong.set(`${name}: ${why}`, entry)
    read(own, entry)
  }
}

for (const file of program.getSourceFiles().filter(({ fileName }) => fileName.includes('src/server/')))
  ts.forEachChild(file, function look(node) {
    const type = ts.isCallExpression(node) && types.getTypeAtLocation(node)
    if (/^(Endpoint|Deal)$/.test(type && type.symbol?.name))
      read(types.getTypeArguments(type)[1], node.arguments[0].getText())
    ts.forEachChild(node, look)
  })

for (const [what, entry] of [...wrong].sort()) console.log(`${what} (${entry})`)
if (wrong.size) console.log('Correct NUMBERS and LISTS in src/session/read-reply.ts, or the type.')
process.exitCode = wrong.size ? 1 : 0
