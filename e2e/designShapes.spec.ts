import { expect, test } from '@playwright/test'
import { newDesign } from './design'
import { signIn } from './signIn'

test('a vase is drawn, changed by its points, and cut by another shape', async ({ page }) => {
  const address = await newDesign([
    { x: 600, y: 100, width: 300, height: 300, fill: '#31558c', type: 'circle' },
    { x: 750, y: 100, width: 200, height: 300, fill: '#b9563a' },
    { x: 600, y: 600, width: 300, height: 100, fill: '#33483f', type: 'text', text: 'Vase', fontSize: 60 },
  ])
  await signIn(page, 'aiko', address)
  const shapes = [1, 2, 3].map((number) => page.locator(`[data-element-id="box-${number}"]`))
  const [circle, box, words] = shapes
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  const { x = 0, y = 0, width = 1 } = (await page.locator('.canvas-page').boundingBox()) ?? {}
  const at = (across: number, down: number) => [x + (across * width) / 1000, y + (down * width) / 1000] as const
  const field = (name: string) => page.getByRole('spinbutton', { name, exact: true })

  await page.keyboard.press('n')
  await page.mouse.click(...at(100, 100))
  await page.mouse.click(...at(300, 100))
  await page.mouse.move(...at(300, 400))
  await page.mouse.down()
  await page.mouse.move(...at(200, 400), { steps: 3 })
  await page.mouse.up()
  await page.mouse.click(...at(100, 300))
  await page.mouse.click(...at(100, 100))
  await expect(field('X')).toHaveValue('100')

  await page.keyboard.press('Enter')
  await expect(page.getByText('Choose a point to change it')).toBeVisible()
  await page.mouse.click(...at(200, 100))
  await expect(field('X')).toHaveValue('200')
  await page.mouse.move(...at(200, 100))
  await page.mouse.down()
  await page.mouse.move(...at(200, 40), { steps: 3 })
  await page.mouse.up()
  await expect(field('Y')).toHaveValue('40')
  await page.getByRole('radio', { name: 'Symmetric' }).click()
  await page.keyboard.press('Control+z')
  await expect(page.getByRole('radio', { name: 'Corner' })).toBeChecked()
  await page.keyboard.press('Control+z')
  await expect(field('Y')).toHaveValue('100')
  await page.keyboard.press('Escape')

  await circle?.click({ position: { x: 20, y: 90 } })
  await words?.click({ modifiers: ['Shift'] })
  await page.getByRole('button', { name: 'Subtract' }).click()
  await expect(page.getByText('Only shapes and lines can be combined')).toBeVisible()
  // Elsewhere on it: twice at one place would be a double click.
  await words?.click({ modifiers: ['Shift'], position: { x: 10, y: 10 } })
  await box?.click({ modifiers: ['Shift'], position: { x: 85, y: 90 } })
  await page.getByRole('button', { name: 'Subtract' }).click()
  await expect(field('W')).toHaveValue('150')
  await expect(box!).toBeHidden()
  await page.keyboard.press('Control+z')
  await expect(box!).toBeVisible()
})
