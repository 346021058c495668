import { gzipSync } from 'node:zlib'
import type { Browser, Page } from '@playwright/test'
import { sampleId } from '~/backend/server/samples/sample'
import { signIn } from '~/e2e/signIn'
import { bench } from '~/tools/bench'
import { member } from '~/tools/testPeople'

/** A page of so many blocks. */
async function newPage(count: number): Promise<string> {
  const client = await member('maya')
  const workspace_id = sampleId('Halden Ceramics')
  const row = { workspace_id, title: `Page of ${count}`, status: 'draft' }
  const { data: page } = await client.from('pages').insert(row).select('id').single().throwOnError()
  const blocks = Array.from({ length: count }, (_, sort_order) => ({
    workspace_id,
    page_id: page.id,
    sort_order,
    content: { text: `Block ${sort_order} says that the glaze needs a second coat before it is fired` },
  }))
  await client.from('blocks').insert(blocks).throwOnError()
  return page.id
}

const scripts = new Map<string, number>()
async function sizeOf(address: string): Promise<number> {
  const known = scripts.get(address) ?? gzipSync(await (await fetch(address)).bytes()).length
  scripts.set(address, known)
  return known
}

async function open(browser: Browser, baseURL: string, path: string, isReady: (page: Page) => Promise<void>) {
  const context = await browser.newContext({ baseURL })
  const page = await context.newPage()
  await signIn(page)
  const requests: string[] = []
  page.on('request', (request) => requests.push(request.url()))
  await page.goto(path)
  await isReady(page)
  const files = requests.filter((address) => new URL(address).pathname.endsWith('.js'))
  const asked = requests.filter((address) =>
    /\/rpc\/read_page|\/rest\/v1\/(pages|blocks|knowledge_folders)/.test(address),
  )
  return { page, files: new Set(files), asked: asked.length, leave: () => context.close() }
}

/** Gives back how long a page works for twenty keys, in seconds. */
async function writeIn(page: Page): Promise<() => Promise<number>> {
  await page.locator('[data-text]').nth(1).click()
  const session = await page.context().newCDPSession(page)
  await session.send('Performance.enable')
  const parts = ['ScriptDuration', 'LayoutDuration', 'RecalcStyleDuration']
  const worked = async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return metrics.reduce((sum, { name, value }) => (parts.includes(name) ? sum + value : sum), 0)
  }
  return async () => {
    const before = await worked()
    await page.keyboard.type('the quick brown fox ', { delay: 20 })
    return (await worked()) - before
  }
}

export default bench(async ({ browser, address }) => {
  const [small, large] = await Promise.all([newPage(2), newPage(2000)])
  const showsText = (page: Page) => page.locator('[data-text]').first().waitFor()
  const frame = await open(browser, address, '/settings', (page) => page.getByRole('heading').first().waitFor())
  await frame.leave()
  const short = await open(browser, address, `/knowledge/${small}`, showsText)
  const own = [...short.files].filter((file) => !frame.files.has(file))
  const bytes = (await Promise.all(own.map(sizeOf))).reduce((sum, size) => sum + size, 0)
  const long = await open(browser, address, `/knowledge/${large}`, showsText)
  const writers = [await writeIn(short.page), await writeIn(long.page)] as const
  const least = [Infinity, Infinity]
  // Turn by turn, so that a machine that is busy for a while slows both.
  for (let round = 0; round < 12; round++) {
    for (const [index, write] of writers.entries()) least[index] = Math.min(least[index] ?? 0, await write())
  }
  await Promise.all([short.leave(), long.leave()])
  return {
    'Wiki page, script beyond the frame (gzip; at most 90 kB)': `${Math.round(bytes / 1000)} kB`,
    'Wiki page, requests for its content (at most 3)': `${long.asked}`,
    'A key in 2,000 blocks, against one in 2 (at most 1.5)': ((least[1] ?? 0) / (least[0] ?? 1)).toFixed(2),
  }
})
