import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { setOmnarSession } from '~/packages/db/sessionStore'
import { backendItself, newTeam } from '~/tools/testPeople'
import { fireFlowTrigger, fireFlowTriggerWithApproval, wasAnswered } from './fireFlowTrigger'
import { verifyWorkflowApproval } from './verifyWorkflowApproval'

let team: Awaited<ReturnType<typeof newTeam<'owner'>>>
let workspaceId: string
let userId: string

beforeAll(async () => {
  team = await newTeam('owner')
  workspaceId = team.workspaceId
  userId = team.people.owner.userId
})
beforeEach(async () => {
  await backendClient.auth.signInWithPassword(team.people.owner)
})

const dealWon = { triggerType: 'sales.deal.updated', entityType: 'deal', entityId: 'd1', data: { stage: 'won' } }

it('tells the workspace that is open of an event, in the name of whoever is signed in', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  setOmnarSession({ user_id: userId, tenant_id: crypto.randomUUID() })
  expect(wasAnswered(await fireFlowTriggerWithApproval(dealWon))).toBe(false)

  setOmnarSession({ user_id: userId, tenant_id: workspaceId })
  await fireFlowTrigger({ ...dealWon, actorId: crypto.randomUUID() })
  const answer = await fireFlowTriggerWithApproval({ ...dealWon, triggerType: 'brand.asset.download' })
  expect(answer).toMatchObject({ triggered: false, requiresApproval: false })
  expect(wasAnswered(answer)).toBe(true)
  const { data } = await backendClient.from('events').select('event_type, actor_id, payload').order('created_at')
  expect(data).toMatchObject([
    {
      event_type: 'SALES.DEAL.UPDATED',
      actor_id: userId,
      payload: { entity_id: 'd1', data: { stage: 'won', omnar_tenant_id: workspaceId } },
    },
    { event_type: 'BRAND.ASSET.DOWNLOAD' },
  ])
})

it.each([
  ['stands', {}, { verified: true, status: 'approved' }],
  ['was given for another record', { entity_id: 'other' }, { verified: false }],
  ['waits', { status: 'pending' }, { verified: false, status: 'pending' }],
  ['came too late', { expires_at: '2020-01-01T00:00:00Z' }, { verified: false, status: 'expired' }],
])('knows an approval that %s', async (_case, changes, expected) => {
  const id = crypto.randomUUID()
  const approval = { id, workspace_id: workspaceId, entity_type: 'asset', entity_id: 'a1', approval_type: 'download' }
  await backendItself()
    .from('workflow_approvals')
    .insert({ ...approval, status: 'approved', ...changes })
    .throwOnError()
  expect(await verifyWorkflowApproval(id, 'approved', 'asset', 'a1')).toMatchObject({ approval_id: id, ...expected })
})

it('plays the recording of a call to members of its workspace only', async () => {
  const files = backendItself().storage.from('call-recordings')
  const [own, foreign] = [workspaceId, crypto.randomUUID()].map((folder) => `${folder}/call.wav`)
  await Promise.all(
    [own!, foreign!].map((path) => files.upload(path, new Blob(['hello']), { contentType: 'audio/wav' })),
  )
  const calls = [own, foreign].map((recording_url) => ({ workspace_id: workspaceId, type: 'call', recording_url }))
  await backendItself().from('hub_communication_logs').insert(calls).throwOnError()
  const { data } = await backendClient.auth.getSession()
  const play = (recording: string, token = '') =>
    fetch(`${process.env.TEST_BACKEND}/functions/v1/call-recording?recording=${recording}`, {
      headers: { authorization: `Bearer ${token}` },
    })
  expect(await (await play(own!, data.session?.access_token)).text()).toBe('hello')
  expect((await play(foreign!, data.session?.access_token)).status).toBe(404)
  expect((await play(own!)).ok).toBe(false)
})
