import { createHash } from 'node:crypto'
import type { PageRead } from './readPage'

/** A page that is still to be read, and how many links it lies from the first one. */
export type Waiting = { url: string; depth: number }
export type CrawlState = { places: Waiting[]; seen: string[]; done: number }
/** What was not reached in time. With what was seen, the next run reads only that. */
export type Unreached = Omit<CrawlState, 'done'>

export type FoundPage = PageRead & { id: string; url: string }

type Crawl = {
  start: string
  maxDepth: number
  maxPages: number
  /** Pages that are here already, by their ids. */
  known: Map<string, string>
  /** Where the last attempt ended. */
  state?: Partial<CrawlState>
  /** Undefined for what is no page or cannot be read, "gone" for one that the site no longer has. */
  read: (url: string) => Promise<(PageRead & { url: string }) | 'gone' | undefined>
  store: (page: FoundPage) => Promise<void>
  remove: (id: string) => Promise<void>
  /** How far it is. */
  tell: (state: CrawlState) => Promise<void>
  /** Whether its time has run out. */
  isOver: () => boolean
}

const atOnce = 5
/** More links than anybody would have read. */
const mostWaiting = 5000

const hostOf = ({ host }: URL) => host.replace(/^www\./, '')
const files =
  /\.(?:pdf|jpe?g|png|gif|svg|webp|avif|ico|css|js|json|xml|rss|zip|gz|mp[34]|mov|webm|docx?|xlsx?|pptx?|woff2?|ics)$/i
const trackers = /^(?:utm_.*|gclid|fbclid|msclkid|mc_[ce]id)$/

/** One page has one id, in whatever way links write its address. */
export function pageId(address: string): string {
  const url = new URL(address)
  const wanted = new URLSearchParams([...url.searchParams].filter(([name]) => !trackers.test(name)))
  wanted.sort()
  return hostOf(url) + url.pathname.replace(/(?<!\/)\/+$/, '') + (wanted.size > 0 ? `?${wanted}` : '')
}

const isPageOf = (site: string, address: string): boolean => {
  const url = URL.parse(address)
  return url !== null && /^https?:$/.test(url.protocol) && hostOf(url) === site && !files.test(url.pathname)
}

/**
 * Reads the pages of one site, along its links, five at a time. Of new pages only so many are taken that there are never more
 * than was asked for; those that are here already are read anew. Answers what was not reached in time.
 */
export async function crawlSite(crawl: Crawl): Promise<{ done: number; left: Unreached }> {
  const { start, maxDepth, maxPages, known, read, store, remove, tell, isOver, state = {} } = crawl
  const site = hostOf(new URL(start))
  const seen = new Set(state.seen)
  const waiting: Waiting[] = []
  const running = new Set<Waiting>()
  const texts = new Set<string>()
  let [done, isLookingBack] = [state.done ?? 0, false]

  const add = (url: string, depth: number) => {
    if (depth > maxDepth || waiting.length >= mostWaiting || !isPageOf(site, url) || seen.has(pageId(url))) return
    seen.add(pageId(url))
    waiting.push({ url, depth })
  }
  /** Pages on the way count, too. */
  const hasRoom = ({ url }: Waiting) => {
    const coming = [...running].filter((one) => !known.has(pageId(one.url))).length
    return done + running.size < maxPages && (known.has(pageId(url)) || known.size + coming < maxPages)
  }
  const next = () => {
    const at = waiting.findIndex(hasRoom)
    return at < 0 ? undefined : waiting.splice(at, 1)[0]
  }
  async function take(place: Waiting): Promise<void> {
    const found = await read(place.url)
    const id = pageId(place.url)
    if (found === 'gone' && known.delete(id)) await remove(id)
    if (!found || found === 'gone' || !isPageOf(site, found.url)) return
    for (const link of found.links) add(link, place.depth + 1)
    // Some sites give all their pages the address of the first one.
    const isNamed = found.canonical && isPageOf(site, found.canonical) && new URL(found.canonical).pathname !== '/'
    const own = (isNamed && found.canonical) || found.url
    const ownId = pageId(own)
    // The same text under a second address is the same page.
    const text = createHash('sha256')
      .update(JSON.stringify([found.title, found.blocks]))
      .digest('base64url')
    const isNew = ownId === id || !seen.has(ownId)
    seen.add(ownId)
    if (!isNew || found.isPrivate || found.blocks.length === 0 || texts.has(text)) return
    texts.add(text)
    await store({ ...found, id: ownId, url: own })
    known.set(ownId, own)
    done++
  }
  const stateNow = () => ({ places: [...running, ...waiting], seen: [...seen], done })
  async function work(): Promise<void> {
    while (!isOver()) {
      const place = next()
      if (!place && running.size > 0) {
        // What is being read may lead on.
        // oxlint-disable-next-line no-await-in-loop -- one after the other is the point
        await new Promise((resolve) => setTimeout(resolve, 20))
      } else if (!place && !isLookingBack) {
        // Pages to which nothing leads any more may be gone.
        isLookingBack = true
        for (const url of known.values()) add(url, maxDepth)
      } else if (!place) return
      else {
        running.add(place)
        // oxlint-disable-next-line no-await-in-loop
        await take(place).finally(() => running.delete(place))
        // oxlint-disable-next-line no-await-in-loop
        await tell(stateNow())
      }
    }
  }
  for (const { url, depth } of state.places ?? []) {
    seen.delete(pageId(url))
    add(url, depth)
  }
  add(start, 0)
  await Promise.all(Array.from({ length: atOnce }, work))
  return { done, left: { places: isOver() ? waiting.filter(hasRoom) : [], seen: [...seen] } }
}
