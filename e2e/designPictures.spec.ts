import { expect, test } from '@playwright/test'
import { newDesign } from './design'
import { signIn } from './signIn'

const picture = (color: string) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" width="300" height="200"><path fill="${color}" d="M0 0h300v200H0z"/></svg>`)}`
const box = { y: 500, width: 200, height: 200, fill: 'transparent' }
const [pine, clay, sand] = [picture('#33483f'), picture('#b9563a'), picture('#e7d8bf')]

test('a picture is looked for in one source, found in the next, dropped on the page and replaced', async ({ page }) => {
  await signIn(page, 'aiko', `${await newDesign([{ ...box, x: 700, fill: '#b9563a' }])}&panel=stock`)
  const stage = page.getByRole('application')
  await page.getByRole('searchbox', { name: 'Search stock' }).fill('nothing')
  await page.getByRole('button', { name: 'Search in Brand' }).click()
  const brand = page.getByRole('complementary', { name: 'Brand' })
  const search = brand.getByRole('searchbox', { name: 'Search images' })
  await expect(search).toHaveValue('nothing')
  await brand.getByRole('button', { name: 'Clear search' }).click()
  await brand.getByRole('button', { name: /^Tableware \d+ items/ }).click()
  const [first, second] = [brand.locator('[draggable="true"]').first(), brand.locator('[draggable="true"]').nth(1)]
  await expect(second).toBeVisible()
  await first.dragTo(page.locator('[data-stage-area]'), { targetPosition: { x: 250, y: 250 } })
  const photo = stage.locator('[data-element-id] img')
  await expect(photo).toHaveCount(1)
  await page.keyboard.press('ControlOrMeta+z')
  await expect(photo).toHaveCount(0)
  await page.keyboard.press('ControlOrMeta+Shift+z')
  await photo.click()
  const before = await photo.getAttribute('src')
  await second.hover()
  await brand.getByRole('button', { name: 'Replace' }).nth(1).click()
  await expect(photo).not.toHaveAttribute('src', before ?? '')
  const after = await photo.getAttribute('src')
  await expect(page.getByRole('banner').getByText('Saved', { exact: true })).toBeVisible()
  await page.reload()
  await expect(photo).toHaveAttribute('src', after ?? '')
})

test('a template offers three pictures for one place, none for another, and no stock photos', async ({ page }) => {
  const photo = { ...box, type: 'image', imageSrc: pine }
  const address = await newDesign(
    [
      { ...photo, x: 100 },
      { ...photo, x: 400 },
    ],
    {
      book_type: 'restricted_design',
      designMetadata: {
        template_permission: { asset_stock_image: 'deny' },
        element_permissions: {
          'box-1': { source: { list: [pine, clay, sand] } },
          'box-2': { source: { list: [] } },
        },
      },
    },
  )
  await signIn(page, 'aiko', address)
  const properties = page.getByRole('complementary', { name: 'Properties' })
  await expect(page.getByRole('button', { name: 'Uploads' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Stock', exact: true })).toBeHidden()
  await page.locator('[data-element-id="box-1"]').click()
  await expect(properties.getByRole('button', { name: 'Image 1' })).toHaveAttribute('aria-pressed', 'true')
  await expect(properties.getByRole('button', { name: 'Replace image' })).toBeHidden()
  await properties.getByRole('button', { name: 'Image 2' }).click()
  await expect(page.locator('[data-element-id="box-1"] img')).toHaveAttribute('src', clay)
  await page.locator('[data-element-id="box-2"]').click()
  await expect(properties.getByText('The template of this design keeps it as it is.')).toBeVisible()
})
