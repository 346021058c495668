import type { Page } from '@playwright/test'
import { signIn } from '~/e2e/signIn'
import { bench } from '~/tools/bench'
import { backendItself, newTeam } from '~/tools/testPeople'

const seconds = (milliseconds: number) => `${(milliseconds / 1000).toFixed(1)} s`

/** The longest time for which the page could not answer while something went on, in milliseconds. */
async function longestHold(page: Page, work: () => Promise<void>): Promise<number> {
  await page.evaluate(() => {
    const held = Object.assign(window, { held: [0] }).held
    const observer = new PerformanceObserver((list) => held.push(...list.getEntries().map((entry) => entry.duration)))
    observer.observe({ entryTypes: ['longtask'] })
  })
  await work()
  return page.evaluate(() => Math.max(...(window as unknown as { held: number[] }).held))
}

export default bench(async ({ browser, address }) => {
  const page = await browser.newPage({ baseURL: address })

  /** From a dropped file to the end of its import. */
  async function bringIn(count: number) {
    const { people } = await newTeam('owner')
    await page.context().clearCookies()
    await page.goto('/auth/login')
    await page.evaluate(() => localStorage.clear())
    await signIn(page, people.owner.email, '/customers/companies?import')
    const rows = Array.from({ length: count }, (_, index) => `House ${index},house${index}.example,Shops,1-10`)
    const buffer = Buffer.from(['Company,Website,Industry,Size', ...rows].join('\n'))
    const files = page.locator('input[type=file]')
    await files.waitFor({ state: 'attached' })
    await page.waitForLoadState('networkidle')
    let time = 0
    const held = await longestHold(page, async () => {
      await files.setInputFiles({ name: 'houses.csv', mimeType: 'text/csv', buffer })
      await page.getByText('exist already').waitFor()
      const start = performance.now()
      await page.getByRole('button', { name: 'Start import' }).click()
      await page.getByRole('button', { name: 'Import more' }).waitFor({ timeout: 120_000 })
      time = performance.now() - start
    })
    return { time, held }
  }
  await bringIn(100)
  const few = await bringIn(1000)
  const many = await bringIn(10_000)

  const { workspaceId: workspace_id, people } = await newTeam('owner')
  for (let first = 0; first < 50_000; first += 5000) {
    const rows = Array.from({ length: 5000 }, (_, index) => ({
      workspace_id,
      first_name: `Person ${first + index}`,
      email: index % 20 ? `person${first + index}@people.example` : null,
    }))
    await backendItself().from('hub_contacts').insert(rows).throwOnError()
  }
  const start = performance.now()
  const { data } = await people.owner.client.functions.invoke('crm-data-quality', {
    body: { workspaceId: workspace_id },
  })
  const checked = performance.now() - start
  return {
    'An import of 10,000 companies against 1,000 (at most 12)': `${(many.time / few.time).toFixed(1)} ×`,
    'That of 10,000 companies': seconds(many.time),
    'The longest hold of the page meanwhile (at most 50 ms)': `${Math.round(many.held)} ms`,
    [`A check of ${data.summary.recordsScanned} records`]: seconds(checked),
  }
})
