import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

test('a list stays as it was left, over a record and the next one', async ({ page }) => {
  await signIn(page, 'maya', '/customers/contacts')
  await page.getByRole('button', { name: 'Filter', exact: true }).click()
  await page.getByRole('button', { name: 'Company', exact: true }).click()
  await page.getByLabel('Company', { exact: true }).fill('nord')
  await expect(page).toHaveURL(/company=nord/)
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Name' }).click()
  await expect(page).toHaveURL(/company=nord&sort=full_name/)
  const rows = page.getByRole('row').filter({ has: page.getByRole('link') })
  await expect(rows.nth(0)).toContainText('Bente Fredriksen')

  await page.keyboard.press('j')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('heading', { name: 'Bente Fredriksen' })).toBeVisible()
  await page.getByRole('button', { name: 'Next', exact: true }).click()
  await expect(page.getByRole('heading', { name: 'Bente Lunde' })).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL(/company=nord&sort=full_name/)
  await expect(rows.nth(0)).toContainText('Bente Fredriksen')
})

test('a new contact is checked against the others, and edited in place', async ({ page, context }) => {
  const name = `Sigrun ${crypto.randomUUID().slice(0, 8)}`
  const { email, client, workspace_id } = await newOwner(page.request, `Kiln of ${name}`)
  const company = { id: crypto.randomUUID(), workspace_id, name: 'Nordhem Living', domain: 'nordhem.example' }
  await client.from('hub_companies').insert(company).throwOnError()
  const known = { workspace_id, first_name: 'Ingrid', last_name: 'Solberg', email: 'ingrid@nordhem.example' }
  await client.from('hub_contacts').insert(known).throwOnError()
  await signIn(page, email, '/customers/contacts?new')
  const dialog = page.getByRole('dialog', { name: 'New Contact' })
  await dialog.getByLabel('Email').fill('INGRID@nordhem.example')
  await dialog.getByLabel('First name').fill(name)
  await expect(dialog.getByRole('link', { name: 'Ingrid Solberg' })).toBeVisible()
  await dialog.getByLabel('Email').fill('sigrun@nordhem.example')
  await dialog.getByRole('button', { name: 'Nordhem Living' }).click()
  await dialog.getByRole('button', { name: 'Create contact' }).click()
  await page.getByRole('row').nth(1).getByRole('link', { name }).click()
  await expect(page.getByRole('complementary').getByRole('link', { name: 'Nordhem Living' })).toBeVisible()

  const job = page.locator('dt:text-is("Job title") + dd')
  // Nothing stands there until somebody wants it.
  await expect(job).toHaveCount(0)
  await page.getByRole('button', { name: 'Add property' }).click()
  await page.getByRole('menuitem', { name: 'Job title' }).click()
  await job.getByRole('textbox').fill('Potter')
  await page.keyboard.press('Tab')
  const rename = async (title: string) => {
    await job.getByRole('button').first().click()
    await page.keyboard.press('ControlOrMeta+a')
    await page.keyboard.type(title)
    await page.keyboard.press('Tab')
  }
  await rename('Buyer')
  await expect(page.getByText('You changed job title: none → Buyer')).toBeVisible()

  await page.route('**/rpc/change_records', (route) => route.fulfill({ status: 403, json: { code: '42501' } }))
  await rename('Owner')
  await expect(job.getByRole('alert')).toContainText('You don’t have the right')
  await expect(job).toContainText('Buyer')
  await page.unroute('**/rpc/change_records')

  await context.setOffline(true)
  await rename('Head buyer')
  await expect(job).toContainText('Head buyer')
  await expect(page.getByRole('alert')).toContainText('1 change(s) queued')
  await context.setOffline(false)
  await expect(page.getByText(/You changed job title: none → Head buyer/)).toBeVisible()
})
