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

test('marked words get a look of their own, in a text that becomes a list', async ({ page }) => {
  const look = { type: 'text', text: 'Pine glaze', fontSize: 40, fontWeight: '400', fontFamily: 'Golos Text' }
  const address = await newDesign([{ x: 100, y: 100, width: 500, height: 48, fill: '#33483f', ...look }])
  await signIn(page, 'aiko', address)
  const text = page.locator('[data-element-id="box-1"]')
  await text.dblclick()
  const field = page.getByRole('textbox', { name: 'Text', exact: true })
  await page.keyboard.press('End')
  await page.keyboard.press('Control+Shift+ArrowLeft')
  await page.keyboard.press('Control+b')
  await page
    .getByRole('button', { name: /^Font:/ })
    .first()
    .click()
  await page.getByRole('combobox', { name: 'Search fonts' }).fill('Anton')
  await page.keyboard.press('Enter')
  const word = field.getByText('glaze', { exact: true })
  await expect(word).toHaveCSS('font-family', /Anton/)
  await expect(field).toBeFocused()

  await page.keyboard.press('Control+z')
  await expect(word).toHaveCSS('font-weight', '700')
  await page.keyboard.press('Home')
  await page.keyboard.type('- ')
  await page.keyboard.press('End')
  await page.keyboard.press('Enter')
  await page.keyboard.type('Sand')
  await page.keyboard.press('Escape')
  await expect(text).toHaveText('•Pine glaze•Sand')
  await expect(text.getByText('glaze', { exact: true })).toHaveCSS('font-weight', '700')

  await page.keyboard.press('Control+f')
  await page.getByRole('textbox', { name: 'Find in this design' }).fill('sand')
  await expect(page.getByText('1 of 1', { exact: true })).toBeVisible()
})

test('a size, a line and a colour reach the words that are meant', async ({ page }) => {
  const look = { type: 'text', text: 'Sale', fontSize: 40, fontFamily: 'Golos Text', textDecoration: 'underline' }
  const address = await newDesign([{ x: 100, y: 100, width: 500, height: 48, fill: '#33483f', ...look }])
  await signIn(page, 'aiko', address)
  const text = page.locator('[data-element-id="box-1"]')
  await text.dblclick()
  const field = page.getByRole('textbox', { name: 'Text', exact: true })
  await page.keyboard.press('Control+a')
  await page.keyboard.type('Pine glaze')
  await page.keyboard.press('Control+Shift+ArrowLeft')
  const size = page.getByLabel('Size', { exact: true })
  await size.fill('60')
  const word = field.getByText('glaze', { exact: true })
  await expect(word).toHaveCSS('font-size', '60px')
  await page.getByRole('toolbar', { name: 'Text' }).getByRole('button', { name: 'Underline' }).click()
  await expect(field).toHaveCSS('text-decoration-line', 'none')
  await expect(field.getByText('Pine')).toHaveCSS('text-decoration-line', 'underline')

  await field.press('Escape')
  await expect(size).toHaveAttribute('placeholder', 'Mixed')
  await page.getByLabel('Opacity: Fill color').fill('40')
  await expect(text.getByText('glaze')).toHaveCSS('color', /rgba\(51, 72, 63, 0\.4/)
})

test('words that run beyond the end of a curve are pointed out, and fit again', async ({ page }) => {
  const look = { type: 'text', text: 'Pine', fontSize: 40, textPath: 'arc-up', autoHeight: false }
  const address = await newDesign([{ x: 100, y: 100, width: 300, height: 100, fill: '#33483f', ...look }])
  await signIn(page, 'aiko', address)
  const text = page.locator('[data-element-id="box-1"]')
  await text.getByText('Pine').dblclick()
  await page.keyboard.type('Autumn glazes from Solvang')
  await page.keyboard.press('Escape')
  const mark = text.getByLabel('The text does not fit')
  await expect(mark).toBeVisible()
  await page.getByRole('button', { name: 'Fit text' }).click()
  await expect(mark).toBeHidden()
})

test('what lies in the bow of a curved text is chosen there, and the text by its words', async ({ page }) => {
  const look = { type: 'text', text: 'Pine glazes', fontSize: 40, textPath: 'arc-up', autoHeight: false }
  const address = await newDesign([
    { x: 200, y: 100, width: 100, height: 60, fill: '#b9563a' },
    { x: 100, y: 100, width: 300, height: 200, fill: '#33483f', ...look },
  ])
  await signIn(page, 'aiko', address)
  const { x, y, width, height } = (await page.locator('[data-element-id="box-1"]').boundingBox()) ?? {}
  await page.mouse.click(x! + width! / 2, y! + height! / 2)
  const radius = page.getByText('Corner radius')
  await expect(radius).toBeVisible()
  await page.locator('[data-element-id="box-2"]').getByText('Pine').click()
  await expect(radius).toBeHidden()
})
