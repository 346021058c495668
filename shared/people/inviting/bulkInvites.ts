import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { errorMessageOf } from '~/packages/db/backendError'

export type Person = { email: string; name?: string | null; role: string; custom_role_id?: string | null }

/** The reason is `member` for who is on the team already, `limit` once no more may go out, `offline` without a connection, else what the backend said. */
export type Uninvited = { person: Person; reason: string }

export type BulkInvites = {
  status: 'sending' | 'done'
  total: number
  sent: number
  failed: Uninvited[]
}

type Invite = (person: Person) => Promise<{ invitations: unknown[]; kept: string[] }>

/** Invites one after the other and tells of each step. A failure stops nobody but the one it is about. */
export async function sendBulkInvites(
  people: Person[],
  invite: Invite,
  tell: (state: BulkInvites) => void,
): Promise<BulkInvites> {
  let state: BulkInvites = { status: 'sending', total: people.length, sent: 0, failed: [] }
  const add = (change: Partial<BulkInvites>) => {
    state = { ...state, ...change }
    tell(state)
  }
  add({})
  for (const [index, person] of people.entries()) {
    try {
      const { invitations, kept } = await invite(person)
      if (kept.length > 0) {
        // Nobody after them could be invited either.
        add({ failed: [...state.failed, ...people.slice(index).map((one) => ({ person: one, reason: 'limit' }))] })
        break
      }
      if (invitations.length > 0) add({ sent: state.sent + 1 })
      else add({ failed: [...state.failed, { person, reason: 'member' }] })
    } catch (error) {
      add({
        failed: [...state.failed, { person, reason: isNetworkFailure(error) ? 'offline' : errorMessageOf(error) }],
      })
    }
  }
  add({ status: 'done' })
  return state
}
