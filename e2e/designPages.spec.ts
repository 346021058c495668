/*
 * Follows a design of three pages through the things that belong to pages and not to single
 * elements. Footer and page number are applied to all of them, a guide is pulled out and put back,
 * and the pages are then laid out on a board. There one is moved and opened, and a reload and the
 * preview must both keep to that page.
 */
import { expect, test } from '@playwright/test'
import { newDesign } from './design'
import { signIn } from './signIn'

test('pages have strips and guides, and lie on a board on which each is moved and opened', async ({ page }) => {
  const sheet = (id: string) => ({
    id,
    name: `Sheet ${id}`,
    width: 1240,
    height: 1754,
    elements: [{ id: `ground-${id}`, type: 'rectangle', x: 200, y: 300, width: 500, height: 500, fill: '#c8913a' }],
  })
  await signIn(page, 'aiko', await newDesign([], { pages: ['a', 'b', 'c'].map(sheet) }))
  await page.getByRole('textbox', { name: 'Footer' }).fill('Halden')
  await page.getByRole('switch', { name: 'Page number' }).click()
  await page.getByRole('button', { name: 'Apply to all pages' }).click()
  await expect(page.getByText('1 / 3', { exact: true })).toBeVisible()

  const guides = page.locator('[data-guide]')
  const ruler = (await page.locator('[data-handle="ruler"]').first().boundingBox()) ?? { x: 0, y: 0 }
  const drag = async (fromY: number, toY: number) => {
    await page.mouse.move(ruler.x + 200, ruler.y + fromY)
    await page.mouse.down()
    await page.mouse.move(ruler.x + 210, ruler.y + toY, { steps: 5 })
    await page.mouse.up()
  }
  // Pulled from the ruler down to 250, a guide is made; dragged back onto the ruler, it is gone.
  await drag(10, 250)
  await expect(guides).toHaveCount(1)
  await drag(250, 5)
  await expect(guides).toHaveCount(0)

  await page.getByRole('button', { name: 'Page 1 of 3' }).click()
  await page.getByRole('button', { name: 'All pages', exact: true }).click()
  // The open page is edited in place, while the others are neighbours shown as pictures.
  const second = page.locator('[data-neighbour="b"]')
  await expect(second.locator('img')).toBeVisible()
  const { x, y, width, height } = (await second.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 }
  const middle = { x: x + width / 2, y: y + height / 2 }
  await page.mouse.move(middle.x, middle.y)
  await page.mouse.down()
  await page.mouse.move(middle.x, middle.y - 60, { steps: 5 })
  await page.mouse.up()
  // Rounded on both sides, as places on screen may be fractions of a pixel.
  await expect.poll(async () => Math.round((await second.boundingBox())?.y ?? 0)).toBe(Math.round(y - 60))
  // The page now lies 60 higher, so the double click has to follow it.
  await page.mouse.dblclick(middle.x, middle.y - 60)
  await expect(page.getByRole('button', { name: 'Page 2 of 3' })).toBeVisible()
  // Reloading before this could lose the move and the choice of page.
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.reload()
  await expect(page.getByRole('button', { name: 'Page 2 of 3' })).toBeVisible()
  await expect(page.locator('[data-neighbour="a"]')).toBeVisible()

  await page.getByRole('button', { name: 'Preview' }).click()
  const preview = page.getByRole('dialog', { name: 'Preview' })
  // The preview begins at the open page, the second, so one step leads to the third.
  await preview.getByRole('button', { name: 'Next page' }).click()
  await expect(preview.getByRole('status')).toHaveText('3 / 3')
  await page.keyboard.press('ArrowLeft')
  await expect(preview.getByRole('status')).toHaveText('2 / 3')
})
