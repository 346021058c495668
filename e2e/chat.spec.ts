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

test('whoever was called somewhere below is led there from the first message that is new', async ({
  page,
  request,
}) => {
  const { owner, member, workspace_id } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  const { data: channel } = await member.client.from('chat_channels').select('id').eq('is_default', true).single()
  const [called, user_id] = (await Promise.all([owner, member].map(({ client }) => client.auth.getUser()))).map(
    ({ data }) => data.user!.id,
  )
  const say = (content: string, mentions: string[] = []) =>
    member.client
      .from('chat_messages')
      .insert({ workspace_id, channel_id: channel!.id, user_id: user_id!, content, mentions })
      .throwOnError()
  const shelves = Array.from({ length: 12 }, (_, index) => `Shelf ${index} is full`).join('\n')
  for (const kiln of ['First', 'Second', 'Third']) await say(`${kiln} kiln\n${shelves}`)
  await say('Is cone 6 yours?', [called!])
  for (const kiln of ['Fourth', 'Fifth']) await say(`${kiln} kiln\n${shelves}`)
  await signIn(page, owner.email, `/chat/${channel!.id}`)
  await expect(page.getByText('First kiln')).toBeInViewport()
  const way = page.getByRole('button', { name: 'Go to your mention' })
  await way.click()
  await expect(page.getByText('Is cone 6 yours?')).toBeInViewport()
  await expect(way).toBeHidden()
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
  await other.getByRole('switch', { name: 'Reply while I am away' }).click()
  await other.getByRole('textbox', { name: 'Reply', exact: true }).fill('Back on Monday')
  await other.getByRole('textbox', { name: 'Reply', exact: true }).blur()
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
  test.slow()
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

test('somebody answers out of the list of threads, opens a picture large, and names a colleague who hears of it', async ({
  page,
  browser,
  request,
}) => {
  test.slow()
  const { owner, member, workspace_id } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  const { client } = member
  const user_id = (await client.auth.getUser()).data.user?.id ?? ''
  const { data: channel } = await client
    .from('chat_channels')
    .select('id')
    .eq('is_default', true)
    .single()
    .throwOnError()
  const storage_key = `${user_id}/chat/${crypto.randomUUID()}.svg`
  const picture =
    '<svg xmlns="http://www.w3.org/2000/svg" width="90" height="60"><path fill="#2d55a5" d="M0 0h90v60H0z"/></svg>'
  await client.storage.from('assets').upload(storage_key, picture, { contentType: 'image/svg+xml' })
  const attachments = [{ id: crypto.randomUUID(), name: 'Celadon.svg', type: 'image/svg+xml', size: 100, storage_key }]
  const place = { workspace_id, channel_id: channel.id, user_id }
  const say = async (content: string, more: object = {}) => {
    const row = client.from('chat_messages').insert({ ...place, content, ...more })
    return (await row.select('id').single().throwOnError()).data.id
  }
  const question = await say('Which blue?', { attachments })
  const older = await say('Which cone?')
  for (const parent_id of [question, older]) await say('Nobody?', { parent_id })

  const other = await (await browser.newContext()).newPage()
  await Promise.all([signIn(page, owner.email, '/chat'), signIn(other, member.email, '/chat?view=threads')])
  const threads = other.getByRole('region', { name: 'Threads' }).getByRole('listitem')
  const blue = threads.filter({ hasText: 'Which blue?' })
  await blue.getByRole('button', { name: 'Reply' }).click()
  await other.keyboard.type('The dark one')
  await other.keyboard.press('Enter')
  await expect(blue).toContainText('The dark one')
  await expect(page.getByRole('log').getByRole('button', { name: '2 replies' })).toBeVisible()

  // Whoever comes back finds new answers first.
  await other.getByRole('link', { name: 'Saved' }).click()
  const { data: self } = await owner.client.auth.getUser()
  const answer = { ...place, user_id: self.user?.id, content: 'Six', parent_id: older }
  await owner.client.from('chat_messages').insert(answer).throwOnError()
  await other.getByRole('link', { name: 'Threads' }).click()
  await expect(threads.first()).toContainText('Six')

  await page.getByRole('button', { name: 'Open Celadon.svg' }).click()
  await page.getByRole('dialog', { name: 'Celadon.svg' }).getByRole('button', { name: 'Comment' }).click()
  await page.getByRole('textbox', { name: 'Write a comment' }).click()
  await page.keyboard.type('Darker, @Vik')
  await page.getByRole('option', { name: 'Bo Vik' }).click()
  await page.keyboard.press('Enter')
  await expect(page.getByRole('listitem').filter({ hasText: 'Darker, @Bo Vik' })).toBeVisible()
  const readNews = async () =>
    (await client.from('notifications').select('link').eq('type', 'mention').throwOnError()).data[0]?.link ?? ''
  await expect.poll(readNews).not.toBe('')
  await other.goto(await readNews())
  await expect(other.getByRole('dialog', { name: 'Comments' }).getByText('Darker, @Bo Vik')).toBeVisible()
})

test('whoever has only Home open hears of a message in their language, and sees the number beside the chat', async ({
  page,
  request,
}) => {
  test.slow()
  const { owner, member, workspace_id } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  const idOf = async ({ client }: typeof member) => (await client.auth.getUser()).data.user?.id ?? ''
  const [user_id, other] = [await idOf(owner), await idOf(member)]
  const { data: channel_id } = await owner.client
    .rpc('create_or_get_dm_channel', { p_workspace_id: workspace_id, p_user_ids: [other] })
    .throwOnError()
  await page.addInitScript(() => localStorage.setItem('hub-language', 'de'))
  await signIn(page, member.email, '/home')
  await expect(page.getByRole('link', { name: 'Chat', exact: true })).toBeVisible()
  const notice = page.getByText('The kiln is free')
  // The page hears of messages once its line stands.
  await expect(async () => {
    await owner.client
      .from('chat_messages')
      .insert({ workspace_id, channel_id, user_id, content: 'The kiln is free' })
      .throwOnError()
    await expect(notice.first()).toBeVisible({ timeout: 3000 })
  }).toPass({ timeout: 30_000 })
  await expect(page.getByRole('button', { name: 'Öffnen', exact: true })).toBeVisible()
  await expect(page.getByRole('link', { name: 'Chat', exact: true }).getByText(/^\d neu$/)).toBeAttached()
})
