import { expect, test } from '@playwright/test'
import '~/tools/socket.mjs'
import { member } from '~/tools/testPeople'
import { signIn } from './signIn'
import { waitUntilKept } from './waitUntilKept'

test.use({ serviceWorkers: 'allow' })

/** The application starts five times here, beside all other roads. */
const shown = { timeout: 20_000 }

test('the application reopens without a connection, with the changes that wait and the lists last seen', async ({
  page,
  context,
}) => {
  test.slow()
  const title = `Fire the samples ${crypto.randomUUID()}`
  await signIn(page, 'priya', '/create/projects')
  // Other roads add projects of their own at the top.
  const project = page.getByRole('main').getByRole('link').first()
  await expect(project).toBeVisible(shown)
  const name = (await project.getAttribute('aria-label')) ?? (await project.innerText())
  await waitUntilKept(page)
  await page.goto('/essentials/flow/dashboard')
  await expect(page.getByRole('textbox', { name: 'New Task' })).toBeVisible(shown)
  await waitUntilKept(page)

  await context.setOffline(true)
  await expect(page.getByText("You're offline — changes will sync when you reconnect")).toBeVisible(shown)
  await page.getByRole('textbox', { name: 'New Task' }).fill(title)
  await page.keyboard.press('Enter')
  await expect(page.getByText("You're offline — 1 change(s) queued")).toBeVisible(shown)
  await page.reload()
  await expect(page.getByRole('link', { name: title, exact: true })).toBeVisible(shown)
  await expect(page.getByText("You're offline — 1 change(s) queued")).toBeVisible(shown)
  // A page that was never opened takes nothing away from the others.
  await page.goto('/customers/companies')
  await expect(page.getByText('This page could not be loaded')).toBeVisible(shown)
  await page.goto('/create/projects')
  await expect(page.getByRole('link', { name }).first()).toBeVisible(shown)
  await expect(page.getByRole('link', { name: 'Spring fair', exact: true })).toBeVisible(shown)

  await context.setOffline(false)
  await expect(page.getByText('All changes synced')).toBeVisible(shown)
})

test('an invoice is written on the way without a connection, and saved on arrival', async ({ page, context }) => {
  test.slow()
  const title = `Plates ${crypto.randomUUID()}`
  await signIn(page, 'elin', '/ops/finance/invoices')
  await expect(page.getByRole('link', { name: /^INV-/ }).first()).toBeVisible(shown)
  await page.goto('/ops/finance/invoices/new')
  const field = page.getByRole('textbox', { name: 'Title' })
  await expect(field).toBeVisible(shown)
  await waitUntilKept(page)

  await context.setOffline(true)
  await page.reload()
  await field.fill(title, shown)
  await page.getByRole('combobox', { name: 'Customer' }).fill('nordhem')
  await page.getByRole('option', { name: 'Nordhem Living' }).click()
  await page.reload()
  await expect(field).toHaveValue(title, shown)
  await page.getByRole('button', { name: 'Save draft' }).click()
  await expect(page.getByText('Kept in this browser')).toBeVisible(shown)

  await context.setOffline(false)
  await expect(page.getByText('All changes synced')).toBeVisible(shown)
  const colleague = await member('maya')
  const { data } = await colleague.from('invoices').select('status, company:hub_companies(name)').eq('title', title)
  expect(data).toEqual([{ status: 'draft', company: { name: 'Nordhem Living' } }])
})
