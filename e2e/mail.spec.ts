/*
 * Takes mail through its whole life: written beside a contact, read by keys, answered from two
 * browsers, kept while the connection is gone, and shown without telling the sender. Most
 * mailboxes come from newTeam, which gives each test an owner and a member who can write to each
 * other. Results are read where the other side would see them, in the page or through the member's
 * client.
 */
import { expect, test } from '@playwright/test'
import { createTransport } from 'nodemailer'
import { newTeam } from './people'
import { signIn } from './signIn'

test('a mail is written beside a contact, goes along to other pages, and stands in the history', async ({ page }) => {
  // A random part in the subject lets the last check find this mail and not one from an earlier
  // run.
  const subject = `Cobalt ${crypto.randomUUID().slice(0, 8)}`
  await signIn(page, 'maya', '/customers/contacts?q=henrik')
  await page.getByRole('link', { name: 'Henrik Dahl' }).first().click()
  await page.getByRole('button', { name: 'Write email' }).click()
  const mail = page.getByRole('dialog')
  await mail.getByLabel('Subject').fill(subject)
  await mail.getByRole('textbox', { name: 'Text' }).click()
  await page.keyboard.type('See our shop')
  // Selects the last word, shop, which then becomes the text of the link.
  await page.keyboard.press('Control+Shift+ArrowLeft')
  await mail.getByRole('button', { name: 'Link' }).click()
  const address = page.getByRole('textbox', { name: 'Address' })
  await address.fill('no address')
  await address.press('Enter')
  await expect(mail.getByRole('alert')).toHaveText('Please enter a valid URL')
  await address.fill('halden.example')
  await address.press('Enter')
  // The address was typed without a scheme, and https is put before it.
  await expect(mail.getByRole('link', { name: 'shop' })).toHaveAttribute('href', 'https://halden.example')
  await expect(mail.getByRole('region', { name: 'Signature' })).toContainText('Maya Okafor')

  await mail.getByRole('button', { name: 'Close' }).click()
  // The closed mail is not lost: it can be opened again, and what was written must last until it
  // is sent.
  await page.getByRole('button', { name: 'Open', exact: true }).click()
  await mail.getByRole('button', { name: 'Minimize' }).click()
  // A click on a link changes the page without loading it anew, which is what the minimized mail
  // has to outlive.
  await page.getByRole('link', { name: 'Companies' }).click()
  await page.getByRole('heading', { name: 'Companies' }).waitFor()
  await mail.getByRole('button', { name: 'Open email' }).click()
  await mail.getByRole('textbox', { name: 'Text' }).press('Control+Enter')
  await expect(mail).toBeHidden()
  await page.goBack()
  await expect(page.getByText(`wrote to Henrik Dahl: ${subject}`)).toBeVisible()
})

