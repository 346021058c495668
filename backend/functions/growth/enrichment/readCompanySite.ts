import { factsOfPage, tagsOf, type BrandFacts } from '~/backend/functions/auth/onboarding/brandFacts'
import { fetchPublicFile } from '~/backend/functions/core/fetching/fetchPublicFile'
import { readStart } from '~/backend/functions/core/fetching/readStart'
import { customerPage } from '~/backend/sample/growth/customers/customerPage'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { textOf } from '~/backend/server/mail/textOf'

const most = 1_000_000

async function fetchPage(address: string): Promise<string | undefined> {
  const { bytes, type } = await readStart(await fetchPublicFile(address), most)
  return /html/.test(type) ? bytes.toString('utf8') : undefined
}

/** Pages on which companies say who they are, and how they are reached. */
const telling = /contact|kontakt|about|om-oss|ueber-uns|impressum|contatti|contacto|chi-siamo|a-propos/i

function tellingPages(html: string, start: URL): string[] {
  const links = tagsOf(html, 'a').flatMap(({ href = '' }) => {
    const url = URL.parse(href, start)
    return url && url.host === start.host && /^https?:$/.test(url.protocol) && telling.test(url.pathname)
      ? [url.origin + url.pathname]
      : []
  })
  return [...new Set(links)].filter((link) => link !== start.href).slice(0, 2)
}

export type SiteFacts = BrandFacts & { linkedin?: string; twitter?: string }

/** What a page says of its company, with the networks that it leads to. */
export function factsOfSite(html: string, address: string): SiteFacts {
  const linkedin = /https?:\/\/(?:\w{2,3}\.)?linkedin\.com\/company\/[\w%.-]+/i.exec(html)?.[0]
  const twitter = /https?:\/\/(?:www\.)?(?:twitter|x)\.com\/(?!share|intent|home|search)\w{2,20}/i.exec(html)?.[0]
  return { ...factsOfPage(html, address), linkedin, twitter }
}

/** Reads the start page of a company and two that say more. What the first one says counts. */
export async function readCompanySite(website: string): Promise<{ facts: SiteFacts; text: string; pages: string[] }> {
  const start = URL.parse(/^https?:\/\//i.test(website) ? website : `https://${website}`)
  if (!start) throw new FunctionProblem(400, 'This website has no valid address')
  const sample = customerPage(start.hostname)
  const first = sample ?? (await fetchPage(start.href))
  if (first === undefined) throw new FunctionProblem(415, 'This address is no web page')
  const links = sample ? [] : tellingPages(first, start)
  // One that cannot be read leaves the others.
  const others = await Promise.all(links.map((link) => fetchPage(link).catch(() => undefined)))
  const found = [[start.href, first] as const, ...links.map((link, index) => [link, others[index]] as const)].flatMap(
    ([address, html]) => (html === undefined ? [] : [{ address, html }]),
  )
  const facts: SiteFacts = {}
  for (const { address, html } of found.toReversed()) {
    const known = Object.entries(factsOfSite(html, address)).filter(([, value]) => value)
    Object.assign(facts, Object.fromEntries(known))
  }
  return {
    facts,
    text: found.map(({ html }) => textOf(html).slice(0, 8000)).join('\n\n'),
    pages: found.map(({ address }) => address),
  }
}
