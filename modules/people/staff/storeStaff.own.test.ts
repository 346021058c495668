import { expect, it, vi } from 'vitest'
import { storeStaff } from './storeStaff'

const { changed } = vi.hoisted(() => ({ changed: vi.fn() }))
vi.mock('~/packages/db/backendClient', () => ({
  backendClient: {
    from: () => ({ upsert: async () => ({ error: null }) }),
    rpc: async (_: string, { p_changes }: { p_changes: unknown[] }) => {
      changed(...p_changes)
      return { error: null }
    },
  },
}))

it('links managers of the same file, and names those who are nowhere', async () => {
  const person = (id: string, leader: string) => ({
    line: 2,
    leader,
    person: { id, legal_name: id, email: `${id}@kiln.example` },
  })
  const people = [
    person('ada', 'bo@kiln.example'),
    person('bo', 'cy@kiln.example'),
    person('di', 'cy@kiln.example'),
    person('ed', ''),
  ]
  const answer = await storeStaff('kiln', people, new Map())
  expect(changed.mock.calls).toEqual([[{ id: 'ada', reports_to: 'bo' }]])
  expect(answer).toEqual({ success: 4, errors: ['No manager cy@kiln.example in the list'] })
})
