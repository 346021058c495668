import { beforeAll, expect, it } from 'vitest'
import { callFunction, newTeam } from '~/tools/testPeople'

let team: Awaited<ReturnType<typeof newTeam<'owner' | 'editor' | 'viewer'>>>
const ask = (name: string, body: object, who: 'owner' | 'editor' | 'viewer' = 'editor') =>
  callFunction(team.people[who].client, name, { workspaceId: team.workspaceId, ...body })

const save = (integration_type: string, credentials: object) =>
  callFunction(team.people.owner.client, 'omnar-sdk-connections', {
    scope: 'secrets',
    action: 'save',
    tenant_id: team.workspaceId,
    integration_type,
    credentials,
  })

beforeAll(async () => {
  team = await newTeam('owner', 'editor', 'viewer')
})

async function bringOver(listId: string) {
  const { client } = team.people.editor
  const row = { workspace_id: team.workspaceId, kind: 'contacts', source: 'hubspot', name: 'Newsletter' }
  const { data } = await client.from('import_runs').insert(row).select('id').single().throwOnError()
  const body = { action: 'import_list', listId, runId: data.id }
  let cursor: string | undefined
  for (let batch = 0; ; batch++) {
    const answer = await ask('hubspot-lists', { ...body, batch, cursor })
    if (answer.refused) return answer
    if (!answer.nextCursor) return answer.run
    cursor = answer.nextCursor
  }
}

it('brings a list over page by page, and nobody twice after it broke off', async () => {
  expect(await ask('hubspot-lists', { action: 'get_lists', kind: 'contacts' })).toEqual({ refused: 409 })
  expect(await save('hubspot', { token: 'pat-wrong' })).toEqual({ refused: 422 })
  await save('hubspot', { token: 'pat-good-kiln-4f2a' })
  expect(await ask('hubspot-lists', { action: 'get_lists', kind: 'contacts' }, 'viewer')).toEqual({ refused: 403 })
  const { lists } = await ask('hubspot-lists', { action: 'get_lists', kind: 'contacts' })
  expect(lists[1]).toEqual({ listId: '2', name: 'Newsletter, spring', size: 240 })

  expect(await bringOver('2')).toEqual({ refused: 502 })
  expect(await bringOver('2')).toMatchObject({ created_count: 140, matched_count: 100, refused_count: 0 })
  const { data } = await team.people.editor.client.from('hub_companies').select('id').throwOnError()
  expect(data).toHaveLength(20)
})

it('reads the people of a saved list, without addresses that are not paid for', async () => {
  expect(await save('apollo', { key: 'wrong' })).toEqual({ refused: 422 })
  await save('apollo', { key: 'apollo-good-kiln' })
  const { lists } = await ask('apollo-lists', { action: 'get_lists' })
  expect(lists).toEqual([{ listId: 'a1', name: 'Interior buyers', size: 130 }])
  const { people, pagination } = await ask('apollo-lists', { action: 'get_people', listId: 'a1', page: 2 })
  expect(people).toHaveLength(30)
  expect(people[9]).toMatchObject({ email: null, company: 'Apollo House 19', company_domain: 'apollo19.example' })
  expect(pagination.total_pages).toBe(2)
})

it('takes only a restricted key for payments, and shows no more than its ends', async () => {
  expect(await save('stripe', { restricted_api_key: 'sk_live_everything' })).toEqual({ refused: 422 })
  await save('stripe', { restricted_api_key: 'rk_test_kilnkilnkiln4f2a' })
  const headers = { authorization: `Bearer ${team.people.viewer.session.access_token}` }
  const address = `${process.env.TEST_BACKEND}/functions/v1/omnar-sdk-connections?tenant_id=${team.workspaceId}&provider=stripe`
  const answer = await (await fetch(address, { headers })).text()
  expect(JSON.parse(answer).integrations).toMatchObject([{ status: 'connected', masked_key: 'rk_test...4f2a' }])
  expect(answer).not.toContain('kilnkiln')
})
