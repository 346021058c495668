import { hasOtherScripts, scriptFamily } from '~/packages/core/documents/scriptFamily'
import { documentFonts, fontFamiliesOf, fontStylesheet } from '~/packages/core/documents/webFonts'
import type { WorkspaceFont } from './fontLoading'
import { workspaceFonts } from './workspaceFonts'

/** The families that the styles within a text name. */
export function familiesIn(text: string): Set<string> {
  // Browsers write names of several words between `&quot;`, whose own semicolon ends no list.
  const lists = text.replaceAll('&quot;', "'").matchAll(/font-family:\s*([^;"}]+)/g)
  const families = new Set(Array.from(lists, ([, list = '']) => fontFamiliesOf(list.trim()) ?? []).flat())
  if (!hasOtherScripts(text)) families.delete(scriptFamily)
  return families
}

const ruleOf = ({ name, weight, style }: WorkspaceFont, address: string) =>
  `@font-face{font-family:${JSON.stringify(name)};font-weight:${weight ?? 400};font-style:${style ?? 'normal'};src:url("${address.replace(/["\\\n<]/g, encodeURIComponent)}");font-display:swap}`

/** What a page needs beside its text to be shown in its typefaces anywhere: style sheets, and the rules of a workspace's own files. */
export function fontsBeside(text: string, files: WorkspaceFont[]): { sheets: string[]; rules: string[] } {
  const families = familiesIn(text)
  const own = files.filter(({ name }) => families.has(name))
  const offered = ['Manrope', ...documentFonts.filter((family) => families.has(family))].map((family) =>
    fontStylesheet(family),
  )
  return {
    sheets: [...new Set([...offered, ...own.flatMap(({ sheet }) => sheet ?? [])])],
    rules: own.flatMap((file) => (file.url ? [ruleOf(file, file.url)] : [])),
  }
}

let sheet: Promise<string> | undefined

/** The rules that bring some families into another page, with files from wherever `place` puts them. It throws where they can't be had. */
export async function fontRules(
  families: ReadonlySet<string>,
  place: (address: string) => string | Promise<string>,
  isLeftOut: (rule: string) => boolean = () => false,
): Promise<string[]> {
  const address = new URL(fontStylesheet('Golos Text'), location.href)
  sheet ??= fetch(address).then((answer) => {
    if (!answer.ok) throw new Error(`The typefaces can't be had: ${answer.status}`)
    return answer.text()
  })
  const known = await sheet.catch((error: unknown) => {
    sheet = undefined
    throw error
  })
  const offered = Array.from(known.matchAll(/@font-face\s*\{[^}]*\}/g), ([rule]) => rule).filter((rule) => {
    const family = /font-family:\s*['"]?([^'";]+)/.exec(rule)?.[1] ?? ''
    return families.has(family) && !isLeftOut(rule)
  })
  const own = (await workspaceFonts()).filter(({ name }) => families.has(name))
  return Promise.all([
    ...offered.map(async (rule) => {
      const file = /url\(['"]?([^'")]+)/.exec(rule)?.[1]
      return file ? rule.replace(file, await place(new URL(file, address).href)) : ''
    }),
    ...own.flatMap((file) => (file.url ? [place(file.url)].map(async (address) => ruleOf(file, await address)) : [])),
  ])
}
