/*
 * Tests what helps with writing mail: contacts from a file, groups as recipients, drafted replies
 * and quick steps. Each test has a new owner, so numbers such as two contacts or one archived mail
 * are exact. The second test also brings in a mail with a picture and scripts, and watches through
 * reading, quoting and answering that none of them gets to act.
 */
import { expect, test } from '@playwright/test'
import { createTransport } from 'nodemailer'
import { newOwner } from './people'
import { signIn } from './signIn'

test('contacts come in from a file, into a group, and a whole group gets a mail', async ({ page, request }) => {
  const owner = await newOwner(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/intelligence/mail')
  await page.getByRole('link', { name: 'Contacts' }).click()
  await page.getByRole('button', { name: 'Import contacts' }).click()
  const lines = [
    'Name,Email',
    'Ingrid Solberg,ingrid@nordhem.example',
    'Henrik Dahl,henrik@nordhem.example',
    'Nora,none',
  ]
  const file = { name: 'people.csv', mimeType: 'text/csv', buffer: Buffer.from(lines.join('\n')) }
  await page.locator('input[type="file"]').setInputFiles(file)
  // Of the three people the last has no address, so one line is refused and two are left to
  // import.
  await expect(page.getByText('1 line cannot be imported')).toBeVisible()
  await page.getByRole('button', { name: 'Import 2 contacts' }).click()
  await page.getByRole('checkbox', { name: /Ingrid/ }).click()
  await page.getByRole('checkbox', { name: /Henrik/ }).click()
  await page.getByRole('button', { name: 'Add to group' }).click()
  const dialog = page.getByRole('dialog', { name: 'Add to group' })
  // No such group has been made before: typing its name offers to create it.
  await dialog.getByRole('combobox', { name: 'Group' }).fill('Stores')
  await page.getByRole('option', { name: /Stores/ }).click()
  await dialog.getByRole('button', { name: 'Add', exact: true }).click()
  await expect(page.getByRole('tab', { name: /Stores/ })).toContainText('2')

  await page.getByRole('button', { name: 'New message' }).click()
  const mail = page.getByRole('dialog', { name: 'New email' })
  const to = mail.getByRole('combobox', { name: 'To' })
  await to.fill('nobody@nordhem')
  // Leaving the field is what makes it check the address, which lacks an ending after the name of
  // the host.
  await to.press('Tab')
  await expect(mail.getByRole('alert')).toHaveText('“nobody@nordhem” is not an email address')
  await to.fill('sto')
  await page.getByRole('option', { name: /Stores/ }).click()
  // The group is replaced by its members, each of whom can be taken out again.
  await expect(mail.getByRole('button', { name: /^Remove (Ingrid|Henrik)/ })).toHaveCount(2)
})

test('a reply is drafted, quotes the mail with its table, and a quick step thanks', async ({ page, request }) => {
  const owner = await newOwner(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  const { emailAddress } = owner.mailbox
  // The contact is known by address alone, so that a name found later can only come from the mail.
  const known = { workspace_id: owner.workspace_id, email: 'ingrid@nordhem.example' }
  await owner.client.from('mail_contacts').insert(known).throwOnError()
  const server = createTransport({ host: '127.0.0.1', port: Number(process.env.MAIL_IN_PORT), ignoreTLS: true })
  // Besides the table to be quoted, the mail has a picture elsewhere and two scripts. Each script
  // would leave hasRun on the window in which it runs.
  const html = `<p>When do you open?</p><table><tr><td>Plates</td><td>14</td></tr></table>
    <img src="https://spy.example/1" width="9" height="9"><img src="x" onerror="window.hasRun = true"><script>window.hasRun = true</script>`
  const from = 'Ingrid Solberg <ingrid@nordhem.example>'
  await server.sendMail({ from, to: emailAddress, subject: 'Plates', html })
  const asked: string[] = []
  // Notes each request for the picture and refuses it. It is set before signing in, so it covers
  // the whole test.
  await page.route(/spy\.example/, (route) => {
    asked.push(route.request().url())
    return route.abort()
  })
  await signIn(page, owner.email, '/intelligence/mail')
  await page.getByRole('link', { name: /Plates/ }).click()
  await page.getByRole('button', { name: 'Draft a reply' }).click()
  const mail = page.getByRole('dialog', { name: 'Reply' })
  await expect(mail.getByText('From a template: no AI has answered')).toBeVisible()
  const text = mail.getByRole('textbox', { name: 'Text' })
  await text.click()
  // Something is typed before the draft is accepted, to see that the draft is added behind it and
  // replaces nothing.
  await page.keyboard.type('We open at ten.')
  await mail.getByRole('button', { name: 'Use this' }).click()
  // The two parts stand in separate paragraphs, which is why no space lies between them in the
  // text.
  await expect(text).toContainText('We open at ten.Dear Ingrid,')
  await mail.getByText('Show quoted text').click()
  // The quoted mail has a frame of its own, and its table must still be a table there.
  await expect(mail.frameLocator('iframe').getByRole('cell', { name: 'Plates' })).toBeVisible()
  await text.press('Control+Enter')
  await expect(page.getByText('Email sent')).toBeVisible()
  expect(asked).toEqual([])
  // The quote has also been part of the mail being written, so this looks at the window of the app
  // itself.
  expect(await page.evaluate(() => 'hasRun' in window)).toBe(false)
  const learned = async () => (await owner.client.from('mail_contacts').select('name, company').throwOnError()).data
  // The name is taken from the sender's line and the company from the host in the address. This
  // may happen a little after the mail is sent, so it is asked again until it fits.
  await expect.poll(learned).toEqual([{ name: 'Ingrid Solberg', company: 'Nordhem' }])

  await page.getByRole('button', { name: 'Quick steps' }).click()
  await page.getByRole('menuitem', { name: 'New quick step' }).click()
  const step = page.getByRole('dialog', { name: 'New quick step' })
  await step.getByRole('textbox', { name: 'Name' }).fill('Archive and thank')
  // The placeholder is filled in with the first name, as the check of the reply below shows.
  await step.getByRole('textbox', { name: 'Begin a reply with' }).fill('Thank you, {{name}}')
  await step.getByRole('button', { name: 'Save' }).click()
  await expect(step).toBeHidden()
  await page.getByRole('button', { name: 'Quick steps' }).click()
  await page.getByRole('menuitem', { name: 'Archive and thank' }).click()
  // The step opens a reply in the same kind of dialog, so the search from above finds its text.
  // The whole text must match, so nothing of the earlier answer may be left in it.
  await expect(text).toHaveText('Thank you, Ingrid')
  await expect(page.getByText('1 archived')).toBeVisible()
})
