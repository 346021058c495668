import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path/posix'
import { parseSync, Visitor } from 'rolldown/utils'

/** What the server loads. Strangers choose how long the texts are that it reads. */
const folders = ['backend', 'packages']
/** Patterns that are known to look at each place of a text about once, one mark a line. */
const judgedFile = 'tools/patterns/judged.txt'
/** What bounds the others: a file, below it patterns, and below them the reason. */
const boundedFile = 'tools/patterns/bounded.txt'

const linesOf = (file) => (existsSync(file) ? readFileSync(file, 'utf8').split('\n').filter(Boolean) : [])
const markOf = (pattern) => createHash('sha256').update(pattern).digest('hex').slice(0, 12)

/** Only what repeats can take long. Of the other files nothing has to be parsed. */
const mayRepeat = /(?:[(,=:[!&|?{};>]|return)\s*\/(?![/*])[^\n]*[*+{][^\n]*\/|\bRegExp\(/

const repeats = (pattern) => /[*+{]/.test(pattern.replace(/\\[pu]\{/gi, ''))

/** The patterns of a file, and the places where it puts one together. */
function patternsIn(file) {
  const source = readFileSync(file, 'utf8')
  if (!mayRepeat.test(source)) return []
  const found = []
  const add = (node, what) => found.push({ file, line: source.slice(0, node.start).split('\n').length, ...what })
  const addMade = (node) => {
    if (node.callee.name !== 'RegExp') return
    add(node, { pattern: source.slice(node.start, node.end).replace(/\s+/g, ' ') })
  }
  const visitor = new Visitor({
    Literal(node) {
      if (node.regex && repeats(node.regex.pattern)) add(node, { pattern: node.raw, regex: node.regex })
    },
    NewExpression: addMade,
    CallExpression: addMade,
  })
  visitor.visit(parseSync(file, source).program)
  return found
}

/** "backend/a.ts /a+$/" for each pattern that something else bounds. */
function readBounded() {
  const bounded = new Set()
  let file = ''
  for (const line of linesOf(boundedFile)) {
    if (!line.startsWith(' ')) file = line
    else if (!line.startsWith('    ')) bounded.add(`${file} ${line.trim()}`)
  }
  return bounded
}

/** What is wrong with a pattern, with a text that shows it. Nothing where twice the text takes twice as long. */
async function judge({ pattern, flags }) {
  // The other ways need Java, or a program for this kind of machine.
  process.env.RECHECK_BACKEND = 'pure'
  const { check } = await import('recheck')
  const { status, complexity, attack, error } = await check(pattern, flags, { timeout: 60_000 })
  if (status === 'safe') return ''
  if (status === 'unknown') return `can't be judged (${error.kind}). Write it more simply`
  const times = complexity.type === 'polynomial' ? `${2 ** complexity.degree} times` : 'many times'
  return `takes ${times} as long for twice the text, such as ${attack.pattern}`
}

const files = folders
  .flatMap((folder) => readdirSync(folder, { recursive: true }).map((path) => join(folder, path.replaceAll('\\', '/'))))
  .filter((path) => /(?<!\.test)\.tsx?$/.test(path) && !path.startsWith('backend/sample/'))
const patterns = files.flatMap(patternsIn)

const bounded = readBounded()
const judged = new Set(linesOf(judgedFile))
const kept = new Set()
const faults = []
for (const one of patterns) {
  const place = `${one.file} ${one.pattern}`
  const mark = markOf(one.pattern)
  if (bounded.has(place)) continue
  if (!one.regex) faults.push(`${one.file}:${one.line} ${one.pattern} is put together, and has to be read by hand`)
  else if (judged.has(mark) || kept.has(mark)) kept.add(mark)
  else {
    const fault = await judge(one.regex)
    if (fault) faults.push(`${one.file}:${one.line} ${one.pattern} ${fault}`)
    else kept.add(mark)
  }
}
const present = new Set(patterns.map(({ file, pattern }) => `${file} ${pattern}`))
const gone = [...bounded].filter((place) => !present.has(place))
if (faults.length) {
  const ways = 'Look at each place of a text once, or limit its length and name the limit in'
  console.log([...faults, `${ways} ${boundedFile}`].join('\n'))
}
if (gone.length) console.log(`${boundedFile} names what is no longer there:\n${gone.join('\n')}`)

const text = [...kept].toSorted().join('\n') + '\n'
if (kept.size !== judged.size || [...kept].some((mark) => !judged.has(mark))) writeFileSync(judgedFile, text)
process.exit(faults.length + gone.length ? 1 : 0)
