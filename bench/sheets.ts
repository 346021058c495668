import type { Page } from '@playwright/test'
import { sheetCell } from '~/e2e/sheetCell'
import { signIn } from '~/e2e/signIn'
import { cellKey } from '~/modules/sheets/model/address'
import { bench } from '~/tools/bench'
import { askProjects, newTeam } from '~/tools/testPeople'

const [rows, cols] = [10_000, 100]

/** A million cells, 50,000 of them formulas that read one and the same. Older files hold them by their names. */
function largeBook(isOlder = false): Blob {
  const cells = Array.from({ length: rows }, (_, row): [number, (number | object)[]] => [
    row,
    Array.from({ length: cols }, (__, col) => {
      const value = (row * col) % 977
      return row > 0 && col < 5 ? { value, formula: `=F${row + 1}*2+$G$1` } : value
    }),
  ])
  const named = () =>
    cells.flatMap(([row, list]) =>
      list.map((cell, col) => [cellKey(row, col), typeof cell === 'number' ? { value: cell } : cell]),
    )
  const sheet = { id: 'large', name: 'Large', colWidths: {}, rowHeights: {} }
  const sheets = isOlder
    ? { sheets: [{ ...sheet, cells: Object.fromEntries(named()) }] }
    : { sheetsByRow: [{ ...sheet, cells }] }
  return new Blob([JSON.stringify({ activeSheetId: 'large', ...sheets })], { type: 'application/json' })
}

/** Until its first cells stand there, at the quickest of some openings, and the longest time in which the page did not answer. */
async function openingTimes(page: Page, path: string, turns = 4): Promise<{ shown: number; stall: number }> {
  const times: { shown: number; stall: number }[] = []
  for (let turn = 0; turn < turns; turn++) {
    await page.goto(path, { waitUntil: 'commit' })
    await sheetCell(page, 3, 7).waitFor()
    const shown = await page.evaluate(() => performance.now())
    times.push({ shown, stall: await longestStall(page) })
  }
  return { shown: Math.min(...times.map(({ shown }) => shown)), stall: Math.min(...times.map(({ stall }) => stall)) }
}

/** Of all that the page did so far, until it rests. */
async function longestStall(page: Page, since = 0): Promise<number> {
  await page.waitForTimeout(2000)
  return page.evaluate(async (start) => {
    const tasks: number[] = []
    const observer = new PerformanceObserver((list) => {
      for (const { startTime, duration } of list.getEntries()) if (startTime >= start) tasks.push(duration)
    })
    observer.observe({ type: 'longtask', buffered: true })
    await new Promise((resolve) => setTimeout(resolve, 100))
    observer.disconnect()
    return Math.max(0, ...tasks)
  }, since)
}

async function insertingStall(page: Page): Promise<number> {
  await sheetCell(page, 3, 7).click({ button: 'right' })
  await page.getByRole('menuitem', { name: 'Rows' }).hover()
  const entry = page.getByRole('menuitem', { name: 'Insert row above' })
  await entry.waitFor()
  const start = await page.evaluate(() => performance.now())
  await entry.click()
  return longestStall(page, start)
}

const typed = 20

/** What the page works for one number that is typed, however busy the machine is. */
async function typingTime(page: Page): Promise<number> {
  const metrics = await page.context().newCDPSession(page)
  await metrics.send('Performance.setTimeDomain', { timeDomain: 'threadTicks' })
  await metrics.send('Performance.enable')
  const worked = async () => {
    const { metrics: all } = await metrics.send('Performance.getMetrics')
    return (all.find(({ name }) => name === 'TaskDuration')?.value ?? 0) * 1000
  }
  const address = page.getByRole('textbox', { name: /^Cell reference/ })
  await address.fill('H5')
  await address.press('Enter')
  const before = await worked()
  for (let count = 0; count < typed; count++) {
    await page.keyboard.type('7')
    await page.keyboard.press('Enter')
  }
  return ((await worked()) - before) / typed
}

/** The middle of the times between two frames while somebody scrolls. */
const frameTime = (page: Page) =>
  page.getByRole('grid').evaluate(async (grid) => {
    const times: number[] = []
    let last = performance.now()
    for (let frame = 0; frame < 120; frame++) {
      grid.scrollTop += 120
      await new Promise(requestAnimationFrame)
      times.push(performance.now() - last)
      last = performance.now()
    }
    return times.toSorted((one, other) => one - other)[60] ?? 0
  })

export default bench(async ({ browser, address }) => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { owner } = people
  async function store(book: Blob): Promise<string> {
    const id = crypto.randomUUID()
    await askProjects(owner, 'POST', { id, workspace_id, name: 'Large', project_type: 'sheet' })
    const name = `${workspace_id}/${id}/large.json`
    const { error } = await owner.client.storage.from('design-content').upload(name, book)
    if (error) throw error
    await askProjects(owner, 'PATCH', { id, action: 'bump-version', content_storage_key: name })
    return `/create/sheet?id=${id}`
  }
  const [path, olderPath] = [await store(largeBook()), await store(largeBook(true))]

  const page = await browser.newPage({ baseURL: address, viewport: { width: 1440, height: 900 } })
  await signIn(page, owner.email, '/create/sheet')
  await page.getByRole('textbox', { name: 'Cell', exact: true }).waitFor()
  const empty = await typingTime(page)
  const older = await openingTimes(page, olderPath, 1)
  const again = await openingTimes(page, olderPath)
  const opening = await openingTimes(page, path)
  const inserting = await insertingStall(page)
  const large = await typingTime(page)
  const frame = await frameTime(page)
  await page.close()
  return {
    'A million cells, shown': `${opening.shown.toFixed(0)} ms`,
    'The longest stall while they open (at most 300 ms)': `${opening.stall.toFixed(0)} ms`,
    'The same from an older file, the first time': `${older.shown.toFixed(0)} ms, ${older.stall.toFixed(0)} ms`,
    '– from then on': `${again.shown.toFixed(0)} ms, ${again.stall.toFixed(0)} ms`,
    'The same for a row that comes between them': `${inserting.toFixed(0)} ms`,
    'A number typed among a million cells, against an empty sheet (at most 2)': `× ${(large / empty).toFixed(1)}`,
    'Between two frames while a million cells scroll (at most 17 ms)': `${frame.toFixed(0)} ms`,
  }
})
