import type { Browser, Page } from '@playwright/test'
import { bench } from '~/tools/bench'
import { backendItself, newTeam } from '~/tools/testPeople'

const section = '/brand/hub?section=images'

/** A workspace with so many pictures of its brand, on the screen of its owner. */
async function newBrand(browser: Browser, baseURL: string, count: number) {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const rows = Array.from({ length: count }, (_, index) => ({
    workspace_id,
    name: `Photo ${index}`,
    asset_class: 'image',
    mime_type: 'image/svg+xml',
    file_size: 900,
    file_url: `/favicon.svg?${index}`,
  }))
  await backendItself().from('brand_hub_assets').insert(rows).throwOnError()
  const page = await (await browser.newContext({ baseURL })).newPage()
  await page.goto(`/auth/login?redirect=${encodeURIComponent(section)}`)
  await page.getByLabel('Email address').fill(people.owner.email)
  await page.getByLabel('Password', { exact: true }).fill(people.owner.password)
  await page.getByRole('button', { name: 'Sign in', exact: true }).click()
  await page.locator('[data-file]').first().waitFor()
  return page
}

async function timeToShow(page: Page): Promise<number> {
  const start = performance.now()
  await page.goto(section)
  await page.locator('[data-file]').first().waitFor()
  return performance.now() - start
}

const middle = (times: number[]) => times.toSorted((left, right) => left - right)[Math.floor(times.length / 2)] ?? 0

export default bench(async ({ browser, address }) => {
  const [few, many] = [await newBrand(browser, address, 50), await newBrand(browser, address, 5000)]
  const times: [number[], number[]] = [[], []]
  // In turns, as other work on the machine slows both.
  for (let round = 0; round < 7; round++) {
    times[0].push(await timeToShow(few))
    times[1].push(await timeToShow(many))
  }
  const tiles = await many.locator('[data-file]').count()
  return {
    'A section of the brand hub with 5,000 files, against 50 (at most 1.5)': `${(middle(times[1]) / middle(times[0])).toFixed(1)} ×`,
    'Tiles in the document, of a section with 5,000 files (at most 150)': String(tiles),
  }
})
