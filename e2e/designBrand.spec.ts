import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

const cup = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="300" height="200"><path fill="#b9563a" d="M0 0h300v200H0z"/></svg>')}`
const colors = [
  { name: 'Pine', hex: '#33483f' },
  { name: 'Clay', hex: '#b9563a' },
]

test('a design takes colours, pictures and texts of the brand, and its texts stay as current', async ({ page }) => {
  const { email, client, workspace_id } = await newOwner(page.request, 'Kiln of brands', { hasLogo: false })
  const care = crypto.randomUUID()
  await client.from('brand_kits').insert({ workspace_id, name: 'Kiln', is_default: true, colors }).throwOnError()
  await client
    .from('brand_hub_assets')
    .insert([
      { workspace_id, id: care, name: 'Care', asset_class: 'text', data: { text: 'Warm it slowly' } },
      { workspace_id, id: crypto.randomUUID(), name: 'Sign', asset_class: 'logo', file_url: cup },
    ])
    .throwOnError()
  await signIn(page, email, '/create/editor?mode=blank')
  const brand = page.getByRole('complementary', { name: 'Brand' })
  const properties = page.getByRole('complementary', { name: 'Properties' })
  const stage = page.getByRole('application')

  await page.getByRole('button', { name: 'Brand', exact: true }).click()
  await brand.getByRole('tab', { name: 'Texts' }).click()
  await brand.getByRole('button', { name: /Warm it slowly/ }).click()
  await expect(properties.getByText('Follows the saved text “Care”')).toBeAttached()
  await properties.getByRole('group', { name: 'Kiln' }).getByRole('button', { name: 'Clay' }).click()
  const text = stage.getByText('Warm it slowly')
  await expect(text).toHaveCSS('color', 'rgb(185, 86, 58)')
  await client
    .from('brand_hub_assets')
    .update({ data: { text: 'Warm it very slowly' } })
    .eq('id', care)
    .throwOnError()
  await expect(stage.getByText('Warm it very slowly')).toBeVisible()

  await brand.getByRole('tab', { name: 'Images' }).click()
  await brand.getByRole('button', { name: 'Sign', exact: true }).click()
  const picture = stage.locator('[data-element-id] img')
  await expect(picture).toHaveCount(1)
  await page.keyboard.press('ControlOrMeta+z')
  await expect(picture).toHaveCount(0)
  await page.keyboard.press('ControlOrMeta+Shift+z')
  await picture.click()
  await properties.getByRole('button', { name: 'Lock position' }).click()
  await brand.getByRole('button', { name: 'Sign', exact: true }).hover()
  await brand.getByRole('button', { name: 'Replace' }).click()
  await expect(page.getByText('Element is locked. Unlock it to replace the image.')).toHaveCount(2)

  await brand.getByRole('tab', { name: 'Colors' }).click()
  await brand.getByRole('switch', { name: 'Use Kiln in every editor' }).click()
  const other = await page.context().newPage()
  await other.goto('/create/document-editor?mode=blank&panel=brand')
  const there = other.getByRole('switch', { name: 'Use Kiln in every editor' })
  await expect(there).toBeChecked()
  await there.click()
  await expect(brand.getByRole('switch', { name: 'Use Kiln in every editor' })).not.toBeChecked()

  // The provider stands on this machine, from which nothing is copied.
  await page.getByRole('button', { name: 'Stock', exact: true }).click()
  await page.getByRole('button', { name: 'Photo by Ida Strand', exact: true }).click()
  await expect(page.getByText('Failed to add image')).toBeVisible()
  await expect(picture).toHaveCount(1)
  await page.getByRole('button', { name: /^Mug 1/ }).click()
  await expect(picture).toHaveCount(2)
})
