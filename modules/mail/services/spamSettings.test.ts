import { QueryClient } from '@tanstack/react-query'
import { expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { newTeam } from '~/tools/testPeople'
import { spamRequestOf, spamSettingsQuery, updateSpamSettings, type SpamForm } from './spamSettings'

const form: SpamForm = {
  spam_threshold: 3.5,
  phishing_threshold: 5,
  auto_delete_spam_days: 30,
  block_executable_attachments: false,
  scan_urls: true,
  policy: 'reject',
}

it('sends the days as they are, and an empty list for no blocked attachments', () => {
  expect(spamRequestOf(form)).toMatchObject({ autoDeleteSpam: true, quarantineDays: 30, blockAttachmentTypes: [] })
  const kept = spamRequestOf({ ...form, auto_delete_spam_days: 0, block_executable_attachments: true })
  expect(kept).toMatchObject({ autoDeleteSpam: false, quarantineDays: 0 })
  expect(kept.blockAttachmentTypes).toEqual(['exe', 'bat', 'cmd', 'scr', 'pif'])
})

it('keeps what an administrator sets, and refuses it from others', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const read = () => new QueryClient().fetchQuery(spamSettingsQuery(workspaceId))
  await backendClient.auth.signInWithPassword(people.owner)
  await updateSpamSettings(workspaceId, spamRequestOf({ ...form, policy: 'deliver' }))
  await updateSpamSettings(workspaceId, spamRequestOf(form))
  expect(await read()).toEqual(form)
  await backendClient.auth.signInWithPassword(people.editor)
  await expect(updateSpamSettings(workspaceId, spamRequestOf({ ...form, policy: 'deliver' }))).rejects.toThrow()
  expect(await read()).toEqual(form)
})