test('mail is read and sorted by keys, and answered by a draft that goes on in another browser', async ({
  page,
  request,
  browser,
}) => {
  const { owner, member, workspace_id: workspaceId } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  // Sends from the member to the owner by the function itself, as only the reading is tested here.
  // Each call has its own requestId, so the two mails count as two requests.
  const write = (subject: string) => {
    const mail = {
      to: [owner.mailbox.emailAddress],
      subject,
      bodyHtml: '<p>Six came out</p>',
      bodyText: 'Six came out',
    }
    const body = { ...mail, workspaceId, mailboxId: member.mailbox.id, requestId: crypto.randomUUID() }
    return member.client.functions.invoke('mail-send', { body })
  }
  await write('Bowls')
  await write('Cobalt')
  await signIn(page, owner.email, '/intelligence/mail')
  const list = page.getByRole('list', { name: 'Messages' })
  const inbox = page.getByRole('navigation', { name: 'Mail folders' }).getByRole('link', { name: 'Inbox' })
  await expect(list.getByRole('link')).toHaveCount(2)
  // The newest mail stands first: the first j takes Cobalt, the second Bowls, and k goes back to
  // Cobalt.
  await page.keyboard.press('j')
  await page.keyboard.press('j')
  await expect(page.getByRole('heading', { name: 'Bowls' })).toBeVisible()
  await page.keyboard.press('k')
  await expect(page.getByRole('heading', { name: 'Cobalt' })).toBeVisible()
  // The number beside the name has no space before it in the text.
  await expect(inbox).toHaveText('Inbox1')
  // Archives the open mail and moves on to the next one, so Bowls is shown and the list falls from
  // two to one until it is undone.
  await page.keyboard.press('e')
  await expect(page.getByRole('heading', { name: 'Bowls' })).toBeVisible()
  await expect(list.getByRole('link')).toHaveCount(1)
  await page.getByRole('button', { name: 'Undo' }).click()
  await expect(list.getByRole('link')).toHaveCount(2)

  await list.getByRole('link', { name: /Cobalt/ }).click()
  await expect(page.getByRole('heading', { name: 'Cobalt' })).toBeVisible()
  // What is typed at once belongs to the answer, and E archives nothing.
  await page.keyboard.type('rFour are enough')
  const answer = page.getByRole('dialog')
  // The r opened the answer and is not part of its text, and no letter after it was lost while the
  // dialog appeared.
  await expect(answer.getByRole('textbox', { name: 'Text' })).toHaveText('Four are enough')
  // The bytes are just the name and no real picture: the files are only listed and offered for
  // download.
  const photo = (name: string) => ({ name, mimeType: 'image/png', buffer: Buffer.from(name) })
  await answer
    .locator('input[type="file"]')
    .first()
    .setInputFiles([photo('kiln.png'), photo('bowl.png')])
  // The page may be closed only after this, as the other browser can go on with nothing but what
  // was saved.
  await expect(answer.getByText(/Draft saved/)).toBeVisible()
  await page.close()

  // A new context shares no cookies or storage with the first, so the draft and its two files must
  // come from the server.
  const elsewhere = await (await browser.newContext()).newPage()
  await signIn(elsewhere, owner.email, '/intelligence/mail?view=drafts')
  await elsewhere.getByRole('link', { name: /Re: Cobalt/ }).click()
  const draft = elsewhere.getByRole('dialog')
  await expect(draft.getByRole('list', { name: 'Attachments' }).getByRole('listitem')).toHaveCount(2)
  await draft.getByRole('textbox', { name: 'Text' }).press('Control+Enter')
  await expect(elsewhere.getByText('Email sent')).toBeVisible()
  await expect(elsewhere.getByText('No drafts')).toBeVisible()

  const colleague = await (await browser.newContext()).newPage()
  await signIn(colleague, member.email, '/intelligence/mail')
  await colleague.getByRole('link', { name: /Cobalt/ }).click()
  await expect(colleague.getByRole('button', { name: 'Download kiln.png' })).toBeVisible()
  // The text of a mail stands in a frame of its own, and the last frame belongs to the newest
  // mail.
  await expect(colleague.frameLocator('iframe').last().getByText('Four are enough')).toBeVisible()
  await expect(colleague.getByRole('article')).toHaveCount(1)
})

