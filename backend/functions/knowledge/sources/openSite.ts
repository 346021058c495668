import { followPublic } from '~/backend/functions/core/fetching/fetchPublicFile'
import { fetchPublicText, type PublicText } from '~/backend/functions/core/fetching/fetchPublicText'
import { haldenHost, haldenPage } from '~/backend/sample/knowledge/haldenSite/haldenPage'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { megabyte } from '~/packages/core/files/megabyte'
import { type PageRead, readPage } from './readPage'
import { type MayRead, readRobots } from './robots'

/** A text of a site. The website of the sample stands nowhere else. */
async function fetchText(address: string): Promise<PublicText> {
  const url = new URL(address)
  if (url.hostname === haldenHost) {
    const text = haldenPage(url.pathname)
    if (text === undefined) throw new FunctionProblem(502, 'The other site answered 404')
    return { text, type: 'text/html', url: address }
  }
  return fetchPublicText(address, 3 * megabyte)
}

const hostOf = (address: string) => new URL(address).host.replace(/^www\./, '')

/** Where a site begins by now: companies get other names, and the old address leads there. */
export async function startOf(address: string): Promise<string> {
  if (hostOf(address) === haldenHost) return address
  const found = await followPublic(address).catch(() => undefined)
  found?.answer.destroy()
  return found && hostOf(found.url.href) !== hostOf(address) ? found.url.href : address
}

/** What the owner of a site lets us read. Where there are no rules, that is everything. */
export async function rulesOf(address: string): Promise<MayRead> {
  const rules = await fetchText(new URL('/robots.txt', address).href).catch(() => undefined)
  return readRobots(rules?.type.startsWith('text/') && rules.type !== 'text/html' ? rules.text : '')
}

/** A page of a site. Undefined for what is none. */
export async function readSitePage(address: string): Promise<(PageRead & { url: string }) | undefined> {
  const { text, type, url } = await fetchText(address)
  return /html/.test(type) ? { ...readPage(text, url), url } : undefined
}
