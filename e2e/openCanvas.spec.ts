/*
 * Tests the open canvas in two ways: by working on it with mouse and keys, and by comparing how it
 * draws with how the preview draws. The first test reads positions from the number fields, as
 * shapes on a canvas are no elements that could be asked. The second puts many kinds of shape into
 * one frame of 600 by 360, photographs that area in both places and counts the pixels that differ.
 */
import { expect, type Page, test } from '@playwright/test'
import { newDesign } from './design'
import { signIn } from './signIn'

test.use({
  // Wide enough that the samples are seen at their own size.
  viewport: { width: 1600, height: 900 },
  launchOptions: { executablePath: process.env.CHROMIUM, args: ['--enable-unsafe-swiftshader'] },
})

const stage = (page: Page) => page.locator('[role="application"]')

/** Between two places on the stage. */
async function drag(page: Page, from: [x: number, y: number], to: [x: number, y: number]) {
  // Callers count from the stage's upper left corner, while the mouse counts from the window's.
  const { x, y } = (await stage(page).boundingBox()) ?? { x: 0, y: 0 }
  await page.mouse.move(x + from[0], y + from[1])
  await page.mouse.down()
  // Goes in six moves, so the page sees a drag under way and not one jump.
  await page.mouse.move(x + to[0], y + to[1], { steps: 6 })
  await page.mouse.up()
}

test('somebody draws two frames on an open canvas, moves a button from one to the other and finds them again', async ({
  page,
}) => {
  await signIn(page, 'maya', '/create')
  await page.getByRole('link', { name: /^Canvas/ }).click()
  await expect(stage(page).locator('canvas').first()).toBeVisible()
  // Two frames, each 240 wide and 300 high, with a gap of 60 between them.
  for (const [from, to] of [
    [60, 300],
    [360, 600],
  ] as const) {
    await page.keyboard.press('f')
    await drag(page, [from, 100], [to, 400])
  }
  await page.keyboard.press('r')
  await drag(page, [100, 150], [200, 190])
  const place = (name: string) => page.getByRole('spinbutton', { name, exact: true })
  // X counts from the frame around the shape: drawn at 100 in a frame that begins at 60, it stands
  // at 40.
  await expect(place('X')).toHaveValue('40')
  // Moves the shape 320 to the right, so its left edge goes from 100 to 420. That lies in the
  // second frame, which begins at 360, hence 60. Had it stayed with the first frame, X would be
  // 360.
  await drag(page, [150, 170], [470, 270])
  await expect(place('X')).toHaveValue('60')
  await page.keyboard.press('Control+z')
  await expect(place('X')).toHaveValue('40')
  await page.keyboard.press('Control+Shift+z')
  // A reload before this word shows could lose the latest changes.
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.reload()
  await page
    .getByRole('button', { name: /^Frames \d/ })
    .last()
    .click()
  await page.getByRole('button', { name: /^Frame 2/ }).click()
  // 600 less 360: the second frame came back with its width.
  await expect(place('W')).toHaveValue('240')
})

const gradient = 'linear-gradient(90deg, #b9563a 0%, #31558c 100%)'
const cells = ['Cone', '6', 'Time', '9 h'].map((text) => ({ text }))
/**
 * The first entry is the frame, as large as the pictures taken of it. Members of a group count
 * from the group's corner: the second square of "pair" has x 90 in a group at 300, so it is seen
 * at 390.
 */
