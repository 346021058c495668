import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import { workspaceFonts } from './workspaceFonts'
import { fontFamiliesOf, fontStylesheet } from '~/packages/core/documents/webFonts'

const usual = ['Golos Text', 'Funnel Display']
/** Letters that few texts need, in files of their own. */
const isForOthers = /latin-ext|cyrillic|greek|vietnamese|hebrew|arabic/

const files = new Map<string, Promise<string>>()

function asData(address: string): Promise<string> {
  const known = files.get(address)
  if (known) return known
  const reading = fetch(address).then(async (answer) => dataUrlOf(await answer.blob()))
  files.set(address, reading)
  return reading
}

/** The workspace's own files among the families of a text. */
async function ownRules(families: ReadonlySet<string>): Promise<string[]> {
  const own = (await workspaceFonts()).filter(({ name, url }) => url && families.has(name))
  return Promise.all(
    own.map(async ({ name, url = '', weight, style }) => {
      const look = `font-weight:${weight ?? 400};font-style:${style ?? 'normal'}`
      return `@font-face{font-family:${JSON.stringify(name)};${look};src:url(${await asData(url)})}`
    }),
  )
}

let sheet: Promise<string> | undefined

/** The fonts of a text, or of markup with its styles, as rules that need nothing else, as a picture is drawn of them. Nothing where they are not to be had. */
export async function fontRulesFor(text: string): Promise<string | undefined> {
  const named = Array.from(text.matchAll(/font-family:([^;"}]+)/g), ([, list = '']) =>
    fontFamiliesOf(list.replaceAll('&quot;', '"')),
  )
  const families = new Set([...usual, ...named.flatMap((list) => list ?? [])])
  const address = new URL(fontStylesheet('Golos Text'), location.href)
  try {
    const rules = await (sheet ??= fetch(address).then((answer) => answer.text()))
    const wanted = Array.from(rules.matchAll(/@font-face\s*\{[^}]*\}/g), ([rule]) => rule).filter((rule) => {
      const family = /font-family:\s*['"]?([^'";]+)/.exec(rule)?.[1] ?? ''
      return families.has(family) && !isForOthers.test(rule)
    })
    const whole = wanted.map(async (rule) => {
      const file = /url\(['"]?([^'")]+)/.exec(rule)?.[1]
      return file ? rule.replace(file, await asData(new URL(file, address).href)) : ''
    })
    return (await Promise.all([...whole, ownRules(families)])).flat().join('\n')
  } catch (error) {
    sheet = undefined
    console.warn('[thumbnail] fonts could not be read:', error)
    return undefined
  }
}
