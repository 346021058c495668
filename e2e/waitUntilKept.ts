import { expect, type Page } from '@playwright/test'

/** Until the browser holds what the page was made of, and what it shows. */
export async function waitUntilKept(page: Page): Promise<void> {
  // A list that is still on its way would not be kept.
  await page.waitForLoadState('networkidle')
  await page.waitForFunction(() => navigator.serviceWorker.controller !== null)
  const missing = () =>
    page.evaluate(async () => {
      const loaded = performance.getEntriesByType('resource').map(({ name }) => name)
      const files = loaded.filter((address) => address.includes('/assets/'))
      return (await Promise.all(files.map((file) => caches.match(file)))).filter((file) => !file).length
    })
  await expect.poll(missing, { timeout: 45_000 }).toBe(0)
}