const samples = [
  { x: 0, y: 0, width: 600, height: 360, fill: '#f4ead9', type: 'frame' },
  { x: 20, y: 20, width: 100, height: 60, fill: gradient, borderRadius: 12 },
  { x: 140, y: 20, width: 80, height: 80, fill: '#33483f', type: 'circle', stroke: '#c8913a', strokeWidth: 6 },
  { x: 240, y: 20, width: 80, height: 80, fill: '#c8913a', type: 'svg-path', shape: 'star' },
  { x: 340, y: 30, width: 90, height: 50, fill: '#31558c', rotation: 20, opacity: 0.6 },
  { x: 460, y: 20, width: 100, height: 60, fill: '#ffffff', shadow: { enabled: true, blur: 12, offsetY: 6 } },
  {
    x: 20,
    y: 120,
    width: 260,
    height: 60,
    fill: '#121a2b',
    type: 'text',
    fontFamily: 'Golos Text',
    fontSize: 22,
    text: 'Glazes for long evenings',
    richText: 'Glazes for <b>long</b> evenings',
    lineHeight: 1.3,
  },
  { x: 300, y: 120, width: 120, height: 80, fill: '#9fb8b2' },
  { x: 340, y: 150, width: 120, height: 80, fill: '#dd7343', blendMode: 'multiply' },
  { x: 460, y: 150, width: 100, height: 60, fill: '#31558c', blendMode: 'overlay' },
  { x: 20, y: 330, width: 260, height: 26, fill: '#31558c', softEdges: 8 },
  {
    x: 20,
    y: 220,
    width: 260,
    height: 100,
    fill: '',
    type: 'table',
    tableConfig: { cells: [cells.slice(0, 2), cells.slice(2)], borderWidth: 1, borderColor: '#33483f' },
  },
  { id: 'faded', x: 480, y: 240, width: 80, height: 80, fill: '', type: 'group', opacity: 0.6 },
  { parentId: 'faded', x: 0, y: 0, width: 80, height: 80, fill: '#b9563a', type: 'circle' },
  { id: 'pair', x: 300, y: 250, width: 150, height: 60, fill: '', type: 'group' },
  { parentId: 'pair', x: 0, y: 0, width: 60, height: 60, fill: '#33483f' },
  { parentId: 'pair', x: 90, y: 0, width: 60, height: 60, fill: '#c8913a' },
]

/** The middle of something, as it is seen. */
async function pictureOf(page: Page, around: { x: number; y: number; width: number; height: number }) {
  const [width, height] = [600, 360]
  // Whole pixels keep both pictures on the same grid; half a pixel of shift would blur every edge.
  // A box 1000 wide, for example, is cut from 200 to 800.
  const x = Math.round(around.x + (around.width - width) / 2)
  const y = Math.round(around.y + (around.height - height) / 2)
  // As text, the picture can be handed to page.evaluate, which takes only what can be serialised.
  return (await page.screenshot({ clip: { x, y, width, height } })).toString('base64')
}

test('an open canvas shows everything as it is drawn elsewhere', async ({ page }) => {
  const address = await newDesign(samples, { product_mode: 'quellis', name: 'Samples' })
  await signIn(page, 'maya', address)
  await expect(stage(page).locator('canvas').first()).toBeVisible()
  // What was in a group is seen without it, too.
  const { x, y, width, height } = (await stage(page).boundingBox())!
  // With the frame in the middle of the stage, this is the point 320, 280 inside it, on the first
  // square of "pair", which reaches from 300, 250 to 360, 310.
  await page.mouse.click(x + width / 2 + 20, y + height / 2 + 100)
  await page.keyboard.press('Control+Shift+g')
  await expect(page.getByRole('button', { name: 'Unite' })).toBeVisible()
  // Lifts the selection, whose outline would otherwise be in the picture; the pointer then goes to
  // a corner, where it hovers over none of the samples.
  await page.keyboard.press('Escape')
  await page.mouse.move(x + 5, y + 5)
  // The pictures of what is no plain shape come one after the other.
  await page.waitForTimeout(3000)
  const drawn = await pictureOf(page, (await stage(page).boundingBox())!)
  await page.getByRole('button', { name: 'Preview', exact: true }).click()
  const sheet = page.getByRole('dialog', { name: 'Preview' }).locator('[data-element-id]').first()
  await expect(sheet).toBeVisible()
  const shown = await pictureOf(page, (await sheet.boundingBox())!)
  // Compared inside the page, because the browser can decode a PNG and give out its pixels without
  // a further library.
  const differing = await page.evaluate(
    async (pictures) => {
      const [first, second] = await Promise.all(
        pictures.map(async (picture) => {
          const image = new Image()
          image.src = `data:image/png;base64,${picture}`
          await image.decode()
          const canvas = Object.assign(document.createElement('canvas'), { width: 600, height: 360 })
          const context = canvas.getContext('2d')!
          context.drawImage(image, 0, 0)
          return context.getImageData(0, 0, 600, 360).data
        }),
      )
      let count = 0
      // Each pixel takes four bytes; red, green and blue are compared and opacity is left out.
      for (let at = 0; at < first!.length; at += 4) {
        const distance = [0, 1, 2].reduce((sum, part) => sum + Math.abs(first![at + part]! - second![at + part]!), 0)
        // The three differences are added up, so 30 in each colour makes 90 and still passes,
        // while 31 in each makes 93 and counts.
        if (distance > 90) count += 1
      }
      return count / (first!.length / 4)
    },
    [drawn, shown],
  )
  // Edges and letters may differ by a shade.
  expect(differing).toBeLessThan(0.01)
})
