/*
 * Follows a group and a template from the administrator who makes them to the colleague who uses
 * them. The owner's page creates both, the member's page writes with them, and the owner's page
 * then finds the mail in the inbox and the group in the audit. The order matters: the colleague
 * can choose only what has been saved, so each creation is awaited.
 */
import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

test('an administrator makes a group and a template, with which a colleague writes to everybody in it', async ({
  page,
  request,
  browser,
}) => {
  const { owner, member } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/intelligence/mail/admin/groups')
  // Waits until the empty list has loaded before anything is added to it.
  await page.getByText('No groups yet').waitFor()
  await page.getByRole('button', { name: 'New Group' }).click()
  // The dialog is searched for at each use, so the same name serves the form of the group and
  // later that of the template.
  const form = page.getByRole('dialog')
  await form.getByRole('textbox', { name: 'Name' }).fill('Studio')
  await form.getByRole('textbox', { name: 'Address' }).fill('studio')
  await form.getByRole('combobox', { name: 'Colleagues' }).fill('Åse')
  await page.getByRole('option', { name: /Åse Lund/ }).click()
  await form.getByRole('button', { name: 'Create group' }).click()
  await expect(page.getByRole('button', { name: 'Studio', exact: true })).toBeVisible()

  await page.getByRole('link', { name: 'Templates' }).click()
  await page.getByText('No templates yet').waitFor()
  await page.getByRole('button', { name: 'New Template' }).click()
  await form.getByRole('textbox', { name: 'Name' }).fill('Delivery late')
  // The placeholder is kept as written and filled in only when a mail is made from the template.
  await form.getByRole('textbox', { name: 'Subject' }).fill('Late, {{contact.first_name}}')
  await form.getByRole('textbox', { name: 'Text' }).click()
  await page.keyboard.type('It comes on Friday')
  await form.getByRole('button', { name: 'Create template' }).click()
  await expect(page.getByRole('button', { name: 'Delivery late', exact: true })).toBeVisible()

  const colleague = await (await browser.newContext()).newPage()
  await signIn(colleague, member.email, '/intelligence/mail/admin/audit')
  // The member asked for a page of the administration and is led to the plain mail. The end of the
  // pattern makes sure that nothing follows it.
  await expect(colleague).toHaveURL(/\/intelligence\/mail$/)
  await colleague.getByRole('button', { name: 'New message' }).first().click()
  const mail = colleague.getByRole('dialog')
  await mail.getByRole('combobox', { name: 'To' }).fill('studio')
  await colleague.getByRole('option', { name: /Studio/ }).click()
  await mail.getByRole('button', { name: 'Begin with a template' }).click()
  await colleague.getByRole('menuitem', { name: /Delivery late/ }).click()
  await expect(mail.getByRole('textbox', { name: 'Text' })).toContainText('It comes on Friday')
  await mail.getByRole('button', { name: 'Send', exact: true }).last().click()
  await expect(mail).toBeHidden()

  await page.goto('/intelligence/mail')
  // The mail went to the group and not to a person, so its name took the place of the first name.
  // The owner sees it as one of the group.
  await expect(page.getByRole('link', { name: /Late, Studio/ })).toBeVisible()
  await page.goto('/intelligence/mail/admin/audit')
  // Only the part before the domain is known here, as the team gets its own domain or address.
  await expect(page.getByText(/Made the group studio@/)).toBeVisible()
})
