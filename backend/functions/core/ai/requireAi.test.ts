import { expect, it } from 'vitest'
import { backendItself, newTeam } from '~/tools/testPeople'

it('asks no AI for a workspace that operators have taken it from', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { client } = people.owner
  const ask = async () => {
    const answer = await client.functions.invoke('ai-proxy', {
      headers: { 'x-omnar-tenant-id': workspaceId },
      body: { _action: 'chat', messages: [{ role: 'user', content: 'Which glaze is food-safe?' }] },
    })
    return answer.error?.context?.status
  }
  expect(await ask()).toBeUndefined()
  const flag = { p_key: 'ai.answers', p_workspace_id: workspaceId, p_enabled: false }
  await backendItself().rpc('set_flag_override', flag).throwOnError()
  expect(await ask()).toBe(503)
})
