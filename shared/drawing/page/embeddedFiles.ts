import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import { fetchFile } from '~/shared/drawing/media/fetchFile'

const fonts = new Map<string, Promise<string>>()

/** The file at an address, written out as an address that needs no request. */
export async function embeddedFile(address: string): Promise<string> {
  return dataUrlOf(await (await fetchFile(address)).blob())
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

/** None where a sheet of another site lets no page read it. */
function readableRules(sheet: CSSStyleSheet): CSSRule[] {
  try {
    return Array.from(sheet.cssRules)
  } catch {
    return []
  }
}

let latest: { key: string; styles: Promise<string> } | undefined

/** All rules of the application, with the named fonts. Pictures that follow each other mostly want the same. */
export function applicationStyles(families: Set<string>): Promise<string> {
  const counts = Array.from(document.styleSheets, (sheet) => readableRules(sheet).length)
  const key = [...counts, ...Array.from(families).toSorted()].join()
  if (latest?.key !== key) latest = { key, styles: writeStyles(families) }
  return latest.styles
}

async function writeStyles(families: Set<string>): Promise<string> {
  const texts: Promise<string>[] = []
  for (const sheet of document.styleSheets) {
    const { href } = sheet
    for (const rule of readableRules(sheet)) {
      const isFont = rule instanceof CSSFontFaceRule
      const family = isFont && rule.style.getPropertyValue('font-family').replaceAll(/["']/g, '')
      if (!isFont) texts.push(Promise.resolve(rule.cssText))
      else if (family && families.has(family))
        texts.push(withEmbeddedFiles(rule.cssText, embeddedFont, href ?? undefined))
    }
  }
  return (await Promise.all(texts)).join('\n')
}
