import { hasOtherScripts, scriptFamily } from '~/packages/core/documents/scriptFamily'
import { documentFonts, fontFamiliesOf, fontStylesheet } from '~/packages/core/documents/webFonts'
import type { WorkspaceFont } from './fontLoading'

/** The families that the styles within a text name. */
export function familiesIn(text: string): Set<string> {
  // Browsers write names of several words between `&quot;`, whose own semicolon ends no list.
  const lists = text.replaceAll('&quot;', "'").matchAll(/font-family:\s*([^;"}]+)/g)
  const families = new Set(Array.from(lists, ([, list = '']) => fontFamiliesOf(list.trim()) ?? []).flat())
  if (!hasOtherScripts(text)) families.delete(scriptFamily)
  return families
}

/** What brings one of its files into a page. */
export const ruleOf = ({ name, weight, style }: WorkspaceFont, address: string) =>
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
