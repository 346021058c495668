import { expect, type Locator, type Page, test } from '@playwright/test'
import { newDesign } from './design'
import { presentationFile } from './presentationFile'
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

test('writing goes on while it is saved', async ({ page }) => {
  const words = { type: 'text', text: 'Glaze', fontSize: 60, x: 100, y: 100, width: 600, height: 80, fill: '#33483f' }
  await signIn(page, 'aiko', await newDesign([words]))
  const text = page.locator('[data-element-id="box-1"]')
  await text.dblclick()
  await page.keyboard.type('Blue ')
  await expect(page.getByText('Unsaved changes')).toBeVisible()
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.keyboard.type('glaze')
  await expect(text).toHaveText('Blue glaze')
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
  await expect(page.locator('[data-element-id^="box-"]')).toHaveCount(2)
  await page.keyboard.press('Control+z')
  const order = () =>
    page.locator('[data-element-id^="box-"]').evaluateAll((all) => all.map((one) => one.dataset.elementId))
  await expect.poll(order).toEqual(['box-1', 'box-2', 'box-3'])
})

test('work without a connection is saved when it comes back, and reaches the other tab', async ({ page }) => {
  const address = await newDesign([{ x: 100, y: 100, width: 200, height: 200, fill: '#b9563a' }])
  await signIn(page, 'aiko', address)
  const other = await page.context().newPage()
  await other.goto(address)
  const across = (tab: Page) => tab.getByRole('spinbutton', { name: 'X' })
  const shapeIn = (tab: Page) => tab.locator('[data-element-id="box-1"]')
  const saved = (tab: Page) => tab.getByText('Saved', { exact: true })
  await shapeIn(other).click()
  await expect(across(other)).toHaveValue('100')
  await shapeIn(page).click()
  await page.keyboard.press('Shift+ArrowRight')
  await expect(across(other)).toHaveValue('110')

  await page.context().setOffline(true)
  await page.keyboard.press('Shift+ArrowRight')
  await expect(page.getByText('Not saved yet')).toBeVisible()
  await page.context().setOffline(false)
  await expect(across(other)).toHaveValue('120')
  await expect(saved(page)).toBeVisible()
  await page.reload()
  await shapeIn(page).click()
  await expect(across(page)).toHaveValue('120')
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

test('on a phone one finger resizes a shape, and two only look closer', async ({ browser }) => {
  const address = await newDesign([{ x: 200, y: 200, width: 400, height: 400, fill: '#b9563a' }])
  const context = await browser.newContext({ hasTouch: true, viewport: { width: 390, height: 844 } })
  const page = await context.newPage()
  await signIn(page, 'aiko', address)
  const shape = page.locator('[data-element-id="box-1"]')
  await shape.tap()
  const size = async () => {
    await page.getByRole('button', { name: 'Properties' }).click()
    const field = (name: string) => page.getByRole('spinbutton', { name, exact: true }).inputValue()
    const values = [Number(await field('W')), Number(await field('H'))]
    await page.getByRole('button', { name: 'Close' }).click()
    return values
  }
  const devtools = await context.newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints })
  const { x, y, width, height } = await boxOf(shape)
  const corner = { x: x + width, y: y + height }

  await touch('touchStart', corner)
  await touch('touchMove', { x: corner.x + 20, y: corner.y + 10 })
  await touch('touchMove', { x: corner.x + 40, y: corner.y + 20 })
  await touch('touchEnd')
  const [wide = 0, high = 0] = await size()
  expect(wide).toBeGreaterThan(450)
  expect(high).toBeGreaterThan(430)

  const before = await boxOf(shape)
  const other = { x: corner.x - 60, y: corner.y - 60 }
  await touch('touchStart', corner)
  await touch('touchStart', corner, other)
  await touch('touchMove', { x: corner.x + 40, y: corner.y + 40 }, { x: other.x - 40, y: other.y - 40 })
  await touch('touchEnd')
  await expect.poll(async () => (await boxOf(shape)).width).toBeGreaterThan(before.width * 1.5)
  expect(await size()).toEqual([wide, high])
  await context.close()
})

test('who may only look sees every page and moves nothing', async ({ page }) => {
  const address = await newDesign([{ x: 100, y: 100, width: 200, height: 200, fill: '#b9563a' }])
  await signIn(page, 'ida', address)
  const shape = page.locator('[data-element-id="box-1"]')
  await shape.click()
  await page.keyboard.press('Delete')
  await page.keyboard.press('ArrowRight')
  await expect(page.getByRole('spinbutton', { name: 'X' })).toHaveValue('100')
  await expect(page.getByRole('spinbutton', { name: 'X' })).toBeDisabled()
  await page.goto('/create/editor?design=8a1f0f6e-3f0c-4c57-9f4e-0d5f3b1f6a11')
  await page.getByRole('button', { name: 'Go to my projects' }).click()
  await expect(page).toHaveURL(/create\/projects/)
})

test('the author of a template sees what it allows to others', async ({ page }) => {
  const designMetadata = { template_permission: { locked: true, design_share: 'deny' } }
  const shape = { x: 100, y: 100, width: 200, height: 200, fill: '#b9563a' }
  const address = await newDesign([shape], { book_type: 'template', designMetadata })
  await signIn(page, 'aiko', address)
  const box = page.locator('[data-element-id="box-1"]')
  await page.getByRole('radio', { name: 'Restricted' }).click()
  await box.click()
  await page.keyboard.press('Delete')
  await expect(page.getByText('Action restricted')).toBeVisible()
  await expect(box).toBeVisible()
  await page.getByRole('button', { name: 'Share' }).click()
  await expect(page.getByText('This template does not allow sharing.')).toBeVisible()
  await page.getByRole('radio', { name: 'Template' }).click()
  await box.click()
  await page.keyboard.press('Delete')
  await expect(box).toBeHidden()
})

test('the slides of a presentation become pages, and a broken file changes nothing', async ({ page }) => {
  const address = await newDesign([{ x: 100, y: 100, width: 200, height: 200, fill: '#b9563a' }])
  await signIn(page, 'aiko', address)
  const importFile = async (buffer: Buffer) => {
    await page.getByRole('button', { name: 'Shelf' }).click()
    const choosing = page.waitForEvent('filechooser')
    await page.getByRole('menuitem', { name: 'Import pages from a file' }).click()
    await (await choosing).setFiles({ name: 'Fair.pptx', mimeType: '', buffer })
  }
  await importFile(Buffer.from('no presentation'))
  await expect(page.getByText('Failed to import PowerPoint')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Page 1 of 1' })).toBeVisible()
  await importFile(presentationFile(['Six colours', 'Three firings']))
  await expect(page.getByRole('button', { name: 'Page 2 of 3' })).toBeVisible()
  await expect(page.locator('[data-element-id]').getByText('Six colours')).toBeVisible()
  await page.getByRole('button', { name: 'Undo' }).click()
  await expect(page.getByRole('button', { name: 'Page 1 of 1' })).toBeVisible()
})
