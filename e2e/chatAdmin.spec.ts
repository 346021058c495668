import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

test('an administrator archives a channel, restores it, deletes it after a question, and finds in the log who did it', async ({
  page,
  browser,
  request,
}) => {
  const { owner, member, workspace_id } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  const asked = { p_workspace_id: workspace_id, p_name: 'glazes' }
  await member.client.rpc('create_chat_channel', asked).throwOnError()
  const other = await (await browser.newContext()).newPage()
  await Promise.all([signIn(page, owner.email, '/chat'), signIn(other, member.email, '/chat')])
  await expect(other.getByRole('link', { name: 'glazes' })).toBeVisible()
  await expect(other.getByRole('link', { name: 'Manage chat' })).toBeHidden()

  await page.getByRole('link', { name: 'Manage chat' }).click()
  const act = async (name: string) => {
    await page.getByRole('checkbox', { name: 'Select glazes' }).check()
    await page.getByRole('toolbar', { name: 'Selection' }).getByRole('button', { name }).click()
  }
  await act('Archive')
  await expect(page.getByText('1 channel(s) archived')).toBeVisible()
  await expect(other.getByRole('link', { name: 'glazes' })).toBeHidden()
  await act('Restore')
  await expect(other.getByRole('link', { name: 'glazes' })).toBeVisible()
  await act('Delete')
  await page.getByRole('alertdialog', { name: 'Delete #glazes?' }).getByRole('button', { name: 'Delete' }).click()
  await expect(page.getByText('1 channel(s) deleted')).toBeVisible()

  await page.getByRole('tab', { name: 'Log' }).click()
  const lines = page.getByRole('row').filter({ hasText: 'glazes' }).filter({ hasText: 'Åse Lund' })
  await expect(lines).toContainText(['Channel deleted', 'Channel restored', 'Channel archived'])
})
