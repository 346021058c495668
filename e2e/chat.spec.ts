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

test('somebody finds what was said, calls a colleague by a part of the name, and hears that one is away', async ({
  page,
  browser,
  request,
}) => {
  test.slow()
  const { owner, member } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  const other = await (await browser.newContext()).newPage()
  await Promise.all([signIn(page, owner.email, '/chat'), signIn(other, member.email, '/chat')])
  await page.getByRole('textbox', { name: 'Message general' }).click()
  await page.keyboard.type('The celadon for @Vik')
  await page.getByRole('option', { name: 'Bo Vik' }).click()
  await page.keyboard.press('Enter')
  await expect(other.getByRole('log').getByText('The celadon for @Bo')).toBeVisible()

  await other.getByRole('searchbox', { name: 'Search' }).fill('celadon from:Åse')
  await expect(other.getByRole('link', { name: /celadon/ }).locator('mark')).toHaveText('celadon')
  await other.getByRole('button', { name: 'Close search' }).click()
  await other.getByRole('button', { name: 'Chat preferences' }).click()
  await other.getByRole('tab', { name: 'Away' }).click()
  await other.getByRole('switch', { name: 'Answer while I am away' }).click()
  await other.getByRole('textbox', { name: 'Answer', exact: true }).fill('Back on Monday')
  await other.getByRole('textbox', { name: 'Answer', exact: true }).blur()
  await expect(other.getByRole('dialog').getByText('Saved', { exact: true })).toBeVisible()

  await page.getByRole('button', { name: 'New', exact: true }).click()
  await page.getByRole('menuitem', { name: 'New Message' }).click()
  await page.getByRole('dialog').getByLabel('To').click()
  await page.getByRole('option', { name: 'Bo Vik' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Write' }).click()
  await page.getByRole('textbox', { name: 'Message Bo Vik' }).click()
  await page.keyboard.type('Are you in?')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('log').getByText('Back on Monday')).toBeVisible()
})

test('a meeting is planned out of a conversation with its people, and never for a time that is over', async ({
  page,
  browser,
  request,
}) => {
  const { owner, member } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/chat')
  await page.getByRole('textbox', { name: 'Message general' }).click()
  await page.keyboard.type('/meet')
  await page.getByRole('option', { name: '/meet' }).waitFor()
  // The first one chooses the command.
  await page.keyboard.press('Enter')
  await page.keyboard.press('Enter')
  const dialog = page.getByRole('dialog', { name: 'Schedule Meeting' })
  await expect(dialog.getByRole('list', { name: 'Guests' }).getByText('Bo Vik')).toBeVisible()
  await dialog.getByLabel('Title').fill('Glaze talk')
  const day = dialog.getByRole('textbox', { name: 'Day', exact: true })
  await day.fill('yesterday')
  await dialog.getByRole('button', { name: 'Schedule Meeting' }).click()
  await expect(page.getByText('Please select a future date and time')).toBeVisible()
  await day.fill('tomorrow')
  await dialog.getByRole('button', { name: 'Schedule Meeting' }).click()
  await expect(dialog).toBeHidden()
  const other = await (await browser.newContext()).newPage()
  await signIn(other, member.email, '/chat?view=meetings')
  await expect(other.getByText('Glaze talk')).toBeVisible()
})
