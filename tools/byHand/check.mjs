import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path/posix'
import { parseSync, Visitor } from 'rolldown/utils'

/** Where it was done before, and how often. Nobody adds to it: what is done otherwise now leaves the list by itself. */
const listFile = 'tools/byHand/earlier.txt'

/** Fields that are kept together under a name that says so, or set by their own. The form of a file is none. */
const keptFields =
  /\bconst \[(?:form|values|fields), set(?:Form|Values|Fields)\] = useState(?!(?:<\w*Form>)?\('|<\w*Form>\()|\bset[A-Z]\w*\((?:\(?\w+\)? => \()?\{ \.\.\.\w+, \[(?:name|field|part|key)\]:/g

/** Functions that hand on just what the backend answers to one reading. */
function plainReads(file, source) {
  if (!source.includes('queryFn')) return 0
  let count = 0
  const visitor = new Visitor({
    Property({ key, value }) {
      if (key.name !== 'queryFn' || value.type !== 'ArrowFunctionExpression') return
      const text = source.slice(value.body.start, value.body.end)
      const isOne = text.includes('backendClient') && text.split('.throwOnError()').length === 2
      if (isOne && /(?:\breturn data|\)\s*\.data)[\s)}]*$/.test(text)) count++
    },
  })
  visitor.visit(parseSync(file, source).program)
  return count
}

/** Texts with names of a server's settings, such as "MAIL_KEY". */
function toldSettings(file, source) {
  const name = /\b[A-Z]{2,}\d*(?:_[A-Z\d]{2,})+\b/
  if (!name.test(source) || /^modules\/(operators|gateway)\//.test(file)) return 0
  let count = 0
  const visitor = new Visitor({
    CallExpression({ callee, arguments: [, english] }) {
      if (['t', 'text'].includes(callee.name) && name.test(english?.value ?? '')) count++
    },
    JSXText({ value }) {
      if (name.test(value)) count++
    },
  })
  visitor.visit(parseSync(file, source).program)
  return count
}

const screens = { folders: ['packages', 'shared', 'modules', 'app/src'], files: /(?<!\.test|\.examples)\.tsx?$/ }
const habits = {
  form: {
    ...screens,
    count: (file, source) => (file === 'shared/records/useForm.ts' ? 0 : (source.match(keptFields)?.length ?? 0)),
    advice: 'keeps a form by hand: useForm also says what is wrong in it',
  },
  read: { ...screens, count: plainReads, advice: 'reads by hand what backendQuery reads in a line' },
  money: {
    folders: ['packages', 'shared', 'modules', 'app/src', 'backend/functions', 'backend/jobs', 'backend/server'],
    files: /(?<!\.test|\.examples)\.tsx?$/,
    count: (_file, source) => source.match(/\bMath\.round\(.*\* ?100\)+ ?\/ ?100\b/g)?.length ?? 0,
    advice: 'rounds to hundredths: toCoins knows the coins of each currency. What is no money stands in the list',
  },
  setting: {
    ...screens,
    count: toldSettings,
    advice: 'names a setting of the server: MissingSettings tells it to operators alone',
  },
  line: {
    folders: ['backend/schema'],
    files: /\.sql$/,
    count: (_file, source) => source.split('\n').filter((line) => line.length > 160).length,
    advice: 'has a line of more than 160 characters',
  },
}

const lines = existsSync(listFile) ? readFileSync(listFile, 'utf8').split('\n').filter(Boolean) : []
const earlier = new Map(lines.map((line) => [line.replace(/ \d+$/, ''), Number(/\d+$/.exec(line))]))
const faults = []
const left = []
for (const [habit, { folders, files, count, advice }] of Object.entries(habits)) {
  const paths = folders
    .filter((folder) => existsSync(folder))
    .flatMap((folder) =>
      readdirSync(folder, { recursive: true }).map((path) => join(folder, path.replaceAll('\\', '/'))),
    )
  for (const file of paths.filter((path) => files.test(path)).toSorted()) {
    const found = count(file, readFileSync(file, 'utf8'))
    const known = earlier.get(`${habit} ${file}`) ?? 0
    if (found > known) faults.push(`${file} ${advice}${known > 0 ? `, ${found} times in place of ${known}` : ''}`)
    if (Math.min(found, known) > 0) left.push(`${habit} ${file} ${Math.min(found, known)}`)
  }
}
if (faults.length > 0) console.log(faults.join('\n'))
if (left.join('\n') !== lines.join('\n')) writeFileSync(listFile, left.map((line) => `${line}\n`).join(''))
process.exit(faults.length > 0 ? 1 : 0)
