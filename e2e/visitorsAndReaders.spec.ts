import { expect, test } from '@playwright/test'
import { buildWidgetSnippet } from '~/modules/support/bots/widgetSnippet'
import { member } from '~/tools/testPeople'
import { sentTo } from './outbox'
import { newOwner } from './people'
import { signIn } from './signIn'

const phone = { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true }

test('a visitor writes in the form of a new website, and the company hears of it once', async ({
  page,
  request,
  browser,
}) => {
  const { email } = await newOwner(request, 'Kiln with a website')
  await signIn(page, email)
  await page.goto('/create/website-editor?mode=blank')
  await page.getByRole('button', { name: 'Forms', exact: true }).click()
  await page.getByRole('button', { name: 'Contact form' }).click()
  await expect(page.frameLocator('.gjs-frame').getByText('How can we help?')).toBeVisible()
  await page.getByRole('button', { name: 'Publish', exact: true }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Address').fill(`kiln-${crypto.randomUUID().slice(0, 8)}`)
  await dialog.getByRole('button', { name: 'Publish', exact: true }).click()

  const visitor = await (await browser.newContext(phone)).newPage()
  await visitor.goto(await page.getByLabel('Link to the website').inputValue())
  await visitor.getByLabel('Your name').fill('Ingrid Solberg')
  await visitor.getByLabel('Email').fill('ingrid@nordhem')
  await visitor.getByLabel('How can we help?').fill('May we come on Friday?')
  await visitor.getByRole('button', { name: 'Send' }).click()
  await expect(visitor.getByRole('alert')).toHaveText('Enter a valid email address')
  await expect(visitor.getByLabel('How can we help?')).toHaveValue('May we come on Friday?')
  await visitor.getByLabel('Email').fill('ingrid@nordhem.example')
  await visitor.getByRole('button', { name: 'Send' }).dblclick()
  await expect(visitor.getByText('Thank you.')).toBeVisible()
  await visitor.context().close()

  const news = async () => (await sentTo(request, email)).filter(({ text }) => text.includes('May we come on Friday?'))
  await expect.poll(news).toHaveLength(1)
  await page.goto('/customers/forms')
  await page.getByRole('link', { name: /Contact us/ }).click()
  await expect(page.getByRole('article').getByText('May we come on Friday?')).toBeVisible()
  await expect(page.getByRole('list', { name: 'Answers' }).getByRole('listitem')).toHaveCount(1)
  await expect(page.getByRole('button', { name: 'Convert to Support Ticket' })).toBeVisible()

  await page.goto('/customers/contacts')
  await page.getByRole('link', { name: 'Ingrid Solberg' }).click()
  await expect(page.getByText(/^Ingrid Solberg is new here\. Source: /)).toBeVisible()
  await expect(page.getByText('May we come on Friday?')).toBeVisible()
  await page.getByRole('button', { name: 'Reply' }).click()
  await expect(page.getByText('ingrid@nordhem.example').last()).toBeVisible()
})

test('a newsletter names the link that somebody forgot, and reaches its readers as it was designed', async ({
  page,
  request,
}) => {
  test.slow()
  const { email, client, workspace_id } = await newOwner(request, 'Kiln with readers')
  const readers = ['Kari', 'Per'].map((first_name) => ({
    workspace_id,
    first_name,
    email: `${crypto.randomUUID()}@people.example`,
  }))
  await client.from('hub_contacts').insert(readers).throwOnError()
  await signIn(page, email)
  await page.goto('/create/email-editor?mode=blank')
  await page.getByRole('button', { name: 'Two things' }).last().click()
  await page.getByRole('button', { name: 'Text and button' }).first().click()
  await page.getByLabel('Subject').fill('Spring for {first_name}')
  await page.getByRole('button', { name: 'Use in a campaign' }).click()
  const dialog = page.getByRole('dialog')
  await page.getByRole('button', { name: 'Choose people' }).click()
  for (const { first_name } of readers) await dialog.getByRole('checkbox', { name: first_name }).check()
  await dialog.getByRole('button', { name: 'Choose 2 people' }).click()
  await page.getByRole('button', { name: 'Send…' }).click()

  await dialog.getByRole('link', { name: /This link leads nowhere/ }).click()
  await page.getByRole('textbox', { name: 'Link' }).fill('kiln.example/spring')
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Back to the campaign' }).click()
  await page.getByRole('button', { name: 'Send…' }).click()
  await dialog.getByRole('button', { name: 'Send to 2 people' }).dblclick()
  await expect(page.getByRole('main').getByText('Sent', { exact: true })).toBeVisible()

  const received = async () => Object(await sentTo(request, readers[0]!.email))
  await expect.poll(received).toHaveLength(1)
  const [mail] = await received()
  expect(mail.subject).toBe('Spring for Kari')
  await page.setViewportSize(phone.viewport)
  await page.setContent(mail.html)
  const [one, other] = await Promise.all([0, 1].map((at) => page.locator('.mail-column').nth(at).boundingBox()))
  expect(other!.y).toBeGreaterThan(one!.y + 100)
  await expect(page.getByRole('link', { name: /Unsubscribe/ })).toHaveCount(1)
})

test('a visitor who asked at night reads the answer on the same phone the next day', async ({ browser, baseURL }) => {
  const question = `May we come at ${crypto.randomUUID().slice(0, 8)}?`
  const maya = await member('maya')
  const places = maya.from('workspaces').select('id, webchat_site_token').eq('name', 'Halden Ceramics')
  const { data: place } = await places.single().throwOnError()
  const look = { welcomeMessage: '', primaryColor: '#31558c', name: 'Halden' }
  const body = buildWidgetSnippet(baseURL!, { ...look, workspaceId: place.id, siteToken: place.webchat_site_token })
  const context = await browser.newContext(phone)
  await context.route('**/our-website', (route) => route.fulfill({ contentType: 'text/html', body }))
  const night = await context.newPage()
  await night.goto('/our-website')
  await night.getByRole('button', { name: 'Open chat' }).tap()
  await night.getByRole('textbox', { name: 'Message' }).fill(question)
  await night.getByRole('button', { name: 'Send' }).tap()
  await expect(night.locator('#ai-chat-widget .assistant:not(.wait)')).toHaveCount(2)
  await night.close()

  const chats = maya.from('hub_communication_logs').select('id').like('transcript', `%${question}%`)
  const { data: chat } = await chats.single().throwOnError()
  await maya.rpc('take_over_conversation', { p_id: chat.id }).throwOnError()
  await maya.rpc('append_agent_reply', { p_id: chat.id, p_text: 'Yes, at ten' }).throwOnError()
  const day = await context.newPage()
  await day.goto('/our-website')
  await expect(day.locator('#ai-chat-widget .news')).toBeVisible()
  await day.getByRole('button', { name: 'Open chat' }).tap()
  await expect(day.getByRole('log')).toContainText(question)
  await expect(day.getByRole('log')).toContainText('Yes, at ten')
  await context.close()
})
