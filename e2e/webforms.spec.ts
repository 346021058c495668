import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('a form is built and published, a visitor fills it in, and the answer becomes a ticket', async ({
  page,
  browser,
  baseURL,
}) => {
  await signIn(page, 'nadia', '/customers/forms')
  await page.getByRole('button', { name: 'New Form' }).first().click()
  await page.getByLabel('Title').fill('Studio visit')
  await page.getByRole('button', { name: 'Number', exact: true }).click()
  await page.getByLabel('Label').fill('How many are you?')
  // Whoever goes and comes back at once finds what they wrote last, also before it is stored.
  const field = page.getByRole('button', { name: 'How many are you?', exact: true })
  await page.goBack()
  await expect(page.getByRole('button', { name: 'New Form' }).first()).toBeVisible()
  await page.goForward()
  await expect(field).toBeVisible()
  await page.getByRole('link', { name: 'Back to the forms' }).click()
  await page.getByRole('link', { name: 'Studio visit' }).first().click()
  await expect(field).toBeVisible()
  await page.getByRole('button', { name: 'Publish' }).click()
  await expect(page.getByRole('button', { name: 'Published' })).toBeVisible()
  await page.getByRole('button', { name: 'Share', exact: true }).click()
  const address = await page.getByRole('textbox', { name: 'Address', exact: true }).inputValue()

  const visitor = await (await browser.newContext({ baseURL, viewport: { width: 390, height: 844 } })).newPage()
  // Within other websites it stands by another address.
  const framed = await visitor.request.get(`${new URL(address).pathname}?embed=1`)
  expect(framed.headers()['content-security-policy']).toMatch(/frame-ancestors 'self' https:/)
  await visitor.goto(new URL(address).pathname)
  await visitor.getByLabel('Your name').fill('Ingrid Solberg')
  await visitor.getByLabel('How can we help?').fill('May we come on Friday?')
  await visitor.getByRole('button', { name: 'Send' }).click()
  await expect(visitor.getByLabel('Email')).toBeFocused()
  await visitor.getByLabel('Email').fill('ingrid@nordhem.example')
  await visitor.getByLabel('How many are you?').fill('6')
  await visitor.getByRole('button', { name: 'Send' }).click()
  await expect(visitor.getByText('Thank you.')).toBeVisible()

  await page.getByRole('button', { name: 'Answers', exact: true }).click()
  await expect(page.getByRole('article').getByText('May we come on Friday?')).toBeVisible()
  await page.getByRole('button', { name: 'Convert to Support Ticket' }).click()
  await page.getByRole('link', { name: 'Open ticket' }).click()
  await expect(page.getByRole('heading', { name: 'Studio visit: Ingrid Solberg' })).toBeVisible()
})
