import { expect, test } from '@playwright/test'
import { newDesign } from './design'
import { newOwner } from './people'
import { signIn } from './signIn'

const heading = { fontFamily: 'Funnel Display', fontWeight: '700', fontSize: 60, lineHeight: 1.1 }

test('a design is seen in a palette, wears the brand, and its texts follow the styles of the brand', async ({
  page,
}) => {
  const { email, client, workspace_id } = await newOwner(page.request, 'Kiln of colours', { hasLogo: false })
  const [kit, id] = [crypto.randomUUID(), crypto.randomUUID()]
  const colors = [{ name: 'Cobalt', hex: '#31558c' }]
  await client
    .from('brand_kits')
    .insert({ id: kit, workspace_id, name: 'Kiln', is_default: true, colors, texts: { h1: heading } })
    .throwOnError()
  const place = { x: 80, y: 80, width: 700, height: 80 }
  const elements = [
    { id: 'box', type: 'rectangle', x: 100, y: 300, width: 300, height: 300, fill: '#b9563a' },
    { id: 'title', type: 'text', text: 'Open kiln', ...place, ...heading, brandKitId: kit, brandTypographyKey: 'h1' },
    {
      id: 'note',
      type: 'text',
      text: 'On Sunday',
      ...place,
      y: 200,
      fontFamily: 'Sora',
      fontSize: 24,
      fill: '#b9563a',
    },
  ]
  const pages = [{ id: 'page', name: 'Page 1', width: 1000, height: 800, elements }]
  await client.functions.invoke('projects-api', { body: { id, workspace_id, name: 'Open kiln', pages } })
  await signIn(page, email, `/create/editor?design=${id}&panel=colors`)
  const stage = page.getByRole('application')
  const title = stage.getByText('Open kiln')
  const note = stage.getByText('On Sunday')
  const [clay, cobalt] = ['rgb(185, 86, 58)', 'rgb(49, 85, 140)']

  const palette = page.getByRole('button', { name: 'Ocean Blue' })
  await palette.hover()
  await expect(note).not.toHaveCSS('color', clay)
  await page.getByRole('heading', { name: 'Palettes' }).hover()
  await expect(note).toHaveCSS('color', clay)
  await palette.click()
  await page.getByRole('heading', { name: 'Palettes' }).hover()
  await expect(note).not.toHaveCSS('color', clay)
  await page.keyboard.press('Escape')
  await expect(note).toHaveCSS('color', clay)

  await page.getByRole('button', { name: 'Brand', exact: true }).click()
  await page.getByRole('button', { name: 'Apply brand' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Apply brand' }).click()
  await expect(note).toHaveCSS('color', cobalt)
  await expect(note).toHaveCSS('font-size', '24px')
  await page.keyboard.press('ControlOrMeta+z')
  await expect(note).toHaveCSS('color', clay)

  const texts = { h1: { ...heading, fontSize: 72 } }
  // The page may only just be joining those who hear of changes.
  await expect(async () => {
    await client.from('brand_kits').update({ texts }).eq('id', kit).throwOnError()
    await expect(page.getByText('1 text follows this style')).toBeVisible({ timeout: 5000 })
  }).toPass()
  await page.getByRole('button', { name: 'Update', exact: true }).click()
  await expect(title).toHaveCSS('font-size', '72px')
  await expect(page.getByText('1 text follows this style')).toBeHidden()
  await expect
    .poll(async () => (await client.from('workspace_fonts').select('font_name')).data, { timeout: 30_000 })
    .toEqual([{ font_name: 'Sora' }])
})

test('a cut-out is refined by hand, and what was cut away stays with it', async ({ page }) => {
  const imageSrc = '/storage/v1/object/public/home-assets/photos/cup.jpg'
  const address = await newDesign([{ x: 100, y: 100, width: 500, height: 500, fill: '', type: 'image', imageSrc }])
  await signIn(page, 'aiko', address)
  const picture = page.locator('[data-element-id="box-1"] img')
  await picture.click()
  const properties = page.getByRole('complementary', { name: 'Properties' })
  await properties.getByRole('button', { name: 'Remove background' }).click()
  await expect(picture).toHaveAttribute('src', /\/storage\/v1\/.*bg-removed/, { timeout: 60_000 })

  await properties.getByRole('button', { name: 'Refine' }).click()
  const refining = page.getByRole('region', { name: 'Refine the cut-out' })
  const canvas = refining.locator('canvas')
  /** How much of the picture can be seen at its corner, and in its middle. */
  const seen = () =>
    canvas.evaluate((drawn: HTMLCanvasElement) =>
      [
        [30, 30],
        [drawn.width / 2, drawn.height / 2],
      ].map(([x = 0, y = 0]) => drawn.getContext('2d')?.getImageData(x, y, 1, 1).data[3]),
    )
  await expect.poll(seen).toEqual([0, 255])
  const box = await canvas.boundingBox()
  if (!box) throw new Error('There is no picture')
  const dab = async (x: number, y: number) => {
    await page.mouse.move(box.x + x, box.y + y)
    await page.mouse.down()
    await page.mouse.up()
  }
  await dab(box.width / 2, box.height / 2)
  await expect.poll(seen).toEqual([0, 0])
  await page.keyboard.press('ControlOrMeta+z')
  await expect.poll(seen).toEqual([0, 255])
  await page.keyboard.press('x')
  await dab((30 * box.width) / 1200, (30 * box.height) / 1200)
  await expect.poll(seen).toEqual([255, 255])
  await refining.getByRole('button', { name: 'Apply' }).click()
  await expect(refining).toBeHidden()
  await expect(picture).toHaveAttribute('src', /\/storage\/v1\/.*refined/)
})
