/*
 * Tries the Mockup panel and "Smart remove" on one existing photo of a mug. Each test selects a
 * surface on the stage first, because the panel works on a selection, and then judges the result
 * by the number, order and names of the layers. The first test lays a design and lays it again,
 * and the second removes a part, tries again, and checks where new layers are put in the stack.
 */
import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('a design bends around a mug, and stays one layer however often it is laid anew', async ({ page }) => {
  await signIn(page, 'freya', '/create/projects?kind=photo')
  await page.getByRole('link', { name: 'Mug for Havn' }).click()
  const layers = page.getByRole('treeitem')
  await expect(layers).toHaveText(['Havn menu card', 'Mug', 'Shadow', 'Table', 'Wall'])
  const stage = page.getByRole('application', { name: 'Photo' })
  await expect(stage.locator('canvas').nth(1)).toBeVisible()
  // A hidden layer stays in the list, so it still counts among the five that the later number of
  // six builds on.
  await layers.first().getByRole('button', { name: 'Hide' }).click()

  // Without a selection nothing changes.
  await page.getByRole('navigation', { name: 'Tools' }).getByRole('button', { name: 'Mockup' }).click()
  const panel = page.getByRole('complementary', { name: 'Mockup' })
  await panel.getByRole('button', { name: 'Fit artwork' }).click()
  await expect(
    page.getByText(/^Select a surface first with one of these: Select a rectangle, Magic wand/),
  ).toBeVisible()
  await expect(panel.getByRole('button', { name: 'Fit artwork' })).toBeVisible()

  const box = await stage.boundingBox()
  if (!box) throw new Error('The stage has no place')
  await page.keyboard.press('w')
  // The place is given as a share of the stage, so it follows the size of the window. On a stage
  // of 1000 by 800 the click lands at 480, 480. Positions are counted from the corner of the
  // stage, not of the page.
  await stage.click({ position: { x: box.width * 0.48, y: box.height * 0.6 } })
  await expect(stage.locator('[data-selected]')).toBeVisible()
  await panel.getByRole('button', { name: 'Fit artwork' }).click()
  await expect(panel.getByText(/^Cup or bottle · \d+% fit$/)).toBeVisible()
  await panel.getByRole('button', { name: 'Autumn glazes' }).click()
  // Two quick clicks must still add just one layer: the five from before and the design make six.
  await panel.getByRole('button', { name: 'Apply' }).dblclick()
  await expect(panel.getByRole('button', { name: 'Fit artwork' })).toBeVisible()
  await expect(layers).toHaveCount(6)
  await expect(page.getByRole('treeitem', { name: 'Autumn glazes' })).toHaveAttribute('aria-selected', 'true')

  // Laid anew it stays one layer, and so does the step back.
  await page.getByRole('button', { name: 'Edit', exact: true }).click()
  await panel.getByRole('radio', { name: 'Flat' }).click()
  await panel.getByRole('button', { name: 'Apply' }).click()
  // The name of the undo step shows that the change to "Flat" was applied, which the unchanged
  // number of layers could not tell.
  await expect(page.getByRole('button', { name: 'Undo: Fit design' })).toBeVisible()
  await expect(panel.getByRole('button', { name: 'Fit artwork' })).toBeVisible()
  await expect(layers).toHaveCount(6)
})

test('what disturbs gives way to what is around it, and another try may be better', async ({ page }) => {
  await signIn(page, 'freya', '/create/projects?kind=photo')
  await page.getByRole('link', { name: 'Mug for Havn' }).click()
  const layers = page.getByRole('treeitem')
  await expect(layers.last()).toHaveText('Wall')
  // `count` does not wait for anything, so the check of the last layer has to come first. Without
  // it the number could be taken from a list that is still loading.
  const before = await layers.count()
  const stage = page.getByRole('application', { name: 'Photo' })
  await expect(stage.locator('canvas').nth(1)).toBeVisible()
  await page.keyboard.press('m')
  // The stage is dragged onto itself, which draws a rectangle from the first position to the
  // second, here 60 wide and 40 high.
  await stage.dragTo(stage, { sourcePosition: { x: 150, y: 180 }, targetPosition: { x: 210, y: 220 } })
  await expect(stage.locator('[data-selected]')).toBeVisible()
  const options = page.getByRole('toolbar', { name: 'Tool options' })
  await options.getByRole('button', { name: 'Smart remove' }).click()
  await expect(layers).toHaveCount(before + 1, { timeout: 30_000 })
  await page.getByRole('button', { name: 'Try again' }).click()
  const panel = page.getByRole('complementary', { name: 'Mockup' })
  await panel.getByRole('button', { name: 'Use this one' }).click({ timeout: 30_000 })
  // The better try takes the place of the first one, so there is still just one layer more than at
  // the start.
  await expect(layers).toHaveCount(before + 1)

  // A design that is laid there is not covered by it.
  await page.keyboard.press('m')
  // This rectangle overlaps the one removed above, from 150 to 200 across and 210 to 220 down. The
  // design must therefore end up above the removal, as the first entry in the list.
  await stage.dragTo(stage, { sourcePosition: { x: 80, y: 210 }, targetPosition: { x: 200, y: 330 } })
  await options.getByRole('button', { name: 'Fit artwork' }).click()
  await panel.getByRole('button', { name: 'Autumn glazes' }).click()
  await panel.getByRole('button', { name: 'Apply' }).click()
  await expect(layers.first()).toHaveText('Autumn glazes')

  // What is made from the colors of one picture lies right on it, below whatever changes them.
  await layers.last().click()
  await page.keyboard.press('m')
  await stage.dragTo(stage, { sourcePosition: { x: 250, y: 150 }, targetPosition: { x: 300, y: 180 } })
  await options.getByRole('button', { name: 'Smart remove' }).click()
  await expect(layers.nth(-2)).toHaveText(/^Smart Remove/, { timeout: 30_000 })
})
