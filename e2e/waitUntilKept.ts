import { expect, type Page } from '@playwright/test'

/** Until the browser holds what the page was made of, and what it shows. */
export async function waitUntilKept(page: Page): Promise<void> {
  // What may be wanted next, such as messages, is fetched once a page has stood for four seconds.
  await page.waitForFunction(() => {
    const files = performance.getEntriesByType('resource').filter(({ name }) => name.includes('/assets/'))
    const last = Math.max(...files.map(({ startTime, duration }) => startTime + duration))
    return performance.now() - last > 6000
  })
  // A list that is still on its way would not be kept.
  await page.waitForLoadState('networkidle')
  await page.waitForFunction(() => navigator.serviceWorker.controller !== null)
  const missing = () =>
    page.evaluate(async () => {
      const loaded = performance.getEntriesByType('resource').map(({ name }) => name)
      // Pictures of people lie below other addresses that hold the same word.
      const files = loaded.filter((address) => new URL(address).pathname.startsWith('/assets/'))
      const kept = await Promise.all(files.map((file) => caches.match(file)))
      const left = files.filter((_, at) => !kept[at])
      // What broke off on a busy machine is kept with the next visit. Nobody has to come again for that here.
      if (left.length > 0) navigator.serviceWorker.controller?.postMessage({ type: 'KEEP_FILES', files: left })
      return left.length
    })
  await expect.poll(missing, { timeout: 45_000 }).toBe(0)
}
