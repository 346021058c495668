/*
 * Creates a brand kit from a logo and then lets two people change it at the same time. The owner's
 * edits wait unsaved in the page while the member's arrive through the service, and saving must
 * keep both. The last part makes an image folder that is meant for one group.
 */
import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

const logo = `<svg xmlns="http://www.w3.org/2000/svg" width="120" height="60"><rect width="60" height="60" fill="#b4431f"/><circle cx="90" cy="30" r="24" fill="#1f6fb4"/></svg>`

test('a brand begins with its logo, two people change it at once, and a folder is for one group', async ({
  page,
  request,
}) => {
  const { owner, member, workspace_id } = await newTeam(request, 'Kiln of two', { hasLogo: false })
  await signIn(page, owner.email, '/brand/hub')
  await page
    .locator('input[type="file"]')
    .setInputFiles({ name: 'kiln.svg', mimeType: 'image/svg+xml', buffer: Buffer.from(logo) })
  await page.getByRole('button', { name: 'Create kit' }).click()
  const tour = page.getByRole('dialog', { name: 'The brand on one sheet' })
  await tour.getByRole('button', { name: 'Leave' }).click()

  await page.getByRole('button', { name: 'Edit', exact: true }).click()
  await page.getByRole('button', { name: 'Main color' }).click()
  await page.getByRole('dialog').getByLabel('Name').fill('Terracotta')
  // M alone is set by hand. The copied value further down is 0, 76, 0, 0, so the other three count
  // as zero.
  await page.getByRole('textbox', { name: 'M', exact: true }).fill('76')
  await page.keyboard.press('Escape')
  // A colleague adds a colour meanwhile.
  const kits = member.client.from('brand_kits').select('id').eq('workspace_id', workspace_id)
  const { data: kit } = await kits.single().throwOnError()
  // The member sends a single edit and not the whole list of colours, so nothing in it speaks
  // about the owner's open changes.
  const edits = [{ action: 'add_color', colorName: 'Sand', hexValue: '#ecdcc6' }]
  await member.client.functions.invoke('brand-kits-api', {
    body: { action: 'update', workspace_id, id: kit.id, edits },
  })
  // The owner saves from a page opened before the member's colour was added. Sand must appear, and
  // must not be overwritten by the older list.
  await page.getByRole('button', { name: 'Save', exact: true }).click()
  await expect(page.getByRole('button', { name: 'Sand #ECDCC6 Copy' })).toBeVisible()
  // Reads the kit from the server again, to see that the owner's name and CMYK value were stored
  // too.
  await page.reload()
  await page.getByRole('button', { name: 'More for Terracotta' }).click()
  await expect(page.getByRole('menuitem', { name: 'Copy CMYK' })).toContainText('0, 76, 0, 0')
  await page.keyboard.press('Escape')

  const group = { workspace_id, name: 'Press' }
  // The group is inserted directly, as the dialog for folders can choose groups but this test does
  // not make one there.
  await owner.client.from('user_groups').insert(group).throwOnError()
  await page.getByRole('tab', { name: /Images/ }).click()
  await page.getByRole('button', { name: 'New folder' }).click()
  const dialog = page.getByRole('dialog', { name: 'New folder' })
  await dialog.getByLabel('Name').fill('Press kit')
  await dialog.getByText('Certain groups').click()
  await dialog.getByRole('combobox', { name: 'Select groups' }).click()
  await page.getByRole('option', { name: 'Press' }).click()
  // Closes the list of groups while the dialog stays open, so that its button can be pressed.
  await page.keyboard.press('Escape')
  await dialog.getByRole('button', { name: 'Create folder' }).click()
  // The mark is looked for inside the link of the new folder, so another folder's mark would not
  // do.
  await expect(page.getByRole('link', { name: /Press kit/ }).getByLabel('Only for certain groups')).toBeVisible()
})
