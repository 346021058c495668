import { beforeAll, expect, it, vi } from 'vitest'
import { frameAnswer } from '~/packages/core/workspace/frameAnswer'
import { backendClient } from '~/packages/db/backendClient'
import { newTeam } from '~/tools/testPeople'
import { onHubChange } from './hubListeners'
import { ownChange } from './ownChanges'
import { watchRealtimeHealth } from './realtimeHealth'
import { watchRows } from './watchRows'

const team = await newTeam('owner', 'admin')
const { workspaceId } = team
const { owner, admin } = team.people
const filter = `workspace_id=eq.${workspaceId}`
const company = () => ({ id: crypto.randomUUID(), workspace_id: workspaceId, name: 'Nordhem Living' })

beforeAll(() => backendClient.auth.signInWithPassword({ email: owner.email, password: owner.password }))

it("tells of a colleague's changes once, and of one's own only to who asks for every row", async () => {
  const onChange = vi.fn()
  const heard: string[] = []
  const onEvent = (event: Event) => heard.push((event as CustomEvent).detail.new.name)
  window.addEventListener('hub_companies-changed', onEvent)
  const forget = onHubChange(workspaceId, () => {
    throw new Error('This listener is broken')
  })
  vi.spyOn(console, 'error').mockReturnValue()
  const tables = ['hub_companies', 'hub_deals'].map((table) => ({ table, filter }))
  // Lists may have been read by now, and nobody listens yet.
  await admin.client.from('hub_companies').insert(company()).throwOnError()
  const stop = watchRows(workspaceId, tables, onChange)
  await vi.waitFor(() => expect(onChange.mock.lastCall?.[0]).toContain('hub_companies'), 10_000)
  expect(heard).toEqual([])
  onChange.mockClear()

  expect(await frameAnswer('mail', workspaceId)).toBe(0)
  await admin.client.from('hub_companies').insert([company(), company()]).throwOnError()
  await vi.waitFor(() => expect(heard).toHaveLength(2), 5000)
  // What the frame has not shown yet may be among the changes.
  expect(await frameAnswer('signings', workspaceId)).toBeUndefined()
  await vi.waitFor(() => expect(onChange.mock.calls).toEqual([[['hub_companies']]]), 5000)

  const insert = backendClient.from('hub_companies').insert(company()).select('id, updated_at').single()
  await ownChange(insert.throwOnError().then(({ data }) => data))
  await vi.waitFor(() => expect(heard).toHaveLength(3), 5000)
  await new Promise((resolve) => setTimeout(resolve, 400))
  expect(onChange).toHaveBeenCalledOnce()

  window.removeEventListener('hub_companies-changed', onEvent)
  forget()
  stop()
  await vi.waitFor(() => expect(backendClient.getChannels()).toEqual([]))

  // Whoever comes back to a workspace may see lists from before.
  onChange.mockClear()
  const clock = vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 60_000)
  const stopAgain = watchRows(workspaceId, tables, onChange)
  await vi.waitFor(() => expect(onChange.mock.calls).toEqual([[['hub_companies', 'hub_deals']]]), 10_000)
  clock.mockRestore()
  stopAgain()
})

it('renews the token of the connection sparingly, and joins again what dropped out', () => {
  vi.useFakeTimers()
  vi.spyOn(console, 'debug').mockReturnValue()
  const channel = (state: string) => ({ topic: state, state, subscribe: vi.fn() }) as never
  const channels = ['joined', 'leaving', 'errored', 'closed'].map(channel) as { subscribe: () => void }[]
  const realtime = { setAuth: vi.fn(async () => {}), getChannels: () => channels as never }
  const onChange = vi.fn()
  const stop = watchRealtimeHealth(realtime, onChange)
  window.dispatchEvent(new Event('online'))
  expect(realtime.setAuth).toHaveBeenCalledTimes(1)
  vi.advanceTimersByTime(1000)
  expect(channels.map(({ subscribe }) => vi.mocked(subscribe).mock.calls.length)).toEqual([0, 0, 1, 1])
  expect(realtime.setAuth).toHaveBeenCalledTimes(2)
  expect(onChange).not.toHaveBeenCalled()
  // Nothing comes through any more, then it does again.
  channels.splice(0, 1)
  vi.advanceTimersByTime(60_000)
  expect(onChange).not.toHaveBeenCalled()
  vi.advanceTimersByTime(120_000)
  channels.push(channel('joined'))
  vi.advanceTimersByTime(60_000)
  expect(onChange.mock.calls).toEqual([[false], [true]])
  stop()
  vi.mocked(realtime.setAuth).mockClear()
  vi.advanceTimersByTime(120_000)
  expect(realtime.setAuth).not.toHaveBeenCalled()
})
