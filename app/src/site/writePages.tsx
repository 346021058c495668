import { renderToString } from 'react-dom/server'
import { directionOf } from '~/packages/core/languages/directionOf'
import { textFiles } from '~/packages/core/languages/textFiles'
import { translations } from '~/packages/core/translations'
import { allPages } from '~/modules/site/services/allPages'
import { localizedPath, type SiteLanguage } from '~/modules/site/services/languages'
import { loadSiteBundle, writtenLanguages } from '~/modules/site/services/loadSiteBundle'
import { headOf, writeHead } from '~/modules/site/services/pageHead'
import { openPage } from '~/modules/site/services/SiteApplication'
import { buildSitemapIndex, buildSitemapXml, listSitemapRoutes, siteOrigin } from '~/modules/site/services/sitemap'
import { writeSummary } from './writeSummary'
import { SiteRoot } from './SiteRoot'

const place = '<div id="root"></div>'

/** A page as it is read before any script has run. */
async function writePage(document: string, path: string, language: SiteLanguage): Promise<string> {
  const first = await openPage(localizedPath(path, language))
  const head = writeHead(headOf(first, { base: siteOrigin, forceNoIndex: false }))
  const direction = directionOf(language)
  return document
    .replace('<html lang="en"', `<html lang="${language}" dir="${direction}"`)
    .replace(/<title>.*?<\/title>/, () => head)
    .replace(place, () => `<div id="root">${renderToString(<SiteRoot first={first} />)}</div>`)
}

/** All files of the website that a host serves as they are, by their names: English pages, and the main ones in every language. */
export async function writePages(
  document: string,
  readTexts: (typeof textFiles)['read'],
  isWanted: (language: SiteLanguage) => boolean = () => true,
): Promise<Map<string, string>> {
  textFiles.read = readTexts
  if (!document.includes(place)) throw new Error('The document of the website has no place for its pages')
  const files = new Map<string, string>()
  for (const language of writtenLanguages.filter(isWanted)) {
    if (language !== 'en') await loadSiteBundle(language)
    translations.changeLanguage(language)
    const pages = allPages.filter((page) => !page.isHidden && (language === 'en' || page.isInAllLanguages))
    for (const { path } of pages) {
      // The bare address belongs to the application.
      const address = path === '/' ? `/${language}` : localizedPath(path, language)
      files.set(`${address.slice(1)}.html`, await writePage(document, path, language))
    }
    files.set(`sitemaps/${language}.xml`, buildSitemapXml(undefined, listSitemapRoutes(language)))
  }
  translations.changeLanguage('en')
  if (!isWanted('en')) return files
  files.set('sitemap.xml', buildSitemapIndex())
  files.set('llms.txt', writeSummary())
  files.set('llms-full.txt', writeSummary('long'))
  return files
}
