/*
 * Cuts a rectangle to the circle above it, exports the result, shifts the rectangle inside the
 * mask and releases both. The width field tells which of them is chosen at each step: 200 for the
 * mask, 600 for the rectangle.
 */
import { expect, test } from '@playwright/test'
import { newDesign } from './design'
import { signIn } from './signIn'

test('a shape is cut to another one, moved behind it, and let out again', async ({ page }) => {
  const address = await newDesign([
    { x: 100, y: 100, width: 600, height: 400, fill: '#31558c' },
    { x: 300, y: 200, width: 200, height: 200, fill: '#b9563a', type: 'circle' },
  ])
  await signIn(page, 'aiko', address)
  const [ground, circle] = [page.locator('[data-element-id="box-1"]'), page.locator('[data-element-id="box-2"]')]
  // Until all panels are there the page still moves under the pointer.
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Export', exact: true })).toBeVisible()
  await circle.click()
  // A click in the middle would hit the circle, which covers it. Near the corner there is just the
  // rectangle.
  await ground.click({ modifiers: ['Shift'], position: { x: 40, y: 40 } })
  await page.getByRole('button', { name: 'Mask with shape' }).click()
  await expect(circle).toBeHidden()
  const width = page.getByRole('spinbutton', { name: 'W', exact: true })
  await expect(width).toHaveValue('200')
  const [picture] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: 'Export as PNG' }).click(),
  ])
  expect(picture.suggestedFilename()).toBe('Mask.png')

  await page.getByRole('button', { name: 'Move inside' }).click()
  await expect(width).toHaveValue('600')
  await page.keyboard.press('Shift+ArrowLeft')
  await page.keyboard.press('Escape')
  await expect(width).toHaveValue('200')
  await page.getByRole('button', { name: 'Release mask' }).click()
  await circle.click()
  // The shift inside moved the rectangle alone, so the circle is still at its first X.
  await expect(page.getByRole('spinbutton', { name: 'X' })).toHaveValue('300')
})
