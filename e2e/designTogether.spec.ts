import { expect, type Page, test } from '@playwright/test'
import { halden, sampleId } from '~/backend/server/samples/sample'
import { member } from '~/tools/testPeople'
import { newDesign } from './design'
import { signIn } from './signIn'
import { waitUntilKept } from './waitUntilKept'

const placeOf = async (page: Page, id: string) => {
  const { x = 0, y = 0 } = (await page.locator(`[data-element-id="${id}"]`).boundingBox()) ?? {}
  return [Math.round(x), Math.round(y)]
}

test('two people work on one design at once, see each other and talk about it in place', async ({ page, browser }) => {
  // Two browsers at work take more than twice as long on a busy machine.
  test.slow()
  const address = await newDesign([
    { x: 100, y: 100, width: 500, height: 48, type: 'text', text: 'Pine glaze', fontSize: 40, fill: '#33483f' },
    { x: 300, y: 300, width: 200, height: 200, fill: '#b9563a' },
  ])
  const context = await browser.newContext({ baseURL: test.info().project.use.baseURL, timezoneId: 'Europe/Oslo' })
  const colleague = await context.newPage()
  await Promise.all([signIn(page, 'aiko', address), signIn(colleague, 'jonas', address)])
  await expect(page.getByRole('img', { name: 'Jonas Lind' })).toBeVisible()
  await expect(colleague.getByRole('img', { name: 'Aiko Maeda' })).toBeVisible()

  // A drag is seen before the pointer lets go.
  const shape = colleague.locator('[data-element-id="box-2"]')
  const before = await placeOf(page, 'box-2')
  await shape.hover()
  await colleague.mouse.down()
  const { x = 0, y = 0, width = 0, height = 0 } = (await shape.boundingBox()) ?? {}
  await colleague.mouse.move(x + width / 2 + 60, y + height / 2 + 40, { steps: 4 })
  await expect.poll(() => placeOf(page, 'box-2')).toEqual(await placeOf(colleague, 'box-2'))
  expect(await placeOf(page, 'box-2')).not.toEqual(before)
  await colleague.mouse.up()

  // Both write in one text, and each takes back only their own words.
  const words = '[data-element-id="box-1"]'
  const fields = [page, colleague].map((each) => each.getByRole('textbox', { name: 'Text', exact: true }))
  await colleague.locator(words).dblclick()
  await colleague.keyboard.press('Home')
  await page.locator(words).dblclick()
  await page.keyboard.press('End')
  await Promise.all([page.keyboard.type(' for bowls'), colleague.keyboard.type('New ')])
  for (const field of fields) await expect(field).toHaveText('New Pine glaze for bowls')
  await page.keyboard.press('Control+z')
  for (const field of fields) await expect(field).toHaveText('New Pine glaze')
  for (const each of [page, colleague]) await each.keyboard.press('Escape')
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()

  await page.keyboard.press('Escape')
  await page.keyboard.press('c')
  await page.locator('[data-element-id="box-2"]').click({ force: true })
  await page.getByRole('textbox', { name: 'Write a comment' }).fill('A little larger?')
  await page.keyboard.press('Enter')
  await colleague.getByRole('button', { name: 'Comment by Aiko Maeda' }).click()
  const list = colleague.getByRole('complementary', { name: 'Comments' })
  await expect(list).toContainText('A little larger?')
  await list.getByRole('textbox', { name: 'Reply' }).fill('Gladly')
  await colleague.keyboard.press('Enter')
  await expect(page.getByRole('complementary', { name: 'Comments' })).toContainText('Gladly')
  await list.getByRole('button', { name: 'Resolve' }).click()
  await expect(page.getByRole('button', { name: 'Show resolved (1)' })).toBeVisible()
})

test('a guest sees a design only until access is taken back', async ({ page }) => {
  const address = await newDesign([{ x: 100, y: 100, width: 200, height: 200, fill: '#b9563a' }])
  const author = await member('aiko')
  const access = author.from('canvas_design_collaborators')
  const design_id = address.replace(/.*=/, '')
  const user_id = sampleId('Emil Strand')
  await access.insert({ workspace_id: halden, design_id, user_id, role: 'viewer' }).throwOnError()
  const joined = page
    .waitForEvent('websocket')
    .then((socket) =>
      socket.waitForEvent('framereceived', ({ payload }) => String(payload).includes(`design:${design_id}`)),
    )
  await signIn(page, 'emil@strand.example', address)
  await expect(page.locator('[data-element-id="box-1"]')).toBeVisible()
  await joined
  await access.delete().eq('design_id', design_id).throwOnError()
  await expect(page.getByRole('heading', { name: /have access/ })).toBeVisible()
})

test('work without a connection outlives a reload and joins what a colleague did meanwhile', async ({
  page: colleague,
  browser,
}) => {
  test.slow()
  const address = await newDesign([
    { x: 100, y: 100, width: 200, height: 200, fill: '#b9563a' },
    { x: 600, y: 400, width: 200, height: 200, fill: '#31558c' },
  ])
  const { baseURL } = test.info().project.use
  const context = await browser.newContext({ baseURL, timezoneId: 'Europe/Oslo', serviceWorkers: 'allow' })
  const page = await context.newPage()
  const placeIn = async (each: Page, id: string) => {
    await each.locator(`[data-element-id="${id}"]`).click()
    return each.getByRole('spinbutton', { name: 'X', exact: true })
  }
  await signIn(page, 'aiko', address)
  await placeIn(page, 'box-1')
  await waitUntilKept(page)
  await context.setOffline(true)
  await page.keyboard.press('Shift+ArrowRight')
  await expect(page.getByText('Not saved yet')).toBeVisible()
  await page.reload()
  await expect(await placeIn(page, 'box-1')).toHaveValue('110')
  await page.keyboard.press('Shift+ArrowRight')

  await signIn(colleague, 'jonas', address)
  await placeIn(colleague, 'box-2')
  await colleague.keyboard.press('Shift+ArrowRight')
  await expect(colleague.getByText('Unsaved changes')).toBeVisible()
  await expect(colleague.getByText('Saved', { exact: true })).toBeVisible()
  await context.setOffline(false)
  await expect(await placeIn(colleague, 'box-1')).toHaveValue('120')
  await expect(await placeIn(page, 'box-2')).toHaveValue('610')
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
})
