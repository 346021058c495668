import type { Page } from '@playwright/test'
import { signIn } from '~/e2e/signIn'
import { bench } from '~/tools/bench'

const copies = 20

/** As a camera takes it, with something to see in each part. */
async function photo(page: Page): Promise<Buffer> {
  const data = await page.evaluate(async () => {
    const canvas = new OffscreenCanvas(6000, 4000)
    const context = canvas.getContext('2d')!
    for (let at = 0; at < 4000; at++) {
      context.fillStyle = `hsl(${(at * 47) % 360} 50% ${30 + (at % 50)}%)`
      context.fillRect((at * 677) % 6000, (at * 331) % 4000, 200, 150)
    }
    const file = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 })
    return new Promise<string>((resolve) => {
      const reader = new FileReader()
      reader.addEventListener('load', () => typeof reader.result === 'string' && resolve(reader.result))
      reader.readAsDataURL(file)
    })
  })
  return Buffer.from(data.slice(data.indexOf(',') + 1), 'base64')
}

/** Some strokes across the layer that is chosen. */
async function paint(page: Page): Promise<void> {
  const {
    x = 0,
    y = 0,
    width = 0,
    height = 0,
  } = (await page.getByRole('application', { name: 'Photo' }).boundingBox()) ?? {}
  await page.keyboard.press('b')
  for (const share of [0.4, 0.5, 0.6]) {
    await page.mouse.move(x + width * 0.4, y + height * share)
    await page.mouse.down()
    await page.mouse.move(x + width * 0.6, y + height * share, { steps: 6 })
    await page.mouse.up()
  }
  await page.getByRole('button', { name: 'Undo: Brush' }).waitFor()
}

/** From the click on "Export" to the file, at the quickest of some tries. */
async function savingTime(page: Page): Promise<number> {
  const times: number[] = []
  for (let turn = 0; turn < 3; turn++) times.push(await save(page))
  return Math.min(...times)
}

async function save(page: Page): Promise<number> {
  const start = performance.now()
  await page.getByRole('button', { name: 'Export' }).click()
  const dialog = page.getByRole('dialog', { name: 'Export' })
  await dialog.getByRole('radio', { name: 'JPEG' }).click()
  await Promise.all([
    page.waitForEvent('download', { timeout: 120_000 }),
    dialog.getByRole('button', { name: 'Export' }).click(),
  ])
  const time = performance.now() - start
  await dialog.waitFor({ state: 'hidden' })
  return time
}

export default bench(async ({ browser, address }) => {
  const page = await browser.newPage({ baseURL: address, viewport: { width: 1440, height: 900 } })
  await signIn(page, 'freya', '/create/photo-editor')
  const chosen = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Choose an image' }).click()
  await (await chosen).setFiles({ name: 'kiln.jpg', mimeType: 'image/jpeg', buffer: await photo(page) })
  const layers = page.getByRole('treeitem')
  await layers.first().click()
  await paint(page)
  const alone = await savingTime(page)
  await layers.first().click()
  for (let copy = 0; copy < copies; copy++) await page.keyboard.press('Control+d')
  const all = await savingTime(page)
  await page.close()
  return {
    'A painted photo of 24 megapixels with 20 copies of its layer, saved as JPEG': `${(all / 1000).toFixed(1)} s`,
    '– against the photo alone': `× ${(all / alone).toFixed(1)}`,
  }
})