test('a mail that waited for a connection is opened again, and goes out once with its files', async ({
  page,
  context,
  request,
}) => {
  const { owner, member } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/intelligence/mail')
  const mail = page.getByRole('dialog')
  // Opens a new mail and fills it up to the point of sending. The comma behind the address
  // finishes it, as it does when typed.
  const begin = async (subject: string) => {
    await page.getByRole('button', { name: 'New message' }).first().click()
    await mail.getByRole('combobox', { name: 'To' }).fill(`${member.mailbox.emailAddress},`)
    await mail.getByLabel('Subject').fill(subject)
    await mail.getByRole('textbox', { name: 'Text' }).fill('See the file')
  }
  const send = () => mail.getByRole('textbox', { name: 'Text' }).press('Control+Enter')
  const waiting = page.getByRole('list', { name: 'Waiting email' })

  await begin('Without a line')
  await expect(mail.getByText(/Draft saved/)).toBeVisible()
  // The draft is saved before the line is cut, and the file is added after it. So the file is at
  // first known to this browser alone.
  await context.setOffline(true)
  const plan = { name: 'plan.txt', mimeType: 'text/plain', buffer: Buffer.from('Cone 6') }
  await mail.locator('input[type="file"]').first().setInputFiles(plan)
  await send()
  // What could not be sent waits in a list. Opened from there, the mail must still have its file.
  await waiting.getByRole('button').click()
  await expect(mail.getByRole('list', { name: 'Attachments' }).getByRole('listitem')).toHaveCount(1)
  await context.setOffline(false)
  await send()
  await expect(page.getByText('Email sent')).toBeVisible()

  // It arrives, and nobody hears of it.
  await begin('Without an answer')
  // Lets the mail reach the server and then tells the page that the call has failed. It holds for
  // one call only, so the second sending goes through and repeats what the server has already
  // done.
  await page.route(
    /functions\/v1\/mail-send/,
    async (route) => {
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )
  await send()
  await waiting.getByRole('button').click()
  await expect(mail.getByLabel('Subject')).toHaveValue('Without an answer')
  await send()
  await expect(mail).toBeHidden()
  const read = async () => {
    const inbox = { p_mailbox_id: member.mailbox.id, p_view: 'inbox' }
    const { data } = await member.client.rpc('list_mail', inbox).throwOnError()
    return data.map(({ subject, has_attachments }) => [subject, has_attachments])
  }
  // The newest stands first. Each subject is there once, although the upper mail was sent twice,
  // and the file added without a line has arrived.
  await expect.poll(read).toEqual([
    ['Without an answer', false],
    ['Without a line', true],
  ])
  const drafts = owner.client.from('mail_messages').select('subject').eq('is_draft', true)
  // The query goes out only when it is awaited, so the subject can still be added to it. An empty
  // answer means that no draft is left behind the sent mail.
  expect((await drafts.eq('subject', 'Without an answer').throwOnError()).data).toEqual([])
})

test('a newsletter tells its sender nothing before the person wants its pictures', async ({ page, request }) => {
  const { owner } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  const spy = 'https://spy.example'
  // Every way to load something has its own number, from the import in the style to the background
  // of a cell, so a path in the list tells which one was used. The picture at /outbox has no host
  // and would be asked of the app itself.
  const html = `<style>@import "${spy}/1"; h1 { background: url(${spy}/2) }</style><h1 onclick="alert(1)">News</h1>
    <img src="${spy}/3" width="90" height="60"><img src="//spy.example/4"><img srcset="${spy}/5 2x"><img src="/outbox">
    <table background="${spy}/6"><tr><td style="background-image: url('${spy}/7')">Blue</td></tr></table><script>alert(1)</script>`
  // The mail comes in over SMTP like one from outside, since the app's own sending might change
  // its HTML.
  const server = createTransport({ host: '127.0.0.1', port: Number(process.env.MAIL_IN_PORT), ignoreTLS: true })
  const headers = { 'List-Unsubscribe': `<${spy}/leave>` }
  await server.sendMail({
    from: 'news@spy.example',
    to: owner.mailbox.emailAddress,
    subject: 'Blue news',
    html,
    headers,
  })

  const asked: string[] = []
  // Set before the first page is opened, so that no early request is missed. The answer is given
  // here, and nothing is asked of a real server.
  await page.route(/spy\.example|\/outbox/, (route) => {
    asked.push(new URL(route.request().url()).pathname)
    return route.fulfill({
      status: 200,
      contentType: 'image/svg+xml',
      body: '<svg xmlns="http://www.w3.org/2000/svg"/>',
    })
  })
  await signIn(page, owner.email, '/intelligence/mail?view=other')
  await page.getByRole('link', { name: /Blue news/ }).click()
  await expect(page.frameLocator('iframe').getByRole('heading', { name: 'News' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Unsubscribe' })).toBeVisible()
  // An empty list proves something only after the page has had time to ask.
  await page.waitForLoadState('networkidle')
  expect(asked).toEqual([])
  await page.getByRole('button', { name: 'Always from this sender' }).click()
  await expect.poll(() => asked).toContain('/3')
  // Pictures of the sender are now allowed, but a mail must still not make the reader call an
  // address of the app.
  expect(asked).not.toContain('/outbox')
  await page.reload()
  await expect(page.frameLocator('iframe').getByRole('heading', { name: 'News' })).toBeVisible()
  // The choice holds for the sender and outlasts a reload. The heading is awaited first, as the
  // button is also absent from an empty page.
  await expect(page.getByRole('button', { name: 'Show images' })).toBeHidden()
})
