import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { Page } from '@playwright/test'

const axe = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8')

type Violation = { id: string; impact: string; nodes: { target: string[]; failureSummary: string }[] }

type Axe = { run: (place: object, options: object) => Promise<{ violations: Violation[] }> }

/** What keeps people from using the page as it stands, by the common rule set. */
export async function barriersOf(page: Page): Promise<string[]> {
  if (!(await page.evaluate(() => 'axe' in window))) await page.evaluate(axe)
  const violations = await page.evaluate(async () => {
    const { axe: rules, framesSeen = new Set() } = window as unknown as { axe: Axe; framesSeen?: Set<number> }
    // Around the pages that one walks through stands the same frame: it is looked at once in each width.
    const include = framesSeen.has(innerWidth) ? (document.querySelector('main') ?? document) : document
    Object.assign(window, { framesSeen: framesSeen.add(innerWidth) })
    // A sheet owns its rows in two parts, which the rules don't follow, and is reached through a field beside it.
    // Tables within a text scroll with its caret, and slides have the colours that somebody gave them.
    const place = { include, exclude: ['.sheet-grid', '.document-text table', '[data-slide]'] }
    return (await rules.run(place, { resultTypes: ['violations'], iframes: false, preload: false })).violations
  })
  return violations
    .filter(({ id, impact }) => impact === 'serious' || impact === 'critical' || id === 'heading-order')
    .flatMap(({ id, nodes }) =>
      nodes.map(({ target, failureSummary }) => `${id}: ${target.join(' ')} ${failureSummary}`),
    )
}
