/*
 * Checks auto layout in the editor with designs whose numbers are chosen so that each place can be
 * worked out beforehand. The first test wraps four loose rows in a frame, then changes a text, the
 * direction, the size and one row's freedom. The second drags a cup into a ready frame and out
 * again. Positions come from the page's layout, the property fields or the boxes on screen, and
 * are polled where the editor needs time to settle.
 */
import { expect, type Page, test } from '@playwright/test'
import { newDesign } from './design'
import { signIn } from './signIn'

/**
 * The height is one line of text: 40 times 1.2 is 48.
 */
const row = (text: string, y: number) => ({
  type: 'text',
  text,
  x: 200,
  y,
  width: 400,
  height: 48,
  fontSize: 40,
  lineHeight: 1.2,
  fill: '#33483f',
})
/**
 * Exact names matter, as a field called X or W would else also match longer names with that
 * letter.
 */
const field = (page: Page, name: string) => page.getByRole('spinbutton', { name, exact: true })
/** Where an element lies in its container, in pixels of the page. */
const boxOf = (page: Page, id: string) =>
  page.locator(`[data-element-id="${id}"]`).evaluate((node: HTMLElement) => ({
    x: node.offsetLeft,
    y: node.offsetTop,
    width: node.offsetWidth,
    height: node.offsetHeight,
  }))

test('rows of a price list stand in a frame that places them, and make room for a longer one', async ({ page }) => {
  // The rows start 68 apart and are 48 high, which leaves the gap of 20 that the frame is expected
  // to take over.
  const address = await newDesign([row('Cup', 100), row('Bowl', 168), row('Plate', 236), row('Jar', 304)])
  await signIn(page, 'aiko', address)
  const rows = [1, 2, 3, 4].map((number) => page.locator(`[data-element-id="box-${number}"]`))
  await rows[0]?.click()
  for (const one of rows.slice(1)) await one.click({ modifiers: ['Shift'], position: { x: 60, y: 15 } })
  await page.getByRole('button', { name: 'Add auto layout' }).click()
  await expect(page.getByRole('radio', { name: 'Column' })).toBeChecked()
  await expect(field(page, 'Gap')).toHaveValue('20')
  // Three rows and three gaps lie above the fourth: 3 times 68 is 204. Offsets count from the
  // container and leave CSS transforms out.
  await expect.poll(() => boxOf(page, 'box-4')).toMatchObject({ x: 0, y: 204 })

  // The first double click goes into the frame and chooses the row, the second opens its text. The
  // wait between them keeps the two steps apart.
  await rows[1]?.dblclick({ position: { x: 60, y: 15 } })
  await page.getByRole('switch', { name: 'Place freely' }).waitFor()
  await rows[1]?.dblclick({ position: { x: 60, y: 15 } })
  await page.keyboard.type('Bowl for soup, stew and everything else')
  // The longer text takes two lines, 96 in all, so the third row starts at 48 + 20 + 96 + 20 =
  // 184.
  await expect.poll(async () => (await boxOf(page, 'box-3')).y).toBe(184)
  await page.keyboard.press('Escape')

  // The frame, hugging its rows, and one row as wide as the widest.
  await page.getByRole('radiogroup', { name: 'Width' }).getByRole('radio', { name: 'Fill' }).click()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('radio', { name: 'Column' })).toBeVisible()
  await page.getByRole('radio', { name: 'Grid' }).click()
  // The second column begins after a width of 400 and a gap of 20. Back in one column, the row is
  // at 0 again.
  await expect.poll(async () => (await boxOf(page, 'box-2')).x).toBe(420)
  await page.keyboard.press('Control+z')
  await expect.poll(async () => (await boxOf(page, 'box-2')).x).toBe(0)
  await page.getByRole('button', { name: 'Keep proportions' }).click()
  const [width, height] = [field(page, 'W'), field(page, 'H')]
  const before = Number(await height.inputValue())
  await width.fill('800')
  await width.press('Enter')
  // With proportions kept, going from 400 to 800 wide doubles the height too. A width that was
  // typed in also ends the hugging, hence Fix below.
  await expect(height).toHaveValue(String(before * 2))
  await expect(page.getByRole('radiogroup', { name: 'Width' }).getByRole('radio', { name: 'Fix' })).toBeChecked()

  await rows[3]?.dblclick({ position: { x: 60, y: 15 } })
  // A row in the flow gets its place from the frame, so X can be set to 333 only after the row is
  // let out of it.
  await page.getByRole('switch', { name: 'Place freely' }).click()
  await field(page, 'X').fill('333')
  await field(page, 'X').press('Enter')
  await expect.poll(async () => (await boxOf(page, 'box-4')).x).toBe(333)

  // Enter presses the button that was reached by keys, in place of going into what is chosen.
  await page.keyboard.press('Shift+Tab')
  await expect(page.getByRole('button', { name: 'Flip vertically' })).toBeFocused()
  await page.keyboard.press('Enter')
  // The fourth number, -1, mirrors the element top to bottom, which shows that Enter reached the
  // button.
  await expect(page.locator('[data-element-id="box-4"]')).toHaveCSS('transform', 'matrix(1, 0, 0, -1, 0, 0)')
})

