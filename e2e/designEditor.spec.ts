import { expect, type Locator, test } from '@playwright/test'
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
