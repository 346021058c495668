/*
 * Tests of huddles between two people, each in a browser context of their own. A new team for each
 * test keeps other conversations and calls out of the way. The owner on page starts the huddle,
 * the member on other joins or declines, and the owner's page must show what the member did
 * without a reload.
 */
import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'
import { withFakeMedia } from './withFakeMedia'

// Launch options belong to the browser, which Playwright shares between tests, so this has to
// stand at the top level and not in a describe group.
test.use({
  permissions: ['microphone'],
  launchOptions: withFakeMedia,
})

test('a colleague joins a huddle by one press, and the conversation says how long it took', async ({
  page,
  browser,
  request,
}) => {
  // Triples the time limit, as two people sign in and then wait for each other.
  test.slow()
  const { owner, member } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/chat')
  await page.getByRole('button', { name: 'Start a huddle' }).click()
  const huddle = page.getByRole('region', { name: 'Huddle' })
  await expect(huddle.getByText('You', { exact: true })).toBeVisible()

  const other = await (await browser.newContext({ permissions: ['microphone'] })).newPage()
  await signIn(other, member.email, '/chat')
  await other.getByRole('button', { name: /join them$/ }).click()
  await expect(huddle.getByRole('listitem')).toHaveCount(2)
  await other.getByRole('button', { name: 'Leave', exact: true }).click()
  // The member has to be gone from the list before the owner leaves too, since the duration is
  // looked for once both have left.
  await expect(huddle.getByRole('listitem')).toHaveCount(1)
  await page.getByRole('button', { name: 'Leave', exact: true }).click()
  await expect(page.getByText(/^The huddle lasted/)).toBeVisible()
  await page.goto('/chat?view=huddles')
  await expect(page.getByRole('link', { name: /general.*Åse, Bo/ })).toBeVisible()
})

test('a link calls nobody by itself, and whoever calls a colleague hears that they decline', async ({
  page,
  browser,
  request,
}) => {
  test.slow()
  const { owner, member, workspace_id } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  const colleague = (await member.client.auth.getUser()).data.user?.id ?? ''
  const { data: channel } = await owner.client
    .rpc('create_or_get_dm_channel', { p_workspace_id: workspace_id, p_user_ids: [colleague] })
    .throwOnError()
  const other = await (await browser.newContext({ permissions: ['microphone'] })).newPage()
  // The member waits on /home and not in the chat, so the call has to reach them on another page.
  await Promise.all([signIn(page, owner.email, `/chat/${channel}`), signIn(other, member.email, '/home')])
  await expect(page.getByRole('textbox', { name: 'Message Bo Vik' })).toBeVisible()
  await page.goto('/chat?action=start-huddle')
  await expect(page.getByText('Talk with Bo Vik?')).toBeVisible()
  // The question is already on the owner's page here, and still nothing rings for the colleague.
  // Only the press below begins the call.
  await expect(other.getByRole('alert').getByText('Wants to talk with you')).toBeHidden()
  // The chat has a button of this name too, as the first test shows. last() takes the one that
  // comes later in the page.
  await page.getByRole('button', { name: 'Start a huddle' }).last().click()
  await expect(page.getByText('Calling Bo…')).toBeVisible()
  await other.getByRole('button', { name: 'Decline' }).click()
  await expect(page.getByText('Bo can’t talk now')).toBeVisible()
})
