import { readdirSync, readFileSync } from 'node:fs'
import { isAbsolute, resolve } from 'node:path'
import { runInThisContext } from 'node:vm'
import { rolldown } from 'rolldown'
import { featureOffers } from '../featureOffers.ts'

const filesCalled = (name: string, folder: string) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((path) => path.endsWith(name))
    .map((path) => resolve(folder, path).replaceAll('\\', '/'))

/** The addresses that features write out or put together, and nothing else of what they import. */
const entry = () => {
  const features = filesCalled('feature.tsx', 'modules/auth').map((path) => `${path}?offers=routes`)
  const sources = [...features, ...filesCalled('visitors.tsx', 'modules')]
  const names = sources.map((_, index) => `source${index}`)
  return `${sources.map((path, index) => `import ${names[index]} from '${path}'`).join('\n')}
    import features from 'virtual:features/routes'
    export const offers = [...features, ${names.join(', ')}]`
}

type Offers = { offers: { routes?: { path: string }[]; address?: string }[] }

/** Where pages can be opened: every route of the application, and the addresses for people outside. */
export async function offeredPaths(): Promise<string[]> {
  const bundle = await rolldown({
    input: 'offered-paths',
    platform: 'node',
    tsconfig: './tsconfig.json',
    transform: { define: { 'import.meta.env.DEV': 'false' } },
    treeshake: { moduleSideEffects: false },
    plugins: [
      {
        name: 'offered-paths',
        resolveId(source, _importer, { kind }) {
          if (source === 'offered-paths') return `\0${source}`
          // Screens are only named, and packages hold no address.
          const isOurs = isAbsolute(source) || /^[.~]\//.test(source) || source.startsWith('virtual:')
          return kind === 'dynamic-import' || !isOurs ? { id: source, external: true } : null
        },
        load(id) {
          if (id === '\0offered-paths') return entry()
          const [path = '', view] = id.split('?')
          return view ? { code: readFileSync(path, 'utf8'), moduleType: 'tsx' } : null
        },
      },
      featureOffers(),
    ],
  })
  const { output } = await bundle.generate({ format: 'iife', name: 'found' })
  await bundle.close()
  const { offers }: Offers = runInThisContext(`${output[0].code};found`)
  return offers.flatMap(({ routes = [], address: own }) => [...routes.map(({ path }) => path), ...(own ? [own] : [])])
}
