/*
 * Follows two mails from the member to the owner, one with a deadline and one without, through
 * Catch up and the assistant. The deadline must be named as the reason, and the other mail can be
 * put away. The answer is then written beside the assistant's proposal, and the member's mailbox
 * shows whether it joined the conversation.
 */
import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

test('mail waits in Catch up with its reason, and an assistant prepares the answer that goes into its conversation', async ({
  page,
  request,
}) => {
  const { owner, member, workspace_id: workspaceId } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  const write = (subject: string, bodyText: string) => {
    const mail = { to: [owner.mailbox.emailAddress], subject, bodyText, bodyHtml: `<p>${bodyText}</p>` }
    const body = { ...mail, workspaceId, mailboxId: member.mailbox.id, requestId: crypto.randomUUID() }
    return member.client.functions.invoke('mail-send', { body })
  }
  // The words by Friday come back in the reason that Catch up gives, while the second mail names
  // no day.
  await write('Prices', 'Could you send the prices by Friday?')
  await write('Cobalt', 'Six came out')

  await signIn(page, owner.email, '/catch-up')
  const feed = page.getByRole('main')
  await expect(feed.getByText(/Names a deadline: by Friday/)).toBeVisible()
  const cobalt = feed.getByRole('listitem').filter({ hasText: 'Cobalt' })
  await cobalt.hover()
  await cobalt.getByRole('button', { name: 'Mark as done' }).click()
  await expect(cobalt).toBeHidden()
  await feed.getByRole('tab', { name: 'Done' }).click()
  // The same search now looks under the other tab, so the entry has moved and was not deleted.
  await expect(cobalt).toBeVisible()

  await page.goto('/intelligence/mail')
  await page.getByRole('link', { name: 'Assistant' }).click()
  await expect(page.getByText(/It never sends anything by itself/)).toBeVisible()
  await page.getByRole('button', { name: 'Switch it on' }).click()
  await page.getByRole('button', { name: 'Review my inbox' }).click()
  const replies = page.getByRole('region', { name: 'Replies' })
  const prices = replies.getByRole('listitem').filter({ hasText: 'Prices' })
  // Nothing goes out that no AI has worded.
  await expect(prices.getByRole('button', { name: 'Send' })).toBeHidden()
  await prices.getByRole('button', { name: 'Reply' }).click()
  // The person words the answer, and only then is it sent.
  await page.getByRole('textbox', { name: 'Text' }).fill('28 each')
  await page.getByRole('button', { name: 'Send', exact: true }).click()
  await expect(prices).toBeHidden()

  // The percent sign allows something before the word, so both the first mail and an answer such
  // as Re: Prices are found.
  const answers = member.client.from('mail_messages').select('thread_id').ilike('subject', '%Prices')
  const { data } = await answers.eq('mailbox_id', member.mailbox.id).throwOnError()
  expect(data).toHaveLength(2)
  // A set keeps equal values once: two mails with one thread_id leave a size of one, while a stray
  // answer would make it two.
  expect(new Set(data.map(({ thread_id }) => thread_id)).size).toBe(1)
})
