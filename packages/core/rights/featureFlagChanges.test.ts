import { afterAll, expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { backendItself } from '~/tools/testPeople'
import { overrideFlag, switchFlags } from './featureFlagChanges'
import { isFeatureOn } from './featureFlags'

const [sheets, boards] = ['sheets', 'boards'].map((name) => `test.${name}.${crypto.randomUUID()}`) as [string, string]
const [halden, other] = [crypto.randomUUID(), crypto.randomUUID()]

const signIn = (email: string) =>
  backendClient.auth.signInWithPassword({ email, password: process.env.SAMPLE_PASSWORD ?? '' })

/** Who has the sheets: a workspace with settings of its own, another one, and anyone. */
async function having() {
  const { data } = await backendItself().from('feature_flags').select().eq('key', sheets).single().throwOnError()
  return [halden, other, ''].map((workspaceId) => isFeatureOn(data, workspaceId))
}

afterAll(async () => {
  await backendItself().from('feature_flags').delete().in('key', [sheets, boards])
  await backendClient.auth.signOut({ scope: 'local' })
})

it('lets operators switch features, for all or for one workspace, and nobody else', async () => {
  const off = { is_enabled: false, enabled_for_workspaces: [], disabled_for_workspaces: [other] }
  const flags = [sheets, boards].map((key) => ({ key, ...off }))
  await backendItself().from('feature_flags').upsert(flags, { onConflict: 'key' }).throwOnError()
  await signIn('operator@zorvex.example')
  await overrideFlag(sheets, halden, true)
  expect(await having()).toEqual([true, false, false])
  await switchFlags([sheets, boards], true)
  await overrideFlag(sheets, halden, false)
  expect(await having()).toEqual([false, false, true])
  await overrideFlag(sheets, halden, null)
  expect(await having()).toEqual([true, false, true])
  await expect(switchFlags([sheets, 'no such feature'], true)).rejects.toThrow()

  await signIn('maya@halden.example')
  await expect(switchFlags([sheets], false)).rejects.toThrow()
  await expect(overrideFlag(sheets, other, true)).rejects.toThrow()
  expect(await having()).toEqual([true, false, true])
})
