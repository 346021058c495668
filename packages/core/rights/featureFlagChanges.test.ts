/*
 * Runs switchFlags and overrideFlag against the backend under two sign-ins, and reads through
 * isFeatureOn what each change means for three workspace ids. The steps build on one another:
 * every expectation rests on the flag as earlier calls left it, so their order matters.
 */
import { expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { backendItself } from '~/tools/testPeople'
import { overrideFlag, switchFlags } from './featureFlagChanges'
import { isFeatureOn } from './featureFlags'

const signIn = (email: string) =>
  backendClient.auth.signInWithPassword({ email, password: process.env.SAMPLE_PASSWORD ?? '' })

it('lets operators switch features, for all or for one workspace, and nobody else', { timeout: 60_000 }, async () => {
  const backend = backendItself()
  // The random key keeps runs apart; other is on the disabled list from the start.
  const [key, halden, other] = [`test.${crypto.randomUUID()}`, crypto.randomUUID(), crypto.randomUUID()]
  await backend
    .from('feature_flags')
    .insert({ key, is_enabled: false, disabled_for_workspaces: [other] })
    .throwOnError()
  /** Who has the feature: a workspace with a setting of its own, another one, and anyone. */
  const having = async () => {
    const { data } = await backend.from('feature_flags').select().eq('key', key).single().throwOnError()
    // The empty id is on no list, so it shows the flag's own state.
    return [halden, other, ''].map((workspaceId) => isFeatureOn(data, workspaceId))
  }

  await signIn('operator@zorvex.example')
  await overrideFlag(key, halden, true)
  expect(await having()).toEqual([true, false, false])
  await switchFlags([key], true)
  await overrideFlag(key, halden, false)
  expect(await having()).toEqual([false, false, true])
  await overrideFlag(key, halden, null)
  // One key matches no row, so fewer rows come back than keys were given and switchFlags throws.
  await expect(switchFlags([key, 'no such feature'], true)).rejects.toThrow()

  await signIn('maya@halden.example')
  await expect(switchFlags([key], false)).rejects.toThrow()
  await expect(overrideFlag(key, other, true)).rejects.toThrow()
  // With its override gone halden follows the flag again, and the refused calls changed nothing.
  expect(await having()).toEqual([true, false, true])
  // What others have of their own they don't read.
  const { data: seen } = await backendClient.rpc('my_feature_flags').select().eq('key', key).single().throwOnError()
  expect(seen).toMatchObject({ is_enabled: true, disabled_for_workspaces: [] })
  // Reading the table directly gives no rows rather than an error.
  expect((await backendClient.from('feature_flags').select('key').throwOnError()).data).toEqual([])

  await backend.from('feature_flags').delete().eq('key', key)
  await backendClient.auth.signOut({ scope: 'local' })
})
