/*
 * Fills a design from the text panel, first with a ready-made block and then with a text that is
 * saved and found again, and goes on to rename, reorder and delete in the list of layers. The
 * steps build on each other, as the list shows what was placed before.
 */
import { expect, test } from '@playwright/test'
import { newDesign } from './design'
import { signIn } from './signIn'

test('a ready-made block, a kept text and the layers of a page are at hand in the panels', async ({ page }) => {
  const address = await newDesign([{ x: 60, y: 60, width: 200, height: 100, fill: '#33483f', name: 'Shelf' }])
  await signIn(page, 'aiko', address)
  const stage = page.getByRole('application')
  await page.getByRole('button', { name: 'Text', exact: true }).first().click()
  const texts = page.getByRole('complementary', { name: 'Text' })

  await texts.getByRole('tab', { name: 'Blocks' }).click()
  await texts.getByRole('button', { name: 'Price', exact: true }).click()
  await expect(stage.getByText('€ 48')).toBeVisible()

  await texts.getByRole('tab', { name: 'Mine' }).click()
  await texts.getByRole('button', { name: 'New text' }).first().click()
  // The time makes the text differ from those kept by earlier runs.
  const words = `Fired twice ${Date.now()}`
  await texts.getByRole('textbox', { name: 'Text', exact: true }).fill(words)
  await texts.getByRole('button', { name: 'Save text' }).click()
  // Leaves out the first word, so the search has to find the text by its middle.
  await texts.getByRole('searchbox', { name: 'Search your texts' }).fill(words.slice(6))
  await texts.getByRole('button', { name: words }).first().click()
  await expect(stage.getByText(words)).toBeVisible()

  await page.getByRole('button', { name: 'Layers' }).click()
  const layers = page.getByRole('treeitem')
  // The newest element is at the top. Given a list, the check covers number and order too.
  await expect(layers).toHaveText([words, 'Price', 'Shelf'])
  await layers.filter({ hasText: 'Shelf' }).click()
  await page.keyboard.press('F2')
  await page.getByRole('textbox', { name: 'Name of the layer' }).fill('Board')
  await page.keyboard.press('Enter')
  await layers.filter({ hasText: 'Board' }).click()
  await page.keyboard.press('Alt+ArrowUp')
  // One step up takes Board past Price but not past the text.
  await expect(layers).toHaveText([words, 'Board', 'Price'])
  await page.keyboard.press('Delete')
  await expect(layers).toHaveText([words, 'Price'])
})
