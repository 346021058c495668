/*
 * Creates and changes a contact as a member, then reads both events as the administrator. The link
 * to the opened event is finally tried by the member, who must be refused.
 */
import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

test('an administrator reads what a colleague changed, and hands on a link that opens to administrators alone', async ({
  page,
  browser,
}) => {
  const { owner, member, workspace_id } = await newTeam(page.request, 'Audit kiln', { hasLogo: false })
  const contact = { id: crypto.randomUUID(), workspace_id, first_name: 'Ingrid', last_name: 'Solberg' }
  // Both writes use the member's client, so the trail has to name the member and not the
  // administrator who reads it.
  await member.client.from('hub_contacts').insert(contact).throwOnError()
  await member.client.from('hub_contacts').update({ job_title: 'Buyer' }).eq('id', contact.id).throwOnError()

  await signIn(page, owner.email, '/settings/audit')
  await page.getByRole('searchbox', { name: 'Search activity' }).fill('Bo V')
  await page.getByRole('button', { name: 'Contact changed' }).click()
  const event = page.getByRole('dialog', { name: 'Event' })
  await expect(event.getByText('Bo Vik changed “Ingrid Solberg”')).toBeVisible()
  // The contact was created without a job title, so the change is shown as going from none to
  // Buyer.
  await expect(event.getByText(/none → Buyer/)).toBeVisible()
  await event
    .getByRole('button', { name: /Contact created/ })
    .first()
    .click()
  await expect(event.getByText('Bo Vik created “Ingrid Solberg”')).toBeVisible()

  const other = await (await browser.newContext()).newPage()
  await signIn(other, member.email)
  // The address is taken while the administrator has an event open. Signing in first makes the
  // refusal one of access, not of a missing session.
  await other.goto(page.url())
  await expect(other.getByText('You do not have access to Audit Trail')).toBeVisible()
  await other.context().close()
})
