import { factsOfPage, type BrandFacts } from '~/backend/functions/auth/onboarding/brandFacts'
import { tagsOf } from '~/packages/core/markup/elementsOf'
import { fetchPublicText } from '~/backend/functions/core/fetching/fetchPublicText'
import { customerPage } from '~/backend/sample/growth/customers/customerPage'
import { haldenHost, haldenPage } from '~/backend/sample/knowledge/haldenSite/haldenPage'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { textOfOthers } from '~/backend/server/textOfOthers'

const most = 1_000_000

type Page = { url: string; html: string }
type Allowed = [isAllowed?: (ip: string) => boolean]

async function fetchPage(address: string, ...isAllowed: Allowed): Promise<Page> {
  const { hostname, pathname } = new URL(address)
  const own = hostname === haldenHost ? haldenPage(pathname) : undefined
  if (own) return { url: address, html: own }
  const { text, type, url } = await fetchPublicText(address, most, ...isAllowed)
  if (!/html/.test(type)) throw new FunctionProblem(415, 'There is no web page at this address')
  return { url, html: text }
}

/** Pages on which companies say who they are, and how they are reached. */
const telling = /contact|kontakt|about|om-oss|ueber-uns|impressum|contatti|contacto|chi-siamo|a-propos/i

function tellingPages({ html, url: address }: Page): string[] {
  const start = new URL(address)
  const links = tagsOf(html, 'a').flatMap(({ href = '' }) => {
    const url = URL.parse(href, start)
    return url && url.host === start.host && /^https?:$/.test(url.protocol) && telling.test(url.pathname)
      ? [url.origin + url.pathname]
      : []
  })
  return [...new Set(links)].filter((link) => link !== start.href).slice(0, 4)
}

export type SiteFacts = BrandFacts & { linkedin?: string; twitter?: string }

/** What a page says of its company, with the networks that it leads to. */
export function factsOfSite(html: string, address: string): SiteFacts {
  const linkedin = /https?:\/\/(?:\w{2,3}\.)?linkedin\.com\/company\/[\w%.-]+/i.exec(html)?.[0]
  const twitter = /https?:\/\/(?:www\.)?(?:twitter|x)\.com\/(?!share|intent|home|search)\w{2,20}/i.exec(html)?.[0]
  return { ...factsOfPage(html, address), linkedin, twitter }
}

/** The start page, by whichever protocol it answers where nobody has written one down. */
function fetchStart(website: string, ...isAllowed: Allowed): Promise<Page> {
  if (/^https?:\/\//i.test(website)) return fetchPage(website, ...isAllowed)
  return fetchPage(`https://${website}`, ...isAllowed).catch((error: unknown) =>
    fetchPage(`http://${website}`, ...isAllowed).catch(() => {
      throw error
    }),
  )
}

/** Reads the start page of a company and up to four that say more. What the first one says counts. */
export async function readCompanySite(
  website: string,
  ...isAllowed: Allowed
): Promise<{ facts: SiteFacts; text: string; pages: string[] }> {
  const address = URL.parse(/^https?:\/\//i.test(website) ? website : `https://${website}`)
  if (!address) throw new FunctionProblem(400, 'This website has no valid address')
  const sample = customerPage(address.hostname)
  const start = sample ? { url: address.href, html: sample } : await fetchStart(website, ...isAllowed)
  // One that cannot be read leaves the others.
  const others = sample
    ? []
    : await Promise.all(tellingPages(start).map((link) => fetchPage(link, ...isAllowed).catch(() => undefined)))
  const found = [start, ...others.filter((page) => page !== undefined)]
  const facts: SiteFacts = {}
  for (const { html, url } of found.toReversed()) {
    const known = Object.entries(factsOfSite(html, url)).filter(([, value]) => value)
    Object.assign(facts, Object.fromEntries(known))
  }
  return {
    facts,
    text: found.map(({ html }) => textOfOthers(html).slice(0, 8000)).join('\n\n'),
    pages: found.map(({ url }) => url),
  }
}
