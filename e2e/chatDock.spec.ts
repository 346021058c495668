import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

test('somebody writes beside their work, goes through what they missed by key, and finds it done after a reload', async ({
  page,
  browser,
  request,
}) => {
  const { owner, member } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  const other = await (await browser.newContext()).newPage()
  await Promise.all([signIn(page, owner.email, '/customers/deals'), signIn(other, member.email, '/chat')])
  await expect(page.getByRole('button', { name: 'Chat dock' })).toBeVisible()
  await page.keyboard.press('Control+Shift+C')
  const dock = page.getByRole('complementary', { name: 'Chat dock' })
  await dock.getByRole('textbox', { name: 'Message general' }).click()
  await page.keyboard.type('Who fires on Sunday?')
  await page.keyboard.press('Enter')

  const message = other.getByRole('log').locator('[data-message-id]').filter({ hasText: 'Who fires on Sunday?' })
  await message.hover()
  await message.getByRole('button', { name: 'Reply in thread' }).click()
  await other.getByRole('textbox', { name: 'Reply' }).click()
  await other.keyboard.type('I do')
  await other.keyboard.press('Enter')

  await dock.getByRole('tab', { name: 'Catch up' }).click()
  const card = dock.getByRole('link', { name: 'Thread in #general' })
  await card.focus()
  await page.keyboard.press('e')
  await expect(dock.getByText('You have seen everything')).toBeVisible()
  await page.reload()
  await expect(dock.getByText('You have seen everything')).toBeVisible()
  await dock.getByRole('tab', { name: 'Chat' }).click()
  await expect(dock.getByText('Who fires on Sunday?')).toBeVisible()
})
