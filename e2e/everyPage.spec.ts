import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { expect, test, type Page } from '@playwright/test'
import { sections } from '~/shared/nav/sections'
import { signIn } from './signIn'

const axe = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8')

type Violation = { id: string; impact: string; nodes: { target: string[]; failureSummary: string }[] }

/** What keeps people from using the page as it stands, by the common rule set. */
async function barriers(page: Page): Promise<string[]> {
  const violations = await page.evaluate(async (): Promise<Violation[]> => {
    const { axe: rules } = window as unknown as { axe: { run: () => Promise<{ violations: Violation[] }> } }
    return (await rules.run()).violations
  })
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) => nodes.map(({ target, failureSummary }) => `${id}: ${target.join(' ')} ${failureSummary}`))
}

/** All places of a section, as a phone lists them. */
async function pagesOf(page: Page, section: string): Promise<string[]> {
  await page.setViewportSize({ width: 390, height: 844 })
  await signIn(page)
  await page.getByRole('button', { name: 'More' }).click()
  const more = page.getByRole('dialog', { name: 'More' })
  await more.getByText(section, { exact: true }).first().waitFor()
  const found = await more.locator('details', { has: page.getByText(section, { exact: true }) }).locator('a').evaluateAll((links) => links.map((link) => link.getAttribute('href') ?? ''))
  await page.setViewportSize({ width: 1440, height: 900 })
  return found
}

for (const { label } of sections) {
  test(`everybody can use the pages of ${label.english}, light and dark`, async ({ page }) => {
    test.setTimeout(120_000)
    await page.emulateMedia({ reducedMotion: 'reduce' })
    for (const address of await pagesOf(page, label.english)) {
      await page.goto(address)
      await page.waitForLoadState('networkidle')
      await page.evaluate(axe)
      for (const colorScheme of ['light', 'dark'] as const) {
        await page.emulateMedia({ colorScheme })
        expect.soft(await barriers(page), `${address}, ${colorScheme}`).toEqual([])
      }
    }
  })
}
