import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

test('a shop orders mugs, takes them into stock, and hires out its only pottery wheel until it is back', async ({
  page,
  request,
}) => {
  const { email, client, workspace_id } = await newOwner(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  const venue = { p_id: crypto.randomUUID(), p_workspace_id: workspace_id, p_name: 'Kiln café', p_currency: 'EUR' }
  await client.rpc('begin_venue', { ...venue, p_pin: '4711', p_has_example: true }).throwOnError()
  const form = page.getByRole('dialog')
  /** The page's button goes where an empty list has one. */
  const begin = async (empty: string, name: string) => {
    await expect(page.getByText(empty)).toBeVisible()
    await page.getByRole('button', { name }).filter({ visible: true }).click()
  }

  await signIn(page, email, '/retail/stock/orders')
  await begin('No orders yet', 'New order')
  await form.getByRole('combobox', { name: 'Add an item' }).click()
  await page.getByRole('option', { name: /^Mug/ }).click()
  await form.getByLabel('How many: Mug').fill('24')
  await form.getByRole('button', { name: 'Create order' }).click()
  await page.getByRole('link', { name: 'PO-000001' }).click()
  await form.getByRole('button', { name: 'Receive into stock' }).click()
  await expect(form.getByText('Received').first()).toBeVisible()
  await page.goto('/retail/stock')
  await expect(page.getByRole('row', { name: /Mug/ })).toContainText('36')

  await page.goto('/retail/rentals?tab=items')
  await begin('Nothing to rent out yet', 'New item')
  await form.getByLabel('Name').fill('Pottery wheel')
  await form.getByLabel('Price per day').fill('40')
  await form.getByLabel('Deposit').fill('90')
  await form.getByRole('button', { name: 'Create item' }).click()
  await expect(page.getByRole('link', { name: 'Pottery wheel' })).toBeVisible()
  await page.getByRole('tab', { name: 'Bookings' }).click()
  const book = async (from: string, to: string) => {
    await form.getByRole('combobox', { name: 'What is rented' }).click()
    await page.getByRole('option', { name: /Pottery wheel/ }).click()
    await form.getByLabel('From', { exact: true }).fill(from)
    await form.getByLabel('To', { exact: true }).fill(to)
    await form.getByRole('button', { name: 'Create booking' }).click()
  }
  await begin('Nothing is rented out', 'New booking')
  await book('2031-05-12', '2031-05-14')
  await expect(page.getByRole('row', { name: /Pottery wheel/ })).toContainText('120.00')
  await page.getByRole('button', { name: 'New booking' }).click()
  await book('2031-05-14', '2031-05-15')
  await expect(form.getByText('None of these is free for the whole time')).toBeVisible()

  await page.goto('/retail/rentals')
  await page.getByRole('link', { name: 'Pottery wheel' }).click()
  await form.getByRole('switch', { name: 'Deposit paid' }).click()
  await form.getByRole('button', { name: 'Hand out' }).click()
  await form.getByRole('button', { name: 'Take back' }).click()
  await expect(page.getByText('Give back the deposit of €90.00')).toBeVisible()
  await expect(page.getByText('Nothing is rented out')).toBeVisible()
})
