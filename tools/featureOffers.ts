import { readdirSync, readFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { type ESTree, parseSync } from 'rolldown/utils'
import type { Plugin } from 'vite'
import { firstPlaces, isForOperators } from '../shared/nav/places.ts'

/** The fields of an entry that are written out, such as `section: 'home'`. */
type Words = Record<string, unknown>
/** Which entries of an offer a view shows, and which of their fields. An offer without a rule is left out. */
type View = Record<string, { entries?: (words: Words) => boolean; fields?: (name: string, words: Words) => boolean }>

/** What an entry shows once its section is open. */
const isShown = (field: string) =>
  ['label', 'icon', 'count', 'below', 'panel', 'group', 'description', 'keywords'].includes(field)

/** What is loaded of all features before the first page. */
const start: View = {
  routes: { entries: ({ path }) => !isForOperators(String(path)) },
  areas: {},
  editors: {},
  navigation: { fields: (field, entry) => !isShown(field) || 'opensCatchUp' in entry || 'countsNews' in entry },
  records: { fields: (field) => field === 'kind' || field === 'href' },
  parts: { entries: ({ place }) => firstPlaces.includes(String(place)) },
}
/** What is loaded with the first page for people who run the platform. */
const operators: View = { routes: { entries: ({ path }) => isForOperators(String(path)) } }
/** What the pages for people outside take: they load no more of a feature than its view of a project. */
const visitors: View = { projects: { fields: (field) => field === 'kinds' || field === 'shown' } }
const panelOf = (id: string): View => ({
  navigation: {
    entries: ({ section }) => section === id,
    // Only the panel of the settings has a search of its own.
    fields: (field) => (field === 'keywords' ? id === 'settings' : isShown(field) || field === 'href'),
  },
})

type Property = ESTree.ObjectExpression['properties'][number]
const nameOf = (property: Property) =>
  property.type === 'Property' && property.key.type === 'Identifier' ? property.key.name : undefined

const wordsOf = ({ properties }: ESTree.ObjectExpression): Words =>
  Object.fromEntries(
    properties.map((property) => [
      nameOf(property),
      property.type === 'Property' && property.value.type === 'Literal' ? property.value.value : undefined,
    ]),
  )

/** The source of a `feature.tsx` without what the view leaves out; nothing where that is all of it. */
function seenBy(view: View, source: string): string | undefined {
  const dropped: ESTree.Span[] = []
  let isEmpty = true
  const { program } = parseSync('feature.tsx', source)
  const exported = program.body.find((node) => node.type === 'ExportDefaultDeclaration')?.declaration
  const offers = exported?.type === 'CallExpression' ? exported.arguments[0] : undefined
  if (offers?.type !== 'ObjectExpression') return source
  for (const offer of offers.properties) {
    const rule = view[nameOf(offer) ?? '']
    if (!rule || offer.type !== 'Property') {
      dropped.push(offer)
      continue
    }
    const entries = offer.value.type === 'ArrayExpression' ? offer.value.elements : []
    if (entries.length === 0) isEmpty = false
    for (const entry of entries) {
      const words = entry?.type === 'ObjectExpression' ? wordsOf(entry) : {}
      if (entry && rule.entries?.(words) === false) {
        dropped.push(entry)
        continue
      }
      isEmpty = false
      if (entry?.type !== 'ObjectExpression' || !rule.fields) continue
      for (const field of entry.properties) {
        const name = nameOf(field)
        if (name && !rule.fields(name, words)) dropped.push(field)
      }
    }
  }
  if (isEmpty) return undefined
  // Lines stay where they are, so that errors name the right ones.
  return dropped.reduce((text, { start, end }) => {
    const after = /^\s*,/.exec(text.slice(end))?.[0].length ?? 0
    return text.slice(0, start) + text.slice(start, end + after).replace(/[^\n]/g, ' ') + text.slice(end + after)
  }, source)
}

const files = () =>
  ['modules', 'app/src']
    .flatMap((folder) => readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((path) => join(folder, path)))
    // The ways in come with the first script of all.
    .filter((path) => path.endsWith('feature.tsx') && !path.startsWith(join('modules', 'auth')))
    .map((path) => ({ path: resolve(path).replaceAll('\\', '/'), source: readFileSync(path, 'utf8') }))

const name = 'virtual:features/'

/**
 * Splits what features offer by when it is needed: `virtual:features/start` holds what the first page takes from all of
 * them, `virtual:features/operators` the pages for operators, `virtual:features/panels` the entries of each section as it shows them, `virtual:features/visitors` how projects are
 * shown, `virtual:features/all` everything, and any other name one offer, as `virtual:features/tiles`. Features know nothing of this.
 */
export function featureOffers(): Plugin {
  const viewOf = (id: string): View => {
    if (id === 'start') return start
    if (id === 'operators') return operators
    if (id === 'visitors') return visitors
    return id.startsWith('panel-') ? panelOf(id.replace('panel-', '')) : { [id]: {} }
  }
  return {
    name: 'feature-offers',
    enforce: 'pre',
    resolveId: { filter: { id: /^virtual:features\// }, handler: (id) => `\0${id}` },
    load: {
      // oxlint-disable-next-line no-control-regex
      filter: { id: /^\0virtual:features\// },
      handler(id) {
        const wanted = id.slice(name.length + 1)
        if (wanted === 'panels') {
          const sections = new Set(files().flatMap(({ source }) => source.match(/(?<=\bsection: ')\w+/g) ?? []))
          const panels = [...sections].map((section) => `${section}: () => import('${name}panel-${section}')`)
          return `export default { ${panels.join(', ')} }`
        }
        const query = wanted === 'all' ? '' : `?offers=${wanted}`
        const found = files().filter(({ source }) => wanted === 'all' || seenBy(viewOf(wanted), source))
        const imports = found.map(({ path }, index) => `import feature${index} from '${path}${query}'`)
        return `${imports.join('\n')}\nexport default [${found.map((_, index) => `feature${index}`).join(', ')}]`
      },
    },
    transform: {
      filter: { id: /feature\.tsx\?offers=/ },
      handler: (source, id) => seenBy(viewOf(id.split('?offers=')[1] ?? ''), source),
    },
    hotUpdate({ file }) {
      if (!file.endsWith('feature.tsx')) return undefined
      this.environment.moduleGraph.invalidateAll()
      this.environment.hot.send({ type: 'full-reload' })
      return []
    },
  }
}
