import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('a team writes notes on a new whiteboard, joins them and sorts them into a section', async ({ page }) => {
  await signIn(page, 'maya', '/create')
  await page.getByRole('link', { name: /^Whiteboard/ }).click()
  await expect(page.getByRole('textbox', { name: 'Text', exact: true })).toBeFocused()
  await page.keyboard.type('Load kiln 1')
  await page.keyboard.press('Control+Enter')
  await page.keyboard.type('Fire on Monday')
  await page.keyboard.press('Escape')
  await page.keyboard.press('Escape')

  const element = (words: string) => page.locator('[role="application"] [data-element-id]').filter({ hasText: words })
  const middleOf = async (words: string) => {
    const { x = 0, y = 0, width = 0, height = 0 } = (await element(words).last().boundingBox()) ?? {}
    return [x + width / 2, y + height / 2] as const
  }
  const drag = async (from: readonly [number, number], to: readonly [number, number]) => {
    await page.mouse.move(...from)
    await page.mouse.down()
    await page.mouse.move(...to, { steps: 6 })
    await page.mouse.up()
  }
  const line = page.locator('[role="application"] [data-element-id]:has(> svg.shape-drawing)')

  await page.keyboard.press('l')
  await drag(await middleOf('Load kiln 1'), await middleOf('Fire on Monday'))
  await expect(line).toHaveCount(1)
  await page.keyboard.press('Escape')

  // Drawn below the notes, a section takes one in, and the line follows.
  await page.keyboard.press('r')
  await drag([500, 400], [860, 640])
  await page.getByRole('textbox', { name: 'Name of the section' }).fill('This week')
  await page.keyboard.press('Enter')
  const before = await line.boundingBox()
  await drag(await middleOf('Fire on Monday'), [680, 540])
  await expect(element('This week').first()).toContainText('Fire on Monday')
  expect((await line.boundingBox())?.height).toBeGreaterThan((before?.height ?? 0) + 50)

  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.reload()
  await expect(element('This week').first()).toContainText('Fire on Monday')
  await expect(line).toHaveCount(1)
})
