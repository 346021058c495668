import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('a page opens as layers in one step, and a drawn path becomes one of them', async ({ page }) => {
  await signIn(page, 'freya', '/create/photo-editor')
  await page.getByRole('button', { name: 'Create image' }).click()
  const layers = page.getByRole('treeitem')
  await expect(layers).toHaveText(['Background'])

  const chosen = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Untitled' }).click()
  await page.getByRole('menuitem', { name: 'Import' }).click()
  await (await chosen).setFiles('e2e/priceList.pdf')
  await page.getByRole('dialog').getByRole('button', { name: 'Import' }).click()
  await expect(layers.first()).toHaveText('priceList')
  await expect(page.getByText(/Imported "priceList" — 900×960px — 10 text/)).toBeVisible()
  const stage = page.getByRole('application', { name: 'Photo' })
  const dark = () =>
    stage.locator('canvas').evaluateAll((canvases) =>
      canvases.some((canvas) => {
        const { width, height } = canvas as HTMLCanvasElement
        const { data = [] } = (canvas as HTMLCanvasElement).getContext('2d')?.getImageData(0, 0, width, height) ?? {}
        return data.some((value, at) => at % 4 === 0 && value < 90 && (data[at + 3] ?? 0) > 200)
      }),
    )
  await expect.poll(dark).toBe(true)
  await page.getByRole('button', { name: 'Undo: Import' }).click()
  await expect.poll(dark).toBe(false)
  await expect(layers).toHaveText(['Background'])

  await page.keyboard.press('p')
  const corners = [
    [300, 200],
    [420, 200],
    [420, 320],
    [300, 200],
  ] as const
  for (const [x, y] of corners) await stage.click({ position: { x, y } })
  const bar = page.getByRole('toolbar', { name: 'Tool options' })
  await bar.getByRole('button', { name: 'Shape' }).click()
  await expect(layers).toHaveText(['Path', 'Background'])
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.reload()
  await expect(layers).toHaveText(['Path', 'Background'])
})
