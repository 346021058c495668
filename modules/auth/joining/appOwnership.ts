import { backendClient } from '~/packages/db/backendClient'

export type OwnerInvitation = { id: string; app_id: string; role: string }

export type OwnerOffers = {
  /** Invitations to the person's address. */
  invitations: OwnerInvitation[]
  /** Apps that list the person already and wait for a yes. */
  listed: { id: string; app_id: string; role: string }[]
  appNames: Record<string, string | undefined>
}

/** The apps that a person is asked to answer for. */
export async function readOwnerOffers(userId: string, email: string): Promise<OwnerOffers> {
  const columns = 'id, app_id, role'
  const [invitations, listed] = await Promise.all([
    backendClient
      .from('tervo_po_invitations')
      .select(columns)
      .ilike('email', email.replace(/[\\%_]/g, '\\$&'))
      .is('accepted_at', null)
      .throwOnError(),
    backendClient.from('tervo_app_owners').select(columns).eq('user_id', userId).eq('status', 'invited').throwOnError(),
  ])
  const ids = [...invitations.data, ...listed.data].map((offer) => offer.app_id)
  const apps = await backendClient.from('app_registry').select('id, name').in('id', ids).throwOnError()
  const appNames = Object.fromEntries(apps.data.map(({ id, name }) => [id, name]))
  return { invitations: invitations.data, listed: listed.data, appNames }
}

const now = () => new Date().toISOString()

/** Says yes for the apps that list the person already, and answers how many those were. */
export async function acceptInvitedAppOwnerships(userId: string): Promise<number> {
  const answer = { status: 'active', accepted_at: now() }
  const rows = backendClient.from('tervo_app_owners').update(answer).eq('user_id', userId).eq('status', 'invited')
  return (await rows.select('id').throwOnError()).data.length
}

/** Takes up invitations. What an owner may do in an app stays as it was. */
export async function acceptProductOwnerInvitations(userId: string, invitations: OwnerInvitation[]): Promise<number> {
  if (invitations.length === 0) return 0
  const owners = invitations.map(({ app_id, role }) => ({
    app_id,
    user_id: userId,
    role,
    status: 'active',
    accepted_at: now(),
  }))
  const made = await backendClient
    .from('tervo_app_owners')
    .upsert(owners, { onConflict: 'app_id,user_id' })
    .select('id')
    .throwOnError()
  await backendClient
    .from('tervo_po_invitations')
    .update({ accepted_at: now(), accepted_by: userId })
    .in(
      'id',
      invitations.map(({ id }) => id),
    )
    .throwOnError()
  return made.data.length
}
