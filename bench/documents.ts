import type { Browser, Page } from '@playwright/test'
import { sampleId } from '~/backend/server/samples/sample'
import { signIn } from '~/e2e/signIn'
import { bench } from '~/tools/bench'

const addressOf = (name: string) => `/create/document-editor?id=${sampleId(`${name}, document`)}`

/** Keeps the moment after the first frame with the text: one reads it while the pages behind it are still being measured. */
const keepMoment = () =>
  new MutationObserver((_, observer) => {
    if (!document.querySelector('.document-text section')) return
    observer.disconnect()
    requestAnimationFrame(() => setTimeout(() => performance.mark('text')))
  }).observe(document, { childList: true, subtree: true })

/** From the address to the first frame with the text; the quickest of some tries. */
async function openingTime(page: Page, address: string): Promise<number> {
  const times: number[] = []
  for (let turn = 0; turn < 4; turn++) {
    await page.goto(address)
    const shown = await page.waitForFunction(() => performance.getEntriesByName('text')[0]?.startTime)
    times.push((await shown.jsonValue()) ?? 0)
  }
  return Math.min(...times)
}

const keys = 60

/** How long the page works for each letter in the middle of a paragraph. */
async function keyTime(page: Page): Promise<number> {
  await page.getByRole('textbox', { name: 'Text' }).locator('p').nth(2).click()
  await page.keyboard.type('a ', { delay: 30 })
  return workPerKey(page, () => page.keyboard.type('glaze '.repeat(keys / 6), { delay: 30 }))
}

/** Tells how long the page has worked so far, however busy the machine is. */
async function workOf(page: Page): Promise<() => Promise<number>> {
  const metrics = await page.context().newCDPSession(page)
  await metrics.send('Performance.setTimeDomain', { timeDomain: 'threadTicks' })
  await metrics.send('Performance.enable')
  return async () => {
    const { metrics: all } = await metrics.send('Performance.getMetrics')
    return (all.find(({ name }) => name === 'TaskDuration')?.value ?? 0) * 1000
  }
}

async function workPerKey(page: Page, write: () => Promise<void>): Promise<number> {
  const worked = await workOf(page)
  const before = await worked()
  await write()
  return ((await worked()) - before) / keys
}

/** How long somebody waits for the frame that answers a key. */
async function answerTime(page: Page, keys: string): Promise<number> {
  await page.evaluate(() => {
    const note = ({ key, timeStamp }: KeyboardEvent) => {
      if (key === 'Control') return
      removeEventListener('keydown', note, true)
      requestAnimationFrame(() => setTimeout(() => performance.measure('answer', { start: timeStamp })))
    }
    performance.clearMeasures('answer')
    addEventListener('keydown', note, true)
  })
  await page.keyboard.press(keys)
  const answer = await page.waitForFunction(() => performance.getEntriesByName('answer')[0]?.duration)
  return (await answer.jsonValue()) ?? 0
}

/** How long the page works to put all of a text in bold, and how long somebody waits to see that, and to see it undone. */
async function boldTimes(page: Page): Promise<{ work: number; seen: number; undone: number }> {
  const text = page.getByRole('textbox', { name: 'Text' })
  await text.locator('p').nth(2).click()
  const worked = await workOf(page)
  const saved = () => page.getByRole('banner').getByText('Saved', { exact: true }).waitFor()
  const least = { work: Infinity, seen: Infinity, undone: Infinity }
  for (let turn = 0; turn < 4; turn++) {
    await page.keyboard.press('Control+a')
    await page.waitForTimeout(500)
    const before = await worked()
    least.seen = Math.min(least.seen, await answerTime(page, 'Control+b'))
    // Before it is saved.
    await page.waitForTimeout(1500)
    least.work = Math.min(least.work, (await worked()) - before)
    await saved()
    least.undone = Math.min(least.undone, await answerTime(page, 'Control+z'))
    await page.waitForTimeout(1500)
    await saved()
  }
  return least
}

