import { expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { newTeam } from '~/tools/testPeople'
import { duplicateFile } from './duplicateFile'

it('copies a file with its rules, for the same people', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { owner } = people
  await backendClient.auth.signInWithPassword(owner)
  const storageKey = `${owner.userId}/clay.txt`
  await backendClient.storage.from('assets').upload(storageKey, 'clay')
  const restrictions = { share_rule: 'deny', visible_to_groups: [crypto.randomUUID()] }
  const held = { restrictions, state: 'outdated', expires_on: '2026-12-31' }
  const row = { workspace_id, user_id: owner.userId, name: 'Clay', metadata: { storageKey }, ...held }
  await backendClient.from('assets').insert(row).throwOnError()
  const { data } = await backendClient.rpc('get_paginated_assets', { p_workspace_id: workspace_id }).throwOnError()
  await duplicateFile(data[0]!, 'Copy of Clay', owner.userId)
  const copies = backendClient.from('assets').select('restrictions, state, expires_on')
  const { data: made } = await copies.match({ workspace_id, name: 'Copy of Clay' }).throwOnError()
  expect(made).toEqual([held])
})
