import { appendFileSync } from 'node:fs'
import { test, type Page } from '@playwright/test'
import { findPlaces } from './addresses'
import { barriersOf } from './barriers'
import { faultsOf } from './faults'
import { desk, phone, settle, turnTo, walkTo } from './walk'

const folder = '.build/pages'
const groups = 24
const looks = { light: desk, dark: { ...desk, colorScheme: 'dark' }, phone } as const

/** A picture, with what was found on it. */
export type Seen = { look: string; place: string; picture: string; found: string[] }

let count = 0

async function keep(page: Page, look: string, place: string, found: string[]) {
  const picture = `${process.env.TEST_PARALLEL_INDEX}-${process.pid}-${count++}.jpg`
  await page.screenshot({ path: `${folder}/${picture}`, type: 'jpeg', quality: 70 })
  appendFileSync(`${folder}/seen.jsonl`, `${JSON.stringify({ look, place, picture, found } satisfies Seen)}\n`)
}

/** How far what was there already has moved since a moment, as browsers count it: 1 is the whole window. */
const shiftSince = (page: Page, begun: number) =>
  page.evaluate(
    (since) =>
      new Promise<number>((resolve) => {
        const add = (list: PerformanceEntry[]) =>
          list.reduce((sum, one) => sum + (one.startTime >= since && 'value' in one ? Number(one.value) : 0), 0)
        new PerformanceObserver((list) => resolve(add(list.getEntries()))).observe({
          type: 'layout-shift',
          buffered: true,
        })
        setTimeout(() => resolve(0), 100)
      }),
    begun,
  )

const opening =
  /^(new|add|create|invite|import|export|share|edit|log|book|request|plan|connect|move|rename|send|choose|change|ask|report|\+)/i

/** The buttons of the page that begin something, by their names. */
const buttonsOn = (page: Page) =>
  page
    .locator('main button:visible:enabled')
    .evaluateAll((all) => all.map((one) => (one.getAttribute('aria-label') ?? one.textContent ?? '').trim()))
    .then((names) => [...new Set(names)].filter((name) => opening.test(name)).slice(0, 4))

const press = (page: Page, name: string) =>
  page
    .locator('main')
    .getByRole('button', { name, exact: true })
    .first()
    .click({ timeout: 2_000 })
    .then(
      () => true,
      () => false,
    )

for (let group = 0; group < groups; group++) {
  const isWanted = (index: number) => index % groups === group

  test(`pages and their dialogs (${group + 1} of ${groups})`, async ({ page }) => {
    for (const place of await findPlaces(page.request, isWanted)) {
      await turnTo(page, desk)
      const [began, since] = [Date.now(), await page.evaluate(() => performance.now())]
      if (!(await walkTo(page, place))) continue
      const [took, shift] = [Date.now() - began, await shiftSince(page, place.as === 'visitor' ? 0 : since)]
      const slow = [took > 3_000 && `stands after ${took} ms`, shift > 0.1 && `moves by ${shift.toFixed(2)}`]
      for (const [name, look] of Object.entries(looks)) {
        await turnTo(page, look)
        await settle(page)
        const found = [...(await faultsOf(page)), ...(await barriersOf(page))]
        await keep(page, name, place.address, [
          ...found,
          ...(name === 'light' ? slow.filter((one) => one !== false) : []),
        ])
      }
      if (place.as === 'visitor') continue
      await turnTo(page, desk)
      for (const name of await buttonsOn(page)) {
        if (!(await press(page, name))) continue
        await settle(page)
        if (await page.getByRole('dialog').count())
          await keep(page, 'dialog', `${place.address} › ${name}`, [
            ...(await faultsOf(page)),
            ...(await barriersOf(page)),
          ])
        await page.keyboard.press('Escape')
        await walkTo(page, place)
      }
    }
  })

  test(`what is refused to somebody with few rights (${group + 1} of ${groups})`, async ({ page }) => {
    let refused: string[] = []
    page.on('response', (answer) => {
      if (answer.status() >= 400) refused.push(`${answer.status()} ${new URL(answer.url()).pathname}`)
    })
    for (const place of await findPlaces(page.request, isWanted)) {
      if (place.as !== 'maya' || !(await walkTo(page, { ...place, as: 'ida' }))) continue
      for (const name of ['', ...(await buttonsOn(page))]) {
        if (name && !(await press(page, name))) continue
        const act = page.getByRole('dialog').locator('button.bg-primary:enabled')
        for (const field of await page.getByRole('dialog').getByRole('textbox').all())
          await field.fill('Try').catch(() => {})
        if (name && (await act.count()))
          await act
            .last()
            .click({ timeout: 2_000 })
            .catch(() => {})
        await settle(page)
        if (refused.length > 0) await keep(page, 'few rights', `${place.address}${name && ` › ${name}`}`, refused)
        refused = []
        await page.keyboard.press('Escape')
      }
    }
  })
}
