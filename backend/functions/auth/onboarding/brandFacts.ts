import { Parser } from 'htmlparser2'
import { elementsOf, tagsOf } from '~/packages/core/markup/elementsOf'

/** What a page or a document says of a company, as far as it says it. */
export type BrandFacts = Partial<
  Record<
    | 'companyName'
    | 'description'
    | 'website'
    | 'email'
    | 'phone'
    | 'address'
    | 'industry'
    | 'primaryColor'
    | 'secondaryColor',
    string
  >
>

/** Text without its markup, in one line. */
export function plain(text: string | undefined): string | undefined {
  let words = ''
  const space = () => void (words += ' ')
  new Parser({ ontext: (piece) => void (words += piece), onopentagname: space, onclosetag: space }).end(text ?? '')
  return words.replace(/\s+/g, ' ').trim().slice(0, 500) || undefined
}

type Thing = { [name: string]: unknown }
const isThing = (value: unknown): value is Thing => typeof value === 'object' && value !== null
const textIn = (thing: Thing | undefined, name: string) =>
  typeof thing?.[name] === 'string' ? plain(thing[name]) : undefined

/** The company as the page describes it to search engines. */
function describedCompany(html: string): Thing | undefined {
  const scripts = elementsOf(html, 'script').filter(({ attributes }) => /application\/ld\+json/i.test(attributes))
  const things = scripts.flatMap(({ inside }) => {
    try {
      const found: unknown = JSON.parse(inside)
      const graph = isThing(found) && Array.isArray(found['@graph']) ? found['@graph'] : found
      return (Array.isArray(graph) ? graph : [graph]).filter(isThing)
    } catch {
      return []
    }
  })
  return things.find(
    (thing) => thing.telephone || thing.address || /organi[sz]ation|business|store/i.test(`${thing['@type']}`),
  )
}

function addressIn(company: Thing | undefined): string | undefined {
  const address = company?.address
  if (typeof address === 'string') return plain(address)
  if (!isThing(address)) return undefined
  const lines = ['streetAddress', 'postalCode', 'addressLocality', 'addressCountry'].map((name) =>
    textIn(address, name),
  )
  return lines.filter(Boolean).join(', ') || undefined
}

/** Colours with some life in them, the most frequent first. White, black and greys say nothing of a brand. */
export function brandColors(css: string): string[] {
  const counts = new Map<string, number>()
  for (const [found] of css.matchAll(/#(?:[0-9a-f]{6}|[0-9a-f]{3})\b/gi)) {
    const short = found.slice(1).toLowerCase()
    const color = `#${short.length === 3 ? short.replace(/./g, '$&$&') : short}`
    const parts = [1, 3, 5].map((at) => parseInt(color.slice(at, at + 2), 16))
    const range = Math.max(...parts) - Math.min(...parts)
    if (range > 12 && range / Math.max(...parts) > 0.15) counts.set(color, (counts.get(color) ?? 0) + 1)
  }
  return [...counts].toSorted((a, b) => b[1] - a[1]).map(([color]) => color)
}

const letters = (words: string) =>
  words
    .normalize('NFD')
    .replace(/[^a-z\d]/gi, '')
    .toLowerCase()

/** Of "Home | Restaurant Havn" the part that the address of the page names, too, or else the first that is more than "Home". */
function nameInTitle(title: string | undefined, address: string): string | undefined {
  const parts = title?.split(/\s[|·–—-]\s/) ?? []
  const host = letters(new URL(address).hostname)
  const isNamed = (part: string) => letters(part).length > 2 && host.includes(letters(part))
  return parts.find(isNamed) ?? parts.find((part) => !/^(?:home|hjem|forside|start|hem|accueil|inicio)\b/i.test(part))
}

const emailIn = (text: string) => /(?<![\w.+-])[\w.+-]+@[\w-]+(?:\.[\w-]+)*\.[a-z]{2,}/i.exec(text)?.[0]
const phoneIn = (text: string) => /(?:\+|\b00)\d[\d ()/.-]{6,18}\d/.exec(text)?.[0]

/** Reads the start page of a company. */
export function factsOfPage(html: string, address: string): BrandFacts {
  const metas = tagsOf(html, 'meta')
  const meta = (name: string) => plain(metas.find((tag) => (tag.name ?? tag.property) === name)?.content)
  const link = (start: string) =>
    tagsOf(html, 'a')
      .find(({ href = '' }) => href.startsWith(start))
      ?.href?.slice(start.length)
  const company = describedCompany(html)
  const title = plain(elementsOf(html, 'title')[0]?.inside)
  const styles = [...elementsOf(html, 'style').map(({ inside }) => inside), ...(html.match(/style="[^"]*"/gi) ?? [])]
  const [primaryColor, secondaryColor] = [
    ...new Set([...brandColors(meta('theme-color') ?? ''), ...brandColors(styles.join(' '))]),
  ]
  return {
    companyName: textIn(company, 'name') ?? meta('og:site_name') ?? nameInTitle(title, address),
    description: meta('description') ?? meta('og:description') ?? textIn(company, 'description'),
    website: new URL(address).origin,
    email: textIn(company, 'email') ?? link('mailto:')?.split('?')[0],
    phone: textIn(company, 'telephone') ?? link('tel:'),
    address: addressIn(company) ?? plain(elementsOf(html, 'address')[0]?.inside),
    industry: textIn(company, 'industry'),
    primaryColor,
    secondaryColor,
  }
}

/** The picture by which the page is known, largest first. */
export function logoOfPage(html: string, address: string): string | undefined {
  const company = describedCompany(html)
  const logo = isThing(company?.logo) ? company.logo.url : company?.logo
  const icons = tagsOf(html, 'link').filter(({ rel = '' }) => /icon/i.test(rel))
  const icon =
    icons.find(({ rel = '' }) => /apple/i.test(rel)) ?? icons.find(({ type }) => type === 'image/svg+xml') ?? icons[0]
  const found = typeof logo === 'string' ? logo : icon?.href
  return found ? URL.parse(found, address)?.href : undefined
}

/** Reads the words of a letterhead, a menu or a price list. The name stands at the top. */
export function factsOfText(text: string): BrandFacts {
  const lines = text
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)
  const website = /\b(?:https?:\/\/|www\.)[\w-]+(?:\.[\w-]+)+/i.exec(text)?.[0]
  const street = lines.findIndex(
    (line) => /\d/.test(line) && /\b\d{4,5}\b/.test(`${line}`) && !emailIn(line) && !phoneIn(line),
  )
  return {
    companyName: lines.find((line) => line.length < 60 && /\p{L}{2}/u.test(line) && !emailIn(line)),
    website: website && (/^http/i.test(website) ? website : `https://${website}`),
    email: emailIn(text),
    phone: phoneIn(text),
    address: lines[street],
  }
}
