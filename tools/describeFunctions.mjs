import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { relative, sep } from 'node:path'

const hashOf = (text) => createHash('sha256').update(text).digest('hex')

/** The places in a text that call a function, by its name. */
const named =
  /(?:callFunction|callAsVisitor|invoke|omnarFetch)(?:<[^>()]{0,80}>)?\(\s*['"`]([\w-]+)|functions\/v1\/([\w-]+)/g

/** How many files of the application call each function. */
function countCallers() {
  const callers = new Map()
  const files = ['app', 'modules', 'packages', 'shared'].flatMap((folder) =>
    readdirSync(folder, { recursive: true, withFileTypes: true }),
  )
  for (const { parentPath, name } of files) {
    if (!/\.tsx?$/.test(name) || name.includes('.test.')) continue
    const text = readFileSync(`${parentPath}/${name}`, 'utf8')
    const called = new Set(Array.from(text.matchAll(named), ([, first, second]) => first ?? second))
    for (const slug of called) callers.set(slug, (callers.get(slug) ?? 0) + 1)
  }
  return callers
}

/** A built file with all that it brings along. */
function withImports(first, chunks) {
  const found = new Set([first])
  for (const name of found) {
    const { imports, dynamicImports } = chunks.get(name)
    for (const next of [...imports, ...dynamicImports]) if (chunks.has(next)) found.add(next)
  }
  return [...found]
}

/** Settings and checks of keys name the services, too, and ask them for no work. */
const asksAi = /process\.env\.AI_GATEWAY_URL|api\.elevenlabs\.io\/v1\/(?!user\b)/
const isLogged = /insert into ai_usage_log/

/** Whether a function asks AI, and whether that leaves a trace, as all that it needs says. */
function aiLogging(codes) {
  if (!codes.some((code) => asksAi.test(code))) return 'none'
  return codes.some((code) => isLogged.test(code)) ? 'logged' : 'missing'
}

/** What stands above the function in its file, as one line. */
const aboutOf = (source) =>
  /\/\*\*((?:[^*]|\*(?!\/))*)\*\/\s*export default/
    .exec(source)?.[1]
    .replaceAll(/\s*\n\s*\* ?/g, ' ')
    .trim() ?? null

/**
 * What the server keeps of each edge function of a build, so that it can be read and run again later: the files that it was made
 * from and those that it became, with their hashes.
 */
export function describeFunctions(output) {
  const chunks = new Map(output.filter(({ type }) => type === 'chunk').map((chunk) => [chunk.fileName, chunk]))
  const files = {}
  for (const [name, { code }] of chunks) files[name] = code.replace(/\n?\/\/# sourceMappingURL=.*\s*$/, '\n')
  const hashes = new Map(Object.entries(files).map(([name, code]) => [name, hashOf(code)]))
  const callers = countCallers()
  const sources = {}
  const functions = [...chunks.values()].flatMap((chunk) => {
    const slug = /^functions\/(.+)\.js$/.exec(chunk.fileName)?.[1]
    if (!slug || !chunk.facadeModuleId) return []
    const pathOf = (id) => relative(process.cwd(), id).split(sep).join('/')
    const own = pathOf(chunk.facadeModuleId)
    const built = withImports(chunk.fileName, chunks)
    const parts = built.flatMap((name) => chunks.get(name).moduleIds.map(pathOf))
    const shared = parts.filter((path) => path.startsWith('backend/functions/') && path !== own && path.endsWith('.ts'))
    const made = [own, ...new Set(shared.toSorted())]
    for (const path of made) sources[path] ??= readFileSync(path, 'utf8')
    return {
      slug,
      category: own.split('/')[2],
      about: aboutOf(sources[own]),
      hash: hashOf(built.map((name) => name + hashes.get(name)).join()),
      source_hash: hashOf(made.map((path) => path + sources[path]).join()),
      sources: made,
      files: built,
      callers: callers.get(slug) ?? 0,
      ai_logging: aiLogging(built.map((name) => files[name])),
    }
  })
  const kept = new Set(functions.flatMap((one) => one.files))
  return {
    // Also of what is said of them: who calls a function may change without it.
    build: hashOf(JSON.stringify(functions)).slice(0, 16),
    functions,
    sources,
    files: Object.fromEntries(Object.entries(files).filter(([name]) => kept.has(name))),
  }
}
