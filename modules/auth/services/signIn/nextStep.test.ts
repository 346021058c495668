/*
 * Runs the choice of the next page against a backend with people made for the test. One person is
 * asked about twice, before and after a signed envelope exists for their address, and then an
 * operator signs in to the same client, so the order of the steps matters.
 */
import { expect, it, vi } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { backendItself, newOperator, newPerson, newTeam } from '~/tools/testPeople'
import { nextStepAfterSignIn, placeWithoutWorkspace } from './nextStep'

it('leads people without a workspace to what they have signed, and all others to the beginning of one', async () => {
  // resolvePostAuthPath reads location.origin by default, and a URL object has that property.
  vi.stubGlobal('location', new URL('https://work.example'))
  const { workspaceId: workspace_id } = await newTeam()
  const person = await newPerson()
  await backendClient.auth.signInWithPassword(person)
  // A null wish resolves to the onboarding path, which is what lets the workspace and the signed
  // papers be looked up at all.
  expect(await nextStepAfterSignIn(null)).toEqual({ kind: 'page', path: '/auth/onboarding' })
  const backend = backendItself()
  const id = crypto.randomUUID()
  await backend.from('inkvalor_envelopes').insert({ id, workspace_id, name: 'Terms', status: 'sent' }).throwOnError()
  const signer = { envelope_id: id, workspace_id, name: 'Ann', email: person.email, status: 'signed' }
  await backend.from('inkvalor_envelope_signers').insert(signer).throwOnError()
  expect(await nextStepAfterSignIn(null)).toEqual({ kind: 'page', path: '/home' })
  expect(await placeWithoutWorkspace()).toBe('/home')
  await backendClient.auth.signInWithPassword(await newOperator())
  expect(await placeWithoutWorkspace()).toBe('/super-admin')
})
