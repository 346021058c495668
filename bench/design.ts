import type { BrowserContext, Page } from '@playwright/test'
import { sampleId } from '~/backend/server/samples/sample'
import { newDesign } from '~/e2e/design'
import { signIn } from '~/e2e/signIn'
import { bench } from '~/tools/bench'

const wall = `/create/editor?design=${sampleId('Tile wall, Solvang Bad')}`

/** From the address to the first frame that shows the elements. */
async function open(page: Page, address: string): Promise<number> {
  const start = Date.now()
  await page.goto(address)
  await page.locator('[data-element-id]').first().waitFor()
  await page.evaluate(() => new Promise((resolve) => requestAnimationFrame(resolve)))
  return Date.now() - start
}

/** The quickest of some tries. */
async function openingTime(page: Page, address: string): Promise<number> {
  const times: number[] = []
  for (let turn = 0; turn < 4; turn++) times.push(await open(page, address))
  return Math.min(...times)
}

/** The same for somebody who is signed in and whose browser has no file of the editor yet. */
async function firstOpeningTime(context: BrowserContext, address: string): Promise<number> {
  const [storageState, times] = [await context.storageState(), [] as number[]]
  for (let turn = 0; turn < 4; turn++) {
    const fresh = await context.browser()!.newContext({ baseURL: new URL(address).origin, storageState })
    times.push(await open(await fresh.newPage(), address))
    await fresh.close()
  }
  return Math.min(...times)
}

/** Times between frames while the pointer draws circles, as "half of them, 95 % of them". */
async function framesWhile(page: Page, begin: () => Promise<void>): Promise<string> {
  await begin()
  await page.evaluate(() => {
    const times: number[] = []
    let last = performance.now()
    const note = (now: number) => {
      times.push(now - last)
      last = now
      requestAnimationFrame(note)
    }
    requestAnimationFrame(note)
    Object.assign(window, { frameTimes: times })
  })
  for (let step = 0; step < 240; step++) {
    await page.mouse.move(700 + 160 * Math.sin(step / 12), 450 + 120 * Math.cos(step / 12))
  }
  const times = await page.evaluate(() => (window as unknown as { frameTimes: number[] }).frameTimes.slice(2))
  await page.mouse.up()
  const sorted = times.toSorted((first, second) => first - second)
  const at = (share: number) => (sorted[Math.floor(sorted.length * share)] ?? 0).toFixed(0)
  return `${at(0.5)}, ${at(0.95)} ms`
}

export default bench(async ({ browser, address }) => {
  const context = await browser.newContext({ baseURL: address, viewport: { width: 1440, height: 900 } })
  const page = await context.newPage()
  await signIn(page)
  const boxes = Array.from({ length: 200 }, (_, index) => {
    return { x: (index % 20) * 50, y: Math.floor(index / 20) * 80, width: 40, height: 70, fill: '#31558c' }
  })
  const plain = new URL(await newDesign(boxes.slice(0, 20)), address).href
  const [first, again] = [await firstOpeningTime(context, plain), await openingTime(page, plain)]
  const small = await openingTime(page, await newDesign(boxes))
  const large = await openingTime(page, wall)
  const panning = await framesWhile(page, async () => {
    await page.mouse.move(700, 570)
    await page.keyboard.press('h')
    await page.mouse.down()
  })
  await page.keyboard.press('v')
  const dragging = await framesWhile(page, async () => {
    await page.mouse.move(700, 570)
    await page.mouse.down()
  })
  await page.goto(await newDesign(boxes.slice(0, 1)))
  await page.locator('[data-element-id]').first().waitFor()
  const drawing = await framesWhile(page, async () => {
    await page.keyboard.press('b')
    await page.mouse.move(700, 450)
    await page.mouse.down()
    for (let step = 0; step < 2000; step++) {
      const reach = 40 + step / 12
      await page.mouse.move(700 + reach * Math.cos(step / 20), 450 + reach * Math.sin(step / 20))
    }
  })
  await context.close()
  return {
    'Opening 20 elements for the first time, and again': `${first}, ${again} ms`,
    'Opening 2,000 elements, against 200': `${(large / small).toFixed(1)} ×`,
    'Panning over 2,000 elements, median frame and 95 %': panning,
    'Dragging one of 2,000 elements, median frame and 95 %': dragging,
    'Drawing on with a stroke of 2,000 points, median frame and 95 %': drawing,
  }
})
