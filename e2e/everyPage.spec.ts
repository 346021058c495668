import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { expect, test, type Locator, type Page } from '@playwright/test'
import { signIn } from './signIn'

const axe = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8')

type Violation = { id: string; impact: string; nodes: { target: string[]; failureSummary: string }[] }

type Axe = { run: (options: { runOnly?: string[] }) => Promise<{ violations: Violation[] }> }

/** The rules that colours decide. All others say the same of a page in any colours. */
const rulesOfColours = ['color-contrast', 'link-in-text-block']

/** What keeps people from using the page as it stands, by the common rule set or some of it. */
async function barriers(page: Page, runOnly?: string[]): Promise<string[]> {
  const violations = await page.evaluate(
    async (options) => (await (window as unknown as { axe: Axe }).axe.run(options)).violations,
    runOnly ? { runOnly } : {},
  )
  return violations
    .filter(({ id, impact }) => impact === 'serious' || impact === 'critical' || id === 'heading-order')
    .flatMap(({ id, nodes }) =>
      nodes.map(({ target, failureSummary }) => `${id}: ${target.join(' ')} ${failureSummary}`),
    )
}

/** Every place in the navigation, as phones list them. */
async function findPages(page: Page): Promise<string[]> {
  await page.setViewportSize({ width: 390, height: 844 })
  await page.goto('/home')
  await page.getByRole('button', { name: 'More' }).click()
  const places = page.getByRole('dialog', { name: 'More' }).locator('details a')
  await places.first().waitFor({ state: 'attached' })
  const addressesOf = (links: Locator) => links.evaluateAll((all) => all.map((link) => link.getAttribute('href') ?? ''))
  const addresses = await addressesOf(places)
  // The settings have a list of their own.
  await page.getByRole('dialog', { name: 'More' }).getByRole('link', { name: 'Settings' }).click()
  const settings = page.getByRole('navigation', { name: 'Settings' }).getByRole('link')
  await settings.first().waitFor()
  addresses.push('/settings', ...(await addressesOf(settings)))
  await page.setViewportSize({ width: 1440, height: 900 })
  return addresses
}

async function paint(page: Page, colorScheme: 'light' | 'dark') {
  await page.emulateMedia({ colorScheme, reducedMotion: 'reduce' })
  await page.locator(colorScheme === 'dark' ? 'html.dark' : 'html:not(.dark)').waitFor({ state: 'attached' })
  await page.evaluate(() => new Promise(requestAnimationFrame))
}

const groups = 12
let addresses: string[] | undefined

// New pages take part by being there; in groups, so that they are walked at the same time.
for (let group = 0; group < groups; group++) {
  test(`nobody is kept from using a page, light or dark (${group + 1} of ${groups})`, async ({ page }) => {
    test.setTimeout(120_000)
    await signIn(page, 'maya', '/settings/offline')
    addresses ??= await findPages(page)
    for (const address of addresses.filter((_, index) => index % groups === group)) {
      await page.goto(address)
      await page.waitForLoadState('networkidle')
      await page.evaluate(axe)
      for (const colorScheme of ['light', 'dark'] as const) {
        await paint(page, colorScheme)
        const rules = colorScheme === 'dark' ? rulesOfColours : undefined
        expect.soft(await barriers(page, rules), `${address}, ${colorScheme}`).toEqual([])
      }
    }
  })
}
