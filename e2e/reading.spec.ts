/*
 * Fills the contact form from a business card without calling a real AI provider. The proxy is
 * answered in the browser with two fixed people, so the result does not depend on the uploaded
 * text. What was typed before the import has to win over what was read.
 */
import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

const said = (value: string) => ({ value, source: value })
const own = crypto.randomUUID().slice(0, 8)
/** What a provider reads from the photo of a business card. */
const items = [
  {
    first_name: said('Ingrid'),
    last_name: said(`Nes ${own}`),
    company: said('Fjord Interiors'),
    password: said('kiln'),
  },
  { first_name: said('Per'), last_name: said(`Dahl ${own}`) },
]

test('a business card fills the form of a contact, keeps what was typed, and brings a second person', async ({
  page,
}) => {
  // The route is set before signing in so that the first question about the connection is caught
  // as well. Other calls get a chat reply whose content is JSON in a string.
  await page.route('**/functions/v1/ai-proxy', (route) => {
    const { _action } = route.request().postDataJSON()
    const message = { content: JSON.stringify({ items }) }
    return route.fulfill({ json: _action === 'status' ? { is_connected: true } : { id: '1', choices: [{ message }] } })
  })
  await signIn(page, 'jonas', '/customers/contacts')
  await page.getByRole('button', { name: 'New Contact' }).click()
  await page.getByLabel('First name').fill('Inga')
  await page.getByRole('button', { name: 'Import from document' }).click()
  await page
    .getByLabel('Document', { exact: true })
    .setInputFiles({ name: 'card.txt', mimeType: 'text/plain', buffer: Buffer.from('Ingrid Nes, Fjord Interiors') })
  // The card says "Ingrid", but the typed "Inga" stays; the empty last name is filled.
  await expect(page.getByText('In the form: Inga')).toBeVisible()
  await page.getByRole('checkbox', { name: `Per Dahl ${own}` }).check()
  await page.getByRole('button', { name: 'Use these' }).click()
  await expect(page.getByLabel('Last name')).toHaveValue(`Nes ${own}`)
  await page.getByRole('button', { name: 'Create contact' }).click()
  await expect(page.getByRole('row').filter({ hasText: `Inga Nes ${own}` })).toContainText('Fjord Interiors')
  // One press on "Create contact" stored the second person too.
  await expect(page.getByRole('row').filter({ hasText: `Per Dahl ${own}` })).toBeVisible()
})
