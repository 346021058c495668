import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('an owner gives a colleague another role and a last day, and cannot leave the workspace without an owner', async ({
  page,
}) => {
  await signIn(page, 'maya', '/settings/team')
  const tomas = page.getByRole('row').filter({ hasText: 'Tomas Novak' })
  const open = async (name: string, choice: string) => {
    await page.getByRole('button', { name: `More for ${name}` }).click()
    await page.getByRole('menuitem', { name: choice }).click()
  }
  await open('Tomas Novak', 'Role')
  await page.getByRole('menuitemcheckbox', { name: 'Auditor' }).click()
  await expect(tomas.getByText('Auditor')).toBeVisible()

  await open('Tomas Novak', 'Last day')
  await page.getByRole('textbox', { name: 'Last day' }).fill('2031-05-14')
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(tomas.getByText('until May 14')).toBeVisible()

  await open('Maya Okafor', 'Leave workspace')
  await page.getByRole('button', { name: 'Leave', exact: true }).click()
  await expect(page.getByText('A workspace needs an owner')).toBeVisible()
})
