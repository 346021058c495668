import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

const kiln = Buffer.from(
  '<svg xmlns="http://www.w3.org/2000/svg" width="300" height="200"><rect width="300" height="200" fill="#2f5d50"/></svg>',
)

test('a table, a picture and a footnote come into a document and follow the text', async ({ page }) => {
  const { email } = await newOwner(page.request, 'Kiln of tables')
  await signIn(page, email, '/create/document-editor?mode=blank')
  const text = page.getByRole('textbox', { name: 'Text' })
  await expect(text).toBeFocused()
  await page.keyboard.type('Fire slowly.')

  await page.getByRole('tab', { name: 'References' }).click()
  await page.getByRole('button', { name: 'Footnote' }).click()
  await expect(text.locator('.footnote-number')).toHaveText('1')
  await page.keyboard.type('Two days at least.')
  await text.locator('.footnote-number').click()
  await page.keyboard.type(' Then wait.')
  await expect(text.locator('p').first()).toHaveText('Fire slowly.1 Then wait.')

  await page.getByRole('tab', { name: 'Insert' }).click()
  await page.getByRole('button', { name: 'Table' }).click()
  await page.getByRole('button', { name: '4 × 3 table' }).click()
  await page.keyboard.type('Glaze')
  for (let cell = 0; cell < 12; cell += 1) await page.keyboard.press('Tab')
  await expect(text.getByRole('row')).toHaveCount(4)
  const head = text.getByRole('columnheader').first()
  const before = await head.boundingBox()
  if (!before) throw new Error('The table is not on the page')
  const edge = { x: before.x + before.width - 2, y: before.y + 10 }
  await page.mouse.move(edge.x, edge.y)
  await page.mouse.down()
  await page.mouse.move(edge.x + 50, edge.y, { steps: 4 })
  await page.mouse.up()
  await expect.poll(async () => Math.round((await head.boundingBox())?.width ?? 0)).toBe(Math.round(before.width + 50))
  await page.keyboard.press('ControlOrMeta+z')
  await expect.poll(async () => Math.round((await head.boundingBox())?.width ?? 0)).toBe(Math.round(before.width))

  await text.locator('p').first().click()
  await page.getByRole('tab', { name: 'Insert' }).click()
  await page.getByRole('button', { name: 'Images' }).click()
  await page
    .getByRole('complementary', { name: 'Images' })
    .locator('input[type=file]')
    .setInputFiles([
      { name: 'notes.txt', mimeType: 'text/plain', buffer: Buffer.from('x') },
      { name: 'kiln.svg', mimeType: 'image/svg+xml', buffer: kiln },
    ])
  await expect(page.getByText('notes.txt is another kind of file')).toBeVisible()
  const picture = text.locator('[data-image-wrapper]')
  await picture.locator('img').click()
  await page.getByRole('tab', { name: 'Image' }).click()
  await page.getByRole('button', { name: 'Text around' }).click()
  await expect(picture).toHaveCSS('float', 'left')

  await expect(page.getByRole('banner').getByText('Saved', { exact: true })).toBeVisible()
  await page.reload()
  await expect(text.locator('.footnote-text')).toHaveText('Two days at least.')
  await expect(picture).toHaveCSS('float', 'left')
  await expect(text.getByRole('row')).toHaveCount(4)
})

test('shapes, equations, columns and a cover come into a document, and a right click mends a word', async ({
  page,
}) => {
  const { email } = await newOwner(page.request, 'Kiln of shapes')
  await signIn(page, email, '/create/document-editor?mode=blank')
  const text = page.getByRole('textbox', { name: 'Text' })
  await expect(text).toBeFocused()
  await page.keyboard.type('teh')
  await text.locator('p').click({ button: 'right', position: { x: 8, y: 10 } })
  await page.getByRole('menuitem', { name: 'the', exact: true }).click()
  await page.keyboard.type(' heat is ')

  await page.getByRole('tab', { name: 'Insert' }).click()
  const within = async (group: string, name: string) => {
    await page.getByRole('tabpanel').getByRole('button', { name: group, exact: true }).click()
    await page.getByRole('button', { name, exact: true }).click()
  }
  await within('Text', 'Equation')
  await page.keyboard.type('\\frac{a}{b')
  await expect(page.getByText("expected '}'")).toBeVisible()
  await page.keyboard.type('}')
  await page.keyboard.press('Enter')
  await expect(text.locator('.equation-node .mfrac')).toBeVisible()
  await page.keyboard.press('Enter')
  await page.keyboard.type('Wait.')

  await page.keyboard.press('ControlOrMeta+a')
  await page.getByRole('button', { name: 'Columns' }).click()
  await page.getByRole('button', { name: 'Two columns' }).click()
  await expect(text.locator('[data-type="column"]')).toHaveText([/^the heat is/, 'Wait.'])

  await page.getByRole('button', { name: 'Elements' }).click()
  await page.getByRole('button', { name: 'Heart', exact: true }).click()
  await page.getByRole('tab', { name: 'Image' }).click()
  await within('Outline', 'Color of the outline')
  await page.getByRole('textbox', { name: 'Hex value' }).fill('#33483f')
  await page.keyboard.press('Enter')
  const heart = text.getByRole('img', { name: 'Heart' })
  await expect(heart).toHaveAttribute('src', /stroke%3D%22%2333483f/)

  await page.keyboard.press('Escape')
  await page.getByRole('tab', { name: 'Insert' }).click()
  await page.getByRole('button', { name: 'Cover Page' }).click()
  await page.getByRole('button', { name: 'Hills' }).click()
  await expect(page.getByText('Page 1 of 2')).toBeVisible()
  await expect(page.getByRole('banner').getByText('Saved', { exact: true })).toBeVisible()
  await page.reload()
  await expect(text.locator('[data-look="hills"]')).toBeVisible()
  await expect(text.locator('.equation-node .mfrac')).toBeVisible()
  await expect(heart).toHaveAttribute('src', /stroke%3D%22%2333483f/)
})

test('a stock photo and the way to a film come into a document, and are there for good', async ({ page }) => {
  const { email } = await newOwner(page.request, 'Kiln of stock')
  await signIn(page, email, '/create/document-editor?mode=blank')
  const text = page.getByRole('textbox', { name: 'Text' })
  await expect(text).toBeFocused()
  await page.keyboard.type('Fire slowly.')
  await page.getByRole('tab', { name: 'Insert' }).click()
  await page.getByRole('button', { name: 'Videos' }).click()
  await page.getByRole('button', { name: 'Video by Ida Strand', exact: true }).click()
  await page.getByRole('button', { name: 'Images' }).click()
  await page.getByRole('tab', { name: 'Stock' }).click()
  await page.getByRole('button', { name: /^Mug 1/ }).click()
  const photo = text.getByRole('img', { name: 'Mug 1' })
  await expect(photo).toBeVisible()
  await expect(page.getByRole('banner').getByText('Saved', { exact: true })).toBeVisible()
  await page.reload()
  await expect(photo).toHaveAttribute('src', /\/document-images\/[^?]+$/)
  await expect(text.locator('p').first()).toHaveText('Fire slowly. Video by Ida Strand')
  await expect(text.getByRole('link')).toHaveAttribute('href', 'https://www.pexels.com/video/7/')
})
