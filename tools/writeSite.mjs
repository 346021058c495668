import { mkdir, readFile, rename, writeFile } from 'node:fs/promises'
import { dirname, join, resolve } from 'node:path'
import { pathToFileURL } from 'node:url'

/**
 * Writes the pages of the website into its document, so that they are read before any script has run. Where one is still missing
 * the document writes it in the browser.
 */
export async function writeSite(folder, isWanted) {
  const { writePages } = await import(pathToFileURL(resolve(folder, '../site/writePages.js')).href)
  const document = await readFile(join(folder, 'site.html'), 'utf8')
  const readTexts = async (language, name) =>
    JSON.parse(await readFile(join(folder, `locales/${language}/${name}.json`), 'utf8'))
  const pages = await writePages(document, readTexts, isWanted)
  for (const [name, text] of pages) {
    const path = join(folder, name)
    await mkdir(dirname(path), { recursive: true })
    // A server may answer from here already.
    await writeFile(`${path}.draft`, text)
    await rename(`${path}.draft`, path)
  }
  return [...pages.keys()]
}
