/*
 * Checks in the photo editor that imported files arrive as layers and stay there. The first test
 * imports a PDF, looks at the pixels of the canvases to see its text come and go with one undo,
 * and then draws a path that has to survive a reload. The second lets an owner share a design with
 * a guest, who imports a drawing in a browser session apart from the owner's, and the owner finds
 * it after reloading.
 */
import { expect, test } from '@playwright/test'
import { newOwner, newPerson } from './people'
import { signIn } from './signIn'

test('a page opens as layers in one step, and a drawn path becomes one of them', async ({ page }) => {
  await signIn(page, 'freya', '/create/photo-editor')
  await page.getByRole('button', { name: 'Create image' }).click()
  const layers = page.getByRole('treeitem')
  await expect(layers).toHaveText(['Background'])

  // The wait is set up before the click that opens the chooser and awaited after it. Awaiting it
  // here would block the test, and starting it later could miss the event.
  const chosen = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Untitled' }).click()
  await page.getByRole('menuitem', { name: 'Import' }).click()
  await (await chosen).setFiles('e2e/priceList.pdf')
  await page.getByRole('dialog').getByRole('button', { name: 'Import' }).click()
  await expect(layers.first()).toHaveText('priceList')
  await expect(page.getByText(/Imported "priceList" — 900×960px — 10 text/)).toBeVisible()
  const stage = page.getByRole('application', { name: 'Photo' })
  // Pixels come as four bytes each, so every fourth value is a red one and the third after it is
  // the opacity. A pixel of 20, 20, 20, 255 counts as dark, while an empty one of 0, 0, 0, 0 does
  // not, since its opacity is below 200. A canvas that gives no 2D context counts as having no
  // pixels.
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
  // The list of layers alone would not show whether the stage was drawn again, so the pixels are
  // asked as well.
  await expect.poll(dark).toBe(false)
  await expect(layers).toHaveText(['Background'])

  await page.keyboard.press('p')
  // The last corner repeats the first, which closes the triangle before it is made a shape.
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

test('a guest brings layers into a photo that was shared with them, and they are kept', async ({
  page,
  request,
  browser,
}) => {
  const [owner, guest] = [await newOwner(request, 'Kiln and light'), await newPerson(request, 'Ingrid Dahl')]
  await signIn(page, owner.email, '/create/photo-editor')
  await page.getByRole('button', { name: 'Create image' }).click()
  await page.getByRole('button', { name: 'Duplicate' }).click()
  // The id of the design is read from the address below, so the address must carry it first.
  await expect(page).toHaveURL(/design=/)
  await expect(page.getByRole('banner').getByText('Saved', { exact: true })).toBeVisible()
  const address = new URL(page.url())
  const invited = { workspace_id: owner.workspace_id, role: 'editor', email: guest.email }
  const design_id = address.searchParams.get('design') ?? ''
  // `throwOnError` stops the test here if the row is refused. Otherwise the guest would fail
  // later, at a place that says little about the cause.
  await owner.client
    .from('canvas_design_collaborators')
    .insert({ ...invited, design_id })
    .throwOnError()

  // A page made from `browser` gets its own context, so signing in the guest leaves the session of
  // the owner alone.
  const other = await browser.newPage({ serviceWorkers: 'block' })
  await signIn(other, guest.email, address.pathname + address.search)
  const chosen = other.waitForEvent('filechooser')
  await other.getByRole('button', { name: 'Untitled' }).click()
  await other.getByRole('menuitem', { name: 'Import' }).click()
  const dot = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='
  const image = `<image width="90" height="90" href="data:image/png;base64,${dot}"/>`
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="90" height="90">${image}</svg>`
  // The file exists only in memory. Its name without the ending is what the new layer is called.
  await (await chosen).setFiles({ name: 'spoon.svg', mimeType: 'image/svg+xml', buffer: Buffer.from(drawing) })
  await other.getByRole('dialog').getByRole('button', { name: 'Import' }).click()
  await expect(other.getByRole('treeitem').first()).toHaveText('spoon')
  // The guest's change must be stored before the owner reloads, or the owner could load the state
  // before it.
  await expect(other.getByRole('banner').getByText('Saved', { exact: true })).toBeVisible()
  await page.reload()
  await expect(page.getByRole('treeitem').first()).toHaveText('spoon')
})
