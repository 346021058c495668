import { expect, test } from '@playwright/test'
import { newDesign } from './design'
import { signIn } from './signIn'

test('a new text is saved while it is written, and one undo takes it away', async ({ page }) => {
  const address = await newDesign([{ x: 600, y: 100, width: 200, height: 200, fill: '#b9563a' }])
  await signIn(page, 'aiko', address)
  const shape = page.locator('[data-element-id="box-1"]')
  await shape.click()
  await page.keyboard.press('t')
  const { x, y } = (await shape.boundingBox()) ?? { x: 0, y: 0 }
  await page.mouse.click(x - 150, y + 50)
  const field = page.getByRole('textbox', { name: 'Text', exact: true })
  await field.pressSequentially('Open until')
  await expect(page.getByText('Unsaved changes')).toBeVisible()
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await field.pressSequentially(' six')
  await expect(field).toHaveText('Open until six')

  await page.keyboard.press('Escape')
  const written = page.locator('[data-element-id]', { hasText: 'Open until six' })
  await expect(written).toBeVisible()
  await page.keyboard.press('Control+z')
  await expect(written).toHaveCount(0)
  await expect(page.getByRole('button', { name: 'Undo' })).toBeDisabled()
})
