import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

test('a colleague reads what one writes, answers in a thread, and a message written without a connection arrives once', async ({
  page,
  browser,
  request,
}) => {
  test.slow()
  const { owner, member } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  const other = await (await browser.newContext()).newPage()
  await Promise.all([signIn(page, owner.email, '/chat'), signIn(other, member.email, '/chat')])
  const field = page.getByRole('textbox', { name: 'Message general' })
  const messages = page.getByRole('log', { name: 'Messages' }).first()
  const received = other.getByRole('log', { name: 'Messages' }).first()
  await expect(other.getByRole('textbox', { name: 'Message general' })).toBeVisible()
  await field.click()
  await page.keyboard.type('The kiln is **free**')
  await page.keyboard.press('Enter')
  const message = received.locator('[data-message-id]').filter({ hasText: 'The kiln is free' })
  await expect(message.locator('strong')).toHaveText('free')

  await message.hover()
  await message.getByRole('button', { name: 'Reply in thread' }).click()
  await other.getByRole('textbox', { name: 'Reply' }).click()
  await other.keyboard.type('Mine at noon')
  await other.keyboard.press('Enter')
  await messages.getByRole('button', { name: '1 reply' }).click()
  await expect(page.getByRole('complementary', { name: 'Thread' }).getByText('Mine at noon')).toBeVisible()

  await page.context().setOffline(true)
  await field.click()
  await page.keyboard.type('Sent later')
  await page.keyboard.press('Enter')
  await expect(messages.getByText('Will be sent when you are back online')).toBeVisible()
  await page.context().setOffline(false)
  await expect(received.getByText('Sent later')).toHaveCount(1)
  await expect(messages.getByText('Will be sent when you are back online')).toBeHidden()
  await expect(messages.getByText('Sent later')).toHaveCount(1)
})
