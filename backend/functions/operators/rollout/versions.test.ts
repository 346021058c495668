/*
 * Tests switching, retiring and approving versions through the operators' functions, then calls
 * the function itself to see which version answers. The setup writes two builds, their versions
 * and a registry row straight to the database. Both tests share this one function and its
 * operator, so the policy added in the second would hinder the first if their order were turned
 * round.
 */
import { brotliCompressSync } from 'node:zlib'
import { beforeAll, expect, it } from 'vitest'
import { backendItself, callFunction, newPerson } from '~/tools/testPeople'

/**
 * The random part keeps the rows of repeated runs apart.
 */
const slug = `kiln-test-${crypto.randomUUID().slice(0, 8)}`
let operator: Awaited<ReturnType<typeof newOperator>>

async function newOperator(role = 'operations') {
  const person = await newPerson('Kim')
  await backendItself().from('platform_users').insert({ user_id: person.userId, role }).throwOnError()
  return person
}

/** A function with two releases behind it. */
beforeAll(async () => {
  const backend = backendItself()
  const rows = [1, 2].map((version) => {
    const build = `${slug}-${version}`
    // Each version answers with its own number, so a call shows which one ran.
    const files = { [`functions/${slug}.js`]: `export default async () => ({ version: ${version} })` }
    const functions = [{ slug, sources: ['own.ts'], files: Object.keys(files) }]
    const packed = JSON.stringify({ build, functions, sources: { 'own.ts': `version ${version}` }, files })
    // Builds are stored as JSON, packed with Brotli and written as base64.
    return { version, build, packed: brotliCompressSync(packed).toString('base64') }
  })
  await backend
    .from('edge_function_builds')
    .insert(rows.map(({ build, packed }) => ({ build, packed })))
    .throwOnError()
  const versions = rows.map(({ version: version_number, build }) => {
    return { function_slug: slug, version_number, build, hash: build, source_hash: build }
  })
  await backend.from('edge_function_versions').insert(versions).throwOnError()
  // Version 3 is current but has no row of its own. Both 1 and 2 are therefore real choices, since
  // rollBack stores null for the current version.
  const known = { function_slug: slug, display_name: slug, category: 'core', current_version: 3 }
  await backend.from('edge_function_registry').insert(known).throwOnError()
  operator = await newOperator()
})

const call = () => callFunction(operator.client, slug, {})
const archive = (action: string, more: object = {}, client = operator.client) =>
  callFunction(client, 'edge-function-archive', { action, function_slug: slug, ...more })

it('runs the version that an operator chose from the next call on, and none once it is retired', async () => {
  const stranger = await newPerson('Robin')
  expect(await archive('rollback', { version_number: 1 }, stranger.client)).toEqual({ refused: 403 })
  await archive('rollback', { version_number: 1 })
  expect(await call()).toEqual({ version: 1 })
  await archive('rollback', { version_number: 2 })
  expect(await call()).toEqual({ version: 2 })
  // Version 9 was never stored.
  expect(await archive('rollback', { version_number: 9 })).toEqual({ refused: 404 })

  await archive('move-to-deprecated', { deprecated_reason: 'Verified unused' })
  expect(await call()).toEqual({ refused: 410 })
  await archive('restore-from-deprecated')
  // The choice of version 2 outlives the retirement.
  expect(await call()).toEqual({ version: 2 })
  // Nobody could restore anything without this one.
  const own = { function_slug: 'edge-function-archive', deprecated_reason: 'x' }
  expect(await archive('move-to-deprecated', own)).toEqual({ refused: 409 })
})

it('waits for a second operator where the rules of a function ask for one', async () => {
  // Done before the policy exists, so it takes effect at once and gives the waiting request a
  // known version to leave untouched.
  await archive('rollback', { version_number: 2 })
  const policy = { function_slug: slug, needs_approval: true }
  await operator.client.from('edge_function_policies').insert(policy).throwOnError()
  expect(await archive('rollback', { version_number: 1 })).toMatchObject({ waits: true })
  expect(await call()).toEqual({ version: 2 })
  const waiting = operator.client.from('edge_function_deployment_approvals').select('id').eq('function_slug', slug)
  const { data } = await waiting.eq('status', 'pending').single().throwOnError()
  const approve = (client: typeof operator.client) =>
    callFunction(client, 'edge-function-deploy-from-archive', { action: 'approve', approval_id: data.id })
  // The operator who asked can't approve their own request, so a second one has to.
  expect(await approve(operator.client)).toEqual({ refused: 403 })
  await approve((await newOperator()).client)
  expect(await call()).toEqual({ version: 1 })

  // Nobody gets around it by doing away with the rule for a moment.
  const { client } = operator
  await client.from('edge_function_policies').update({ needs_approval: false }).eq('function_slug', slug).throwOnError()
  // The rule is off now, but the operator who switched it off still has to wait. Another operator,
  // who didn't touch it, goes straight through.
  expect(await archive('rollback', { version_number: 2 })).toMatchObject({ waits: true })
  const other = await newOperator()
  expect(await archive('rollback', { version_number: 2 }, other.client)).toMatchObject({ waits: false })
  const log = client
    .from('edge_function_audit_log')
    .select('actor_id')
    .match({ function_slug: slug, event: 'policy_changed' })
  // One entry stems from creating the policy and one from switching it off, both under the
  // operator who did it.
  expect((await log.throwOnError()).data).toEqual([{ actor_id: operator.userId }, { actor_id: operator.userId }])
})
