import { beforeAll, expect, it, vi } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { setOmnarSession } from '~/packages/db/sessionStore'
import { member } from '~/tools/testPeople'
import { subscribePresence } from './presence'

const place = crypto.randomUUID()
let workspace = ''
const password = process.env.SAMPLE_PASSWORD ?? ''
beforeAll(async () => {
  const { data } = await backendClient.auth.signInWithPassword({ email: 'aiko@halden.example', password })
  workspace = data.user!.app_metadata.tenant_id
  setOmnarSession({ user_id: 'aiko', omnar_access_token: data.session!.access_token, tenant_id: workspace })
})

it('tells several parts of a page who is there, over one channel that ends with the last of them', async () => {
  const jonas = await member('jonas')
  const his = jonas.channel(`presence:${workspace}:${place}`, { config: { private: true, presence: { key: 'jonas' } } })
  const first = vi.fn()
  const second = vi.fn()
  const one = subscribePresence(place, 'aiko', first)
  his
    .on('presence', { event: 'sync' }, () => undefined)
    .subscribe((status) => {
      if (status === 'SUBSCRIBED') void his.track({ user_id: 'jonas' })
    })
  await vi.waitFor(() => expect(first).toHaveBeenLastCalledWith(new Set(['aiko', 'jonas'])), 4000)

  const two = subscribePresence(place, 'aiko', second)
  expect(second).toHaveBeenCalledWith(new Set(['aiko', 'jonas']))
  expect(backendClient.getChannels()).toHaveLength(1)
  one.release()
  two.release()
  await vi.waitFor(() => expect(Object.keys(his.presenceState())).toEqual(['jonas']), 4000)
  await jonas.removeAllChannels()
})