/** How long the page works for each letter that somebody else writes into the same text. */
async function colleagueKeyTime(page: Page, browser: Browser, address: string): Promise<number> {
  const context = await browser.newContext({ baseURL: address, viewport: { width: 1440, height: 900 } })
  const colleague = await context.newPage()
  await signIn(colleague)
  await colleague.goto(page.url())
  await colleague.getByRole('textbox', { name: 'Text' }).locator('p').nth(4).click()
  await colleague.keyboard.type('a ', { delay: 30 })
  await page.waitForTimeout(1000)
  const time = await workPerKey(page, () => colleague.keyboard.type('glaze '.repeat(keys / 6), { delay: 30 }))
  await context.close()
  return time
}

/** How long the page works for each letter in a cell of a new table. */
async function tableKeyTime(page: Page, rows: number): Promise<number> {
  await page.goto('/create/document-editor?mode=blank')
  const text = page.getByRole('textbox', { name: 'Text' })
  await text.click()
  await text.evaluate((field, count) => {
    const row = '<tr><td>Clay</td><td>Glaze</td><td>Fire</td></tr>'
    const clipboardData = new DataTransfer()
    clipboardData.setData('text/html', `<table>${row.repeat(count)}</table>`)
    field.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
  }, rows)
  await text.getByRole('cell').nth(4).click()
  await page.keyboard.type('a ', { delay: 30 })
  // Until it is stored it is sent whole.
  await page.getByRole('banner').getByText('Saved', { exact: true }).waitFor()
  await page.waitForTimeout(1000)
  return workPerKey(page, () => page.keyboard.type('glaze '.repeat(keys / 6), { delay: 30 }))
}

/** From the menu to the file, once the writer is there. With open suggestions, it asks first how these should look. */
async function pdfTime(page: Page, address: string, hasSuggestions = false): Promise<number> {
  await page.goto(address)
  await page.locator('.document-text section').first().waitFor()
  const times: number[] = []
  for (let turn = 0; turn < 3; turn++) {
    await page.getByRole('button', { name: 'Export', exact: true }).click()
    const form = page.getByRole('menuitem', { name: 'PDF Document' })
    await form.waitFor()
    if (hasSuggestions) await form.click()
    const last = hasSuggestions ? page.getByRole('button', { name: 'Continue', exact: true }) : form
    const start = Date.now()
    await Promise.all([page.waitForEvent('download'), last.click()])
    times.push(Date.now() - start)
    await last.waitFor({ state: 'hidden' })
  }
  return Math.min(...times)
}

export default bench(async ({ browser, address }) => {
  const context = await browser.newContext({ baseURL: address, viewport: { width: 1440, height: 900 } })
  const page = await context.newPage()
  await page.addInitScript(keepMoment)
  await signIn(page)
  const short = await openingTime(page, addressOf('Nordhem launch plan'))
  const shortKey = await keyTime(page)
  const long = await openingTime(page, addressOf('Kiln handbook'))
  const longKey = await keyTime(page)
  const colleagueKey = await colleagueKeyTime(page, browser, address)
  const smallTable = await tableKeyTime(page, 5)
  const largeTable = await tableKeyTime(page, 500)
  const shortPdf = await pdfTime(page, addressOf('Nordhem launch plan'), true)
  const longPdf = await pdfTime(page, addressOf('Kiln handbook'))
  const bold = await boldTimes(page)
  await context.close()
  return {
    'Opening a document of 200 pages, against one page': `${(long / short).toFixed(1)} ×`,
    'Opening a document of 200 pages': `${long.toFixed(0)} ms`,
    'Work of the page to put 200 pages in bold': `${bold.work.toFixed(0)} ms`,
    'Until 200 pages are seen in bold, and as before': `${bold.seen.toFixed(0)}, ${bold.undone.toFixed(0)} ms`,
    'A key in 200 pages, against one page': `${(longKey / shortKey).toFixed(1)} ×`,
    'A key in 200 pages': `${longKey.toFixed(1)} ms`,
    'A key in a table of 500 rows, against one of 5': `${(largeTable / smallTable).toFixed(1)} ×`,
    'A PDF of 200 pages, against one page': `${(longPdf / shortPdf).toFixed(0)} ×`,
    'A colleague’s key in 200 pages, against one’s own': `${(colleagueKey / longKey).toFixed(1)} ×`,
  }
})