test('a cup joins the frame over which it is let go, takes its place there, and leaves again', async ({ page }) => {
  // With 20 of padding, boxes 80 high and 10 between them, the places in the shelf start at 20,
  // 110 and 200.
  const layout = { layoutMode: 'VERTICAL', wrap: 'NO_WRAP', itemSpacing: 10, paddingTop: 20, paddingLeft: 20 }
  const box = { width: 100, height: 80, fill: '#c8913a' }
  const address = await newDesign([
    {
      id: 'shelf',
      type: 'frame',
      name: 'Shelf',
      fill: '#e3d5ba',
      x: 500,
      y: 100,
      width: 300,
      height: 500,
      autoLayout: layout,
      children: ['one', 'two'],
    },
    { ...box, id: 'one', parentId: 'shelf', x: 20, y: 20 },
    { ...box, id: 'two', parentId: 'shelf', x: 20, y: 110 },
    { ...box, id: 'cup', x: 100, y: 300, fill: '#31558c' },
  ])
  await signIn(page, 'aiko', address)
  const cup = page.locator('[data-element-id="cup"]')
  const centre = async (id: string) => {
    const {
      x = 0,
      y = 0,
      width = 0,
      height = 0,
    } = (await page.locator(`[data-element-id="${id}"]`).boundingBox()) ?? {}
    return { x: x + width / 2, y: y + height / 2 }
  }
  // Leaves the mouse button down, so that the caller can look at the page in mid-drag and must
  // release it afterwards.
  const drag = async (to: { x: number; y: number }) => {
    const from = await centre('cup')
    await page.mouse.move(from.x, from.y)
    await page.mouse.down()
    await page.mouse.move(to.x, to.y, { steps: 8 })
  }
  // Before the editor is there, a picture of the page stands in its place.
  await page.getByRole('toolbar', { name: 'Tools' }).waitFor()
  await cup.waitFor()
  const second = await centre('two')
  // A little above the middle of the second box, so the cup is put before it.
  await drag({ x: second.x + 20, y: second.y - 10 })
  // It makes room before anything is let go.
  await expect.poll(async () => (await centre('two')).y).toBeGreaterThan(second.y + 30)
  await page.mouse.up()
  await expect(page.getByText('Added to Shelf')).toBeVisible()
  const isAt = async (left: string, top: string) => {
    await expect(field(page, 'X')).toHaveValue(left)
    await expect(field(page, 'Y')).toHaveValue(top)
  }
  // The cup has the second place, counted from the shelf's corner. ArrowUp then swaps it with the
  // first box.
  await isAt('20', '110')
  await page.keyboard.press('ArrowUp')
  await isAt('20', '20')

  const { x, y } = await centre('cup')
  // At full size the cup's middle goes from 570 to 320, left of the shelf, which starts at 500.
  await drag({ x: x - 250, y: y + 50 })
  await page.mouse.up()
  await expect(page.getByRole('switch', { name: 'Place freely' })).toBeHidden()
  await expect.poll(async () => (await centre('two')).y).toBeCloseTo(second.y, 0)
  await page.keyboard.press('Control+z')
  await isAt('20', '20')
})
