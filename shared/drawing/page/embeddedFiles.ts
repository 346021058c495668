import { dataUrlOf } from '~/packages/core/files/dataUrlOf'

const fonts = new Map<string, Promise<string>>()

/** The file at an address, written out as an address that needs no request. */
export async function embeddedFile(address: string): Promise<string> {
  const answer = await fetch(new URL(address, document.baseURI))
  if (!answer.ok) throw new Error(`${address} answered ${answer.status}`)
  return dataUrlOf(await answer.blob())
}

/** Fonts are the same in every picture: each is read once. */
function embeddedFont(address: string): Promise<string> {
  const known = fonts.get(address) ?? embeddedFile(address)
  fonts.set(address, known)
  return known
}

/** Styles with the files that they name written into them. What can not be read is left out. */
export async function withEmbeddedFiles(styles: string, embed = embeddedFile, base = document.baseURI) {
  const addresses = Array.from(styles.matchAll(/url\(["']?((?!data:|#)[^"')]+)["']?\)/g), ([, address = '']) => address)
  let written = styles
  for (const address of new Set(addresses)) {
    const file = await embed(new URL(address, base).href).catch(() => 'data:,')
    written = written.replaceAll(address, file)
  }
  return written
}

let latest: { key: string; styles: Promise<string> } | undefined

/** All rules of the application, with the named fonts. Pictures that follow each other mostly want the same. */
export function applicationStyles(families: Set<string>): Promise<string> {
  const counts = Array.from(document.styleSheets, ({ cssRules }) => cssRules.length)
  const key = [...counts, ...Array.from(families).toSorted()].join()
  if (latest?.key !== key) latest = { key, styles: writeStyles(families) }
  return latest.styles
}

async function writeStyles(families: Set<string>): Promise<string> {
  const texts: Promise<string>[] = []
  for (const { cssRules, href } of document.styleSheets) {
    for (const rule of cssRules) {
      const isFont = rule instanceof CSSFontFaceRule
      const family = isFont && rule.style.getPropertyValue('font-family').replaceAll(/["']/g, '')
      if (!isFont) texts.push(Promise.resolve(rule.cssText))
      else if (family && families.has(family))
        texts.push(withEmbeddedFiles(rule.cssText, embeddedFont, href ?? undefined))
    }
  }
  return (await Promise.all(texts)).join('\n')
}
