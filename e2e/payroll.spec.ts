import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

test('a pay run is calculated, again with a bonus, approved and paid, and its payslip is read', async ({
  page,
  request,
}) => {
  const { owner, workspace_id } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  const { data } = await owner.client.auth.getUser()
  const pay = { salary_amount: 60_000, salary_frequency: 'annual', salary_currency: 'EUR', country: 'NO' }
  const people = [
    { ...pay, workspace_id, legal_name: 'Kari Vik', user_id: data.user?.id },
    { ...pay, workspace_id, legal_name: 'Svea Ek', salary_currency: 'SEK', user_id: null },
  ]
  await owner.client
    .from('equity_entities')
    .insert({ workspace_id, entity_name: 'Kiln AS', currency: 'EUR', address: { country: 'NO' } })
    .throwOnError()
  await owner.client.from('employees').insert(people).throwOnError()
  const scale = { name: 'Table', country_code: 'NO', brackets: [{ min: 0, max: null, rate: 25 }] }
  await owner.client
    .from('payroll_tax_jurisdictions')
    .insert({ ...scale, workspace_id, tax_year: new Date().getFullYear() })
    .throwOnError()

  await signIn(page, owner.email, '/ops/payroll')
  await page.getByRole('button', { name: 'Create your first pay run' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Create pay run' }).click()
  await page.getByRole('button', { name: 'Calculate', exact: true }).click()
  const lines = page.getByRole('table', { name: 'Payslips' })
  await expect(lines.getByRole('row', { name: /^Kari Vik/ })).toContainText('3,750.00')
  await expect(page.getByRole('region', { name: 'Left out' })).toContainText('Paid in SEK: Svea Ek')

  await lines.getByRole('link', { name: 'Kari Vik' }).click()
  const slip = page.getByRole('dialog', { name: 'Kari Vik' })
  await slip.getByLabel('Bonus', { exact: true }).fill('100')
  await slip.getByRole('button', { name: 'Save', exact: true }).click()
  await expect(slip.getByRole('button', { name: 'Save', exact: true })).toBeDisabled()
  await slip.getByRole('button', { name: 'Close' }).click()
  await page.getByRole('button', { name: 'Calculate again' }).click()
  await expect(lines.getByRole('row', { name: /^Kari Vik/ })).toContainText('3,825.00')

  await page.getByRole('button', { name: 'Approve' }).click()
  await page.getByRole('button', { name: 'Pay', exact: true }).click()
  await page.getByRole('button', { name: 'Mark as paid' }).click()
  await expect(page.getByRole('button', { name: 'Pay', exact: true })).toBeHidden()
  await page.goto('/ops/member/payslips')
  await expect(page.getByText('€3,825.00')).toBeVisible()
})
