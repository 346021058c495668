import { fontStylesheet } from '~/packages/core/documents/webFonts'
import { ruleOf } from './fontsBeside'
import { workspaceFonts } from './workspaceFonts'

let sheet: Promise<string> | undefined

/** The rules that bring some families into another page, with files from wherever `place` puts them. It throws where they can't be had. */
export async function fontRules(
  families: ReadonlySet<string>,
  place: (address: string) => string | Promise<string>,
  isLeftOut: (rule: string) => boolean = () => false,
): Promise<string[]> {
  const address = new URL(fontStylesheet('Golos Text'), location.href)
  // The promise is kept, not the text, so calls that overlap share one request.
  sheet ??= fetch(address).then((answer) => {
    if (!answer.ok) throw new Error(`The typefaces can't be had: ${answer.status}`)
    return answer.text()
  })
  const known = await sheet.catch((error: unknown) => {
    // Forgets a failed request; otherwise every later call would get the same error.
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
      // Resolved against the stylesheet's address, as a relative one would point elsewhere in
      // another page.
      return file ? rule.replace(file, await place(new URL(file, address).href)) : ''
    }),
    ...own.flatMap((file) => (file.url ? [place(file.url)].map(async (address) => ruleOf(file, await address)) : [])),
  ])
}
