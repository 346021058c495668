import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('a customer’s text is answered by the AI, then by a colleague, and by the AI again', async ({ page, browser }) => {
  test.slow()
  const customer = await (await browser.newContext()).newPage()
  await customer.goto('/phones?number=%2B46701740612')
  const write = async (text: string) => {
    await customer.getByRole('textbox', { name: 'Text', exact: true }).fill(text)
    await customer.getByRole('button', { name: 'Send text' }).click()
  }
  await customer.getByRole('combobox', { name: 'To' }).selectOption('+442079460112')
  await write('Are the bowls oven-safe?')
  await expect(customer.getByText('220 degrees')).toBeVisible()

  await signIn(page, 'maya', '/intelligence/text')
  await page.getByRole('link', { name: 'Elsa Lindqvist' }).first().click()
  const talk = page.getByRole('dialog', { name: 'Elsa Lindqvist' })
  await talk.getByRole('button', { name: 'Take over' }).click()
  await talk.getByLabel('Reply').fill('Maya here. Anything else?')
  await talk.getByLabel('Reply').press('Enter')
  await expect(customer.getByText('Maya here')).toBeVisible()
  await expect(talk.getByLabel('Reply')).toHaveValue('')
  await page.reload()
  await expect(talk.getByText('Maya here. Anything else?')).toBeVisible()
  await talk.getByRole('button', { name: 'Hand back to the AI' }).click()
  await expect(talk.getByRole('button', { name: 'Take over' })).toBeVisible()

  // What was put away is found by its customer.
  await page.getByRole('searchbox', { name: 'Search SMS' }).fill('Paolo')
  await page.getByRole('link', { name: 'Paolo Marés' }).click()
  await expect(page.getByRole('dialog', { name: 'Paolo Marés' })).toContainText('delivery to Valencia')
})
