import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('a question about invitations leads to an invitation that arrives', async ({ page }) => {
  await signIn(page)
  await page.getByRole('button', { name: 'Help', exact: true }).click()
  await page.getByLabel('Your question').fill('how do I invite a member')
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Open invitations' }).click()
  const email = `${crypto.randomUUID()}@people.example`
  await page.getByLabel('Email addresses').fill(email)
  await page.getByRole('button', { name: 'Send invitation' }).click()
  await expect(page.getByRole('main').getByRole('listitem').filter({ hasText: email })).toBeVisible()
  const mails = await page.request.get(`/outbox?to=${email}`, { headers: { accept: 'application/json' } })
  expect(await mails.json()).toMatchObject([{ link: { href: expect.stringContaining('/auth/accept-invite?token=') } }])
})
