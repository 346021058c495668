import { expect, test } from '@playwright/test'
import { newDesign } from './design'
import { signIn } from './signIn'

const box = (x: number, text: string) => ({
  type: 'text',
  text,
  x,
  y: 100,
  width: 260,
  height: 150,
  fontSize: 40,
  lineHeight: 1.2,
  autoHeight: false,
  fill: '#33483f',
})

test('a text runs on in linked boxes, and no word of it is lost', async ({ page }) => {
  const words = 'one two three four five six seven eight nine ten eleven twelve thirteen fourteen'
  await signIn(page, 'aiko', await newDesign([box(50, words), box(400, ' ')]))
  const [first, second] = [page.locator('[data-element-id="box-1"]'), page.locator('[data-element-id="box-2"]')]
  const hidden = (count: number) => page.getByRole('status', { name: 'Words that have no room' }).getByText(`+${count}`)
  await first.click()
  const from = (await page.locator('[data-handle="link"]').boundingBox()) ?? { x: 0, y: 0 }
  const to = (await second.boundingBox()) ?? { x: 0, y: 0 }
  await page.mouse.move(from.x + 8, from.y + 8)
  await page.mouse.down()
  await page.mouse.move(to.x + 60, to.y + 40, { steps: 5 })
  await page.mouse.up()
  await expect(first).toHaveText('one two three four five six seven')
  await expect(second).toHaveText('eight nine ten eleven twelve')
  await expect(hidden(2)).toBeVisible()

  await first.dblclick({ position: { x: 60, y: 20 } })
  await page.keyboard.press('Control+End')
  // The caret goes along with the words that have no room any more, and walks back.
  await page.keyboard.type('and more ')
  await expect(second).toHaveText(/^(and )?more eight/)
  await page.keyboard.type('here ')
  await expect(second).toHaveText(/more here eight/)
  await page.keyboard.press('Control+Home')
  await page.keyboard.press('ArrowLeft')
  await page.keyboard.press('Control+Home')
  await page.keyboard.type('zero ')
  await expect(first).toHaveText(/^zero one/)
  // Words keep their look in the next box, and what is marked stays where it is.
  await page.keyboard.press('Control+a')
  await page.keyboard.press('Control+b')
  await expect(second.locator('span').first()).toHaveCSS('font-weight', '700')
  await expect(first.locator('[contenteditable]')).toBeFocused()
  await page.keyboard.press('Control+z')
  await page.keyboard.press('Escape')

  await page.getByRole('button', { name: 'Add a linked box' }).click()
  const third = page.locator('[data-element-id]').last()
  await expect(third).toHaveText(/thirteen/)
  await second.click({ position: { x: 60, y: 20 } })
  await page.keyboard.press('Delete')
  await expect(third).toHaveText(/more here eight/)
  await expect(page.getByRole('status', { name: 'Words that have no room' })).toBeVisible()
  await page.keyboard.press('Control+z')
  await expect(third).toHaveText(/thirteen/)
  await expect(second).toHaveText(/more here eight/)

  // What is deleted at the edge of a box is deleted from the story.
  await second.dblclick({ position: { x: 60, y: 20 } })
  await page.keyboard.press('Control+Home')
  await page.keyboard.press('Backspace')
  await expect(second).toHaveText(/^sevenand more here/)
})
