import { expect, type Page, test } from '@playwright/test'
import { newDesign } from './design'
import { signIn } from './signIn'

const logo = `<svg xmlns="http://www.w3.org/2000/svg" width="200" height="100"><style>.clay { fill: #c2410c }</style>
<rect class="clay" width="80" height="100"/><circle class="clay" cx="150" cy="50" r="50"/><path d="M0 100H200" stroke="#33483f" stroke-width="4"/>
<text x="10" y="60" font-size="20" fill="#ffffff">Kiln</text></svg>`
const boards = `<svg viewBox="0 0 500 200"><g id="Page 1"><rect width="200" height="200" fill="#fde68a"/></g>
<g id="Page 2"><rect x="250" width="250" height="100" fill="#31558c"/><circle cx="300" cy="50" r="20"/></g></svg>`

/** Lets a file go over the middle of the page. */
async function drop(page: Page, name: string, content: string): Promise<void> {
  const stage = page.getByRole('application', { name: 'Page' })
  const { x = 0, y = 0, width = 0, height = 0 } = (await page.locator('.canvas-page').boundingBox()) ?? {}
  const dataTransfer = await page.evaluateHandle(
    ([title = '', text = '']) => {
      const data = new DataTransfer()
      data.items.add(new File([text], title, { type: 'image/svg+xml' }))
      return data
    },
    [name, content],
  )
  const event = { dataTransfer, clientX: x + width / 2, clientY: y + height / 2 }
  await stage.dispatchEvent('dragover', event)
  await expect(page.getByText('Drop SVG or Image Here')).toBeVisible()
  await stage.dispatchEvent('drop', event)
  await expect(page.getByText('Drop SVG or Image Here')).toBeHidden()
}

test('a logo is dropped on the page, changed piece by piece, and taken back', async ({ page }) => {
  await signIn(page, 'aiko', await newDesign([{ x: 0, y: 0, width: 100, height: 100, fill: '#e2e8f0' }]))
  const properties = page.getByRole('complementary', { name: 'Properties' })
  const elements = page.locator('.canvas-page [data-element-id]')
  await expect(elements).toHaveCount(1)
  const field = (name: string) => properties.getByRole('spinbutton', { name, exact: true })

  await drop(page, 'logo.svg', logo)
  await expect(field('X')).toHaveValue('400')
  await expect(field('W')).toHaveValue('200')

  await properties.getByRole('button', { name: 'Replace #C2410C' }).click()
  const color = page.getByRole('dialog').getByRole('textbox')
  await color.fill('#1d4ed8')
  await color.press('Enter')
  await expect(properties.getByRole('button', { name: 'Replace #1D4ED8' })).toBeVisible()
  await expect(page.locator('.canvas-page [fill="#1d4ed8"], .canvas-page [style*="rgb(29, 78, 216)"]')).toHaveCount(2)

  const words = properties.getByRole('textbox', { name: 'Golos Text · 20' })
  await words.fill('Oven')
  await words.blur()
  await expect(page.locator('.canvas-page').getByText('Oven')).toBeVisible()

  const undo = page.getByRole('button', { name: 'Undo' })
  for (let step = 0; step < 3; step++) await undo.click()
  await expect(elements).toHaveCount(1)
  await expect(undo).toBeDisabled()

  await drop(page, 'torn.svg', logo.slice(0, 300))
  await expect(page.getByText('This image cannot be read')).toBeVisible()
  await expect(elements).toHaveCount(1)
})

test('each artboard of a file becomes a page', async ({ page }) => {
  await signIn(page, 'aiko', await newDesign([]))
  await page.getByRole('button', { name: 'Shelf' }).click()
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    page.getByRole('menuitem', { name: 'Import pages from a file' }).click(),
  ])
  await chooser.setFiles({ name: 'boards.svg', mimeType: 'image/svg+xml', buffer: Buffer.from(boards) })
  await expect(page.getByRole('button', { name: 'Page 1 of 2' })).toBeVisible()
  const properties = page.getByRole('complementary', { name: 'Properties' })
  await expect(properties.getByText('#FDE68A').first()).toBeVisible()
})
