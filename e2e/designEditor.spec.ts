import { expect, type Locator, type Page, test } from '@playwright/test'
import { newDesign } from './design'
import { signIn } from './signIn'

const boxOf = async (element: Locator) => {
  const { x, y, width, height } = (await element.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 }
  return { x: Math.round(x), y: Math.round(y), width: Math.round(width), height: Math.round(height) }
}

test('a shape is moved, put back, nudged, and stays where it was saved', async ({ page }) => {
  const address = await newDesign([{ x: 100, y: 100, width: 200, height: 200, fill: '#b9563a' }])
  await signIn(page, 'aiko', address)
  const shape = page.locator('[data-element-id="box-1"]')
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  const start = await boxOf(shape)

  await shape.hover()
  await page.mouse.down()
  await page.mouse.move(start.x + 200, start.y + 150, { steps: 5 })
  await page.mouse.up()
  await expect.poll(() => boxOf(shape)).not.toEqual(start)
  await page.keyboard.press('Control+z')
  await expect.poll(() => boxOf(shape)).toEqual(start)

  const across = page.getByRole('spinbutton', { name: 'X' })
  await page.keyboard.press('Shift+ArrowRight')
  await page.keyboard.press('ArrowRight')
  await expect(across).toHaveValue('111')
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.reload()
  await shape.click()
  await expect(across).toHaveValue('111')
})

test('shapes are lined up, and a deleted one comes back between its neighbours', async ({ page }) => {
  const address = await newDesign([
    { x: 50, y: 100, width: 100, height: 100, fill: '#b9563a' },
    { x: 300, y: 200, width: 100, height: 150, fill: '#c8913a' },
    { x: 800, y: 300, width: 100, height: 200, fill: '#31558c' },
  ])
  await signIn(page, 'aiko', address)
  const shapes = [1, 2, 3].map((number) => page.locator(`[data-element-id="box-${number}"]`))
  const boxes = () => Promise.all(shapes.map(boxOf))
  await shapes[0]?.click()
  for (const shape of shapes.slice(1)) await shape.click({ modifiers: ['Shift'] })
  await page.getByRole('button', { name: 'Align bottom' }).click()
  await page.getByRole('button', { name: 'Spread evenly across' }).click()
  await expect
    .poll(async () => {
      const [first, second, third] = await boxes()
      if (!first || !second || !third) return undefined
      const ends = [first, second, third].map(({ y, height }) => Math.abs(y + height - third.y - third.height) < 2)
      return [...ends, Math.abs(second.x - first.x - (third.x - second.x)) < 2]
    })
    .toEqual([true, true, true, true])

  await page.keyboard.press('Escape')
  await shapes[1]?.click()
  await page.keyboard.press('Delete')
  await expect(page.locator('[data-element-id]')).toHaveCount(2)
  await page.keyboard.press('Control+z')
  const order = () => page.locator('[data-element-id]').evaluateAll((all) => all.map((one) => one.dataset.elementId))
  await expect.poll(order).toEqual(['box-1', 'box-2', 'box-3'])
})

test('work without a connection is saved when it comes back, and never over that of another tab', async ({ page }) => {
  const address = await newDesign([{ x: 100, y: 100, width: 200, height: 200, fill: '#b9563a' }])
  await signIn(page, 'aiko', address)
  const older = await page.context().newPage()
  await older.goto(address)
  const across = (tab: Page) => tab.getByRole('spinbutton', { name: 'X' })
  const shapeIn = (tab: Page) => tab.locator('[data-element-id="box-1"]')
  const saved = (tab: Page) => tab.getByText('Saved', { exact: true })
  await expect(saved(older)).toBeVisible()

  await page.context().setOffline(true)
  await shapeIn(page).click()
  await page.keyboard.press('Shift+ArrowRight')
  await expect(page.getByText('Not saved yet')).toBeVisible()
  await page.context().setOffline(false)
  await expect(saved(page)).toBeVisible()

  await shapeIn(older).click()
  await older.keyboard.press('ArrowDown')
  await older.getByRole('button', { name: 'Keep mine as a copy' }).click()
  await expect(older.getByText('Shelf, my version')).toBeVisible()
  await shapeIn(older).click()
  await expect(across(older)).toHaveValue('100')
  await page.reload()
  await shapeIn(page).click()
  await expect(across(page)).toHaveValue('110')
})

test('what a closed browser had not saved is offered again', async ({ page }) => {
  const address = await newDesign([{ x: 100, y: 100, width: 200, height: 200, fill: '#b9563a' }])
  await signIn(page, 'aiko', address)
  const shape = (tab: Page) => tab.locator('[data-element-id="box-1"]')
  await page.route('**/design-content/**', (route) => route.abort())
  await shape(page).click()
  await page.keyboard.press('Shift+ArrowRight')
  await expect(page.getByText('Not saved yet')).toBeVisible()
  await page.close()

  const next = await page.context().newPage()
  await next.goto(address)
  await next.getByRole('button', { name: 'Restore' }).click()
  await shape(next).click()
  await expect(next.getByRole('spinbutton', { name: 'X' })).toHaveValue('110')
  await expect(next.getByText('Saved', { exact: true })).toBeVisible()
  await next.reload()
  await expect(next.getByText('Saved', { exact: true })).toBeVisible()
  await expect(next.getByRole('button', { name: 'Restore' })).toBeHidden()
})
