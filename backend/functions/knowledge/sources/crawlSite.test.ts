/*
 * Tests the crawler and the robots.txt rules without a network. The helper crawl turns a map of
 * paths and links into the read, store and remove callbacks of crawlSite and collects what they
 * were given. Tests that go on from an earlier run hand its stored paths back as known, and its
 * left as state.
 */
import { expect, it } from 'vitest'
import { crawlSite } from './crawlSite'
import { readRobots } from './robots'

/**
 * From a path to the links on that page, which may be relative. A path that is no key counts as
 * gone.
 */
type Site = Record<string, string[]>

/** Reads a site that is given as its pages with the links on them, and says how that ended. */
async function crawl(site: Site, more: Partial<Parameters<typeof crawlSite>[0]> = {}, known: string[] = []) {
  const stored: string[] = []
  const removed: string[] = []
  // How many reads are under way now, and the highest number there ever was.
  let [reading, most] = [0, 0]
  const { done, left } = await crawlSite({
    start: 'https://kiln.example/',
    maxDepth: 3,
    maxPages: 50,
    known: new Map(known.map((path) => [`kiln.example${path}`, `https://kiln.example${path}`])),
    async read(url) {
      most = Math.max(most, ++reading)
      // The wait lets the other workers begin their reads, so that most shows how many overlap.
      await new Promise((resolve) => setTimeout(resolve, 1))
      reading--
      const links = site[new URL(url).pathname]
      if (!links) return 'gone'
      // The text differs from page to page, as crawlSite stores the same text just once. The first
      // page has an empty text but still one block, so it is stored.
      const blocks = [{ block_type: 'paragraph', content: { text: new URL(url).pathname.replace(/\/$/, '') } }]
      return { url, title: '', blocks, isPrivate: false, links: links.map((link) => new URL(link, url).href) }
    },
    // The id of the first page is the bare host, which leaves an empty string; it is shown as "/".
    store: async ({ id }) => void stored.push(id.replace('kiln.example', '') || '/'),
    remove: async (id) => void removed.push(id.replace('kiln.example', '')),
    tell: async () => {},
    isOver: () => false,
    ...more,
  })
  return { done, left, stored: stored.toSorted(), removed, most }
}

/**
 * The first three links of "/" share the id kiln.example/a, as the closing slash, www, utm_source
 * and the fragment do not count. The PDF and the other host are never queued.
 */
const small: Site = {
  '/': ['/a', '/a/', 'http://www.kiln.example/a?utm_source=x#top', '/price.pdf', 'https://other.example/', '/b'],
  '/a': ['/a/deep', '/'],
  '/a/': [],
  '/b': [],
  '/a/deep': ['/a/deep/er'],
  '/a/deep/er': [],
}

it('reads each page of one site once, as deep as was asked', async () => {
  // "/" has depth 0, "/a" and "/b" 1, "/a/deep" 2. "/a/deep/er" would be 3 and is left out, which
  // makes four.
  expect(await crawl(small, { maxDepth: 2 })).toMatchObject({
    done: 4,
    left: { places: [] },
    stored: ['/', '/a', '/a/deep', '/b'],
  })
})

it('never holds more than five pages, nor takes more than were asked for, also when it runs again', async () => {
  const paths = Array.from({ length: 40 }, (_, at) => `/${at}`)
  const site = Object.fromEntries([['/', paths], ...paths.map((path) => [path, []])])
  const first = await crawl(site, { maxPages: 18 })
  expect(first.most).toBeLessThanOrEqual(5)
  expect(first.stored).toHaveLength(18)
  // All 18 places are taken by known pages now, so no new page has room and the same 18 are read
  // anew. The first page goes in as an empty path to match its id.
  const again = await crawl(
    site,
    { maxPages: 18 },
    first.stored.map((path) => path.replace(/^\/$/, '')),
  )
  expect(again.stored).toEqual(first.stored)
})

it('takes away what the site no longer has', async () => {
  // Nothing links to "/old". It is tried after the links run out, because it is known, and is then
  // found gone.
  expect(await crawl(small, {}, ['/b', '/old'])).toMatchObject({ removed: ['/old'] })
})

it('goes on with what it did not reach in time', async () => {
  const paths = Array.from({ length: 30 }, (_, at) => `/${at}`)
  const site = Object.fromEntries([['/', paths], ...paths.map((path) => [path, []])])
  let looks = 0
  // Each turn of a worker looks once, so at most 20 of the 31 pages are read before time is up.
  const first = await crawl(site, { isOver: () => ++looks > 20 })
  const { places } = first.left
  expect(places.length).toBeGreaterThan(0)
  const here = first.stored.map((path) => path.replace(/^\/$/, ''))
  const rest = await crawl(site, { state: first.left }, here)
  expect(rest.left.places).toEqual([])
  // A page read in both runs would stand here twice and fail the comparison.
  expect([...first.stored, ...rest.stored].toSorted()).toEqual(['/', ...paths].toSorted())

  const order: string[] = []
  // Without seen, the second run reads all 31 pages again, but begins with the places that were
  // left.
  const second = await crawl(site, { state: { places }, store: async ({ url }) => void order.push(url) }, here)
  expect(second.left.places).toEqual([])
  expect(order.slice(0, places.length).toSorted()).toEqual(places.map(({ url }) => url).toSorted())
  expect(second.done).toBe(31)
})

it.each([
  ['User-agent: *\nDisallow: /private\nAllow: /private/open', '/private/a', false],
  ['User-agent: *\nDisallow: /private\nAllow: /private/open', '/private/open/a', true],
  ['User-agent: *\nDisallow: /\n\nUser-agent: other\nUser-agent: Zorvex\nDisallow:', '/a', true],
  ['User-agent: other\nDisallow: /', '/a', true],
  ['User-agent: *\nDisallow: /*.php$ # old', '/a.php', false],
  ['User-agent: *\nDisallow: /*.php$', '/a.php?b', true],
  ['<html>', '/a', true],
])('reads in robots.txt whether it may: %j', (text, path, isAllowed) => {
  // The longest fitting rule wins: "/private/open" has 13 characters against 8. A group that names
  // us replaces the one for "*", and an empty Disallow adds no rule, so all is open.
  expect(readRobots(text)(path)).toBe(isAllowed)
})
