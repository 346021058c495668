import type { Page } from '@playwright/test'
import { signIn } from '~/e2e/signIn'
import { bench } from '~/tools/bench'
import { newTeam } from '~/tools/testPeople'

/** Their lengths in seconds. */
const films = { 'wire-cut': 6, kiln: 10 }

/** The middle of the times between two frames. */
const frameTime = (page: Page) =>
  page.evaluate(async () => {
    const times: number[] = []
    let last = performance.now()
    for (let frame = 0; frame < 90; frame++) {
      await new Promise(requestAnimationFrame)
      times.push(performance.now() - last)
      last = performance.now()
    }
    return times.toSorted((one, other) => one - other)[45] ?? 0
  })

export default bench(async ({ browser, address }) => {
  const { people } = await newTeam('owner')
  const page = await browser.newPage({ baseURL: address, viewport: { width: 1440, height: 900 } })
  // Its dialog can't be answered here; without it the file goes to the downloads.
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  await signIn(page, people.owner.email, '/create')
  await page.goto('/create/video-editor?mode=timeline')
  const chosen = page.waitForEvent('filechooser')
  await page.getByRole('region', { name: 'Film' }).getByRole('button', { name: 'Upload' }).click()
  await (await chosen).setFiles(Object.keys(films).map((name) => `backend/sample/videos/films/${name}.webm`))
  await page.getByRole('region', { name: 'Timeline' }).getByRole('button', { name: 'kiln', exact: true }).waitFor()
  await page.getByRole('button', { name: 'Text', exact: true }).click()
  await page.getByRole('button', { name: 'Add a title' }).click()
  const before = await frameTime(page)

  await page.getByRole('button', { name: 'Export', exact: true }).click()
  const saved = page.waitForEvent('download', { timeout: 300_000 })
  const begun = performance.now()
  await page.getByRole('dialog', { name: 'Export' }).getByRole('button', { name: 'Export' }).click()
  await page.getByRole('region', { name: 'Export' }).waitFor()
  const during = await frameTime(page)
  await saved
  const length = Object.values(films).reduce((sum, seconds) => sum + seconds * 1000, 0)
  const took = performance.now() - begun
  await page.close()
  return {
    'Writing a film in 1080p, against its length (at most 1.5)': `× ${(took / length).toFixed(1)}`,
    'Between two frames of the page meanwhile, against before (at most 2)': `× ${(during / before).toFixed(1)}`,
  }
})
