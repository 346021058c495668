import { expect, type Page, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

const titles = (page: Page) => page.getByRole('button', { name: /^Name of/ })

test('a team keeps its glazes in a page, as a table and as a board', async ({ page, browser }) => {
  const { owner, member, workspace_id } = await newTeam(page.request, 'Kiln of glazes')
  await owner.client
    .from('memberships')
    .update({ role: 'editor' })
    .eq('workspace_id', workspace_id)
    .neq('role', 'owner')
    .throwOnError()
  await signIn(page, owner.email, '/intelligence/wiki')
  // The button moves into the middle of an empty wiki.
  await page.getByText('No pages yet').waitFor()
  await page.getByRole('button', { name: 'New Page' }).click()
  await expect(page.getByRole('textbox', { name: 'Title' })).toBeFocused()
  await page.keyboard.type('Glazes')
  await page.keyboard.press('Enter')
  await page.keyboard.type('/database')
  await page.getByRole('option', { name: 'Database' }).click()
  await expect(page.getByRole('textbox', { name: 'Name of the database' })).toBeFocused()
  await expect(titles(page)).toHaveCount(3)
  await page.keyboard.type('Glaze recipes')
  await page.keyboard.press('Enter')
  for (const [index, name] of ['Tenmoku', 'Oat', 'Pine'].entries()) {
    await expect(titles(page).nth(index)).toBeFocused()
    await page.keyboard.type(name)
    await page.keyboard.press('Enter')
  }
  await expect(titles(page)).toHaveText(['Tenmoku', 'Oat', 'Pine', 'Empty'])

  await page.getByRole('button', { name: 'New column' }).click()
  await page.getByRole('menuitem', { name: 'Status' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Add' }).click()
  await page.getByRole('button', { name: 'Status of Oat' }).click()
  await page.getByRole('combobox', { name: 'Find or create' }).fill('Tested')
  await page.getByRole('option', { name: 'Create “Tested” in Done' }).click()
  await expect(page.getByRole('button', { name: 'Status of Oat: Tested' })).toBeVisible()

  await page.getByRole('button', { name: 'Publish' }).click()
  const colleague = await browser.newPage()
  await signIn(colleague, member.email, new URL(page.url()).pathname)
  await titles(colleague).nth(2).click()
  await colleague.keyboard.type('Pine gr')
  await titles(page).first().click()
  await page.keyboard.type('Ash')
  await page.keyboard.press('Enter')
  await expect(titles(colleague).first()).toHaveText('Ash', { timeout: 3000 })
  // Whoever writes meanwhile goes on.
  await colleague.keyboard.type('een')
  await colleague.keyboard.press('Enter')
  await expect(titles(page).nth(2)).toHaveText('Pine green')
  await colleague.close()

  await titles(page).nth(1).click({ button: 'right' })
  await page.getByRole('menuitem', { name: 'Delete row' }).click()
  await expect(titles(page)).toHaveText(['Ash', 'Pine green', 'Empty'])
  await page.keyboard.press('ControlOrMeta+z')
  await expect(titles(page)).toHaveText(['Ash', 'Oat', 'Pine green', 'Empty'])

  await page.getByRole('button', { name: 'New view' }).click()
  await page.getByRole('menuitem', { name: 'Board' }).click()
  const tested = page.getByRole('region', { name: 'Tested' })
  await expect(tested.getByRole('link')).toHaveText('Oat')

  await page.keyboard.press('ControlOrMeta+k')
  await page.getByRole('combobox').fill('pine gr')
  await page.getByRole('option', { name: /Pine green/ }).click()
  await expect(page.getByRole('dialog', { name: 'Pine green' }).getByText('Status')).toBeVisible()
})
