import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { refusedWords } from '~/packages/db/backendError'
import { callFunction } from '~/packages/db/callFunction'
import { jsonObject } from '~/packages/db/jsonObject'
import { listPageQuery } from '~/shared/records/listPageQuery'
import { orderBy, type ListState } from '~/shared/records/recordList'
import { buildSearchFilter } from '~/shared/records/searchFilter'
import type { Deletion, ProfileField } from './accounts'

/** Every list that shows accounts. */
export const accountLists = ['omnar-all-users', 'account-figures', 'platform-counts']

const columns =
  'id:user_id, user_id, email, display_name, first_name, last_name, avatar_url, phone, job_title, company, department, timezone, locale, preferred_currency, bio, website_url, linkedin_url, twitter_url, instagram_url, facebook_url, meeting_link, signature, created_at, last_seen_at, memberships(workspace_id)'

const accounts = () =>
  backendClient.from('profiles').select(columns).or('status.is.null,status.neq.deleted').is('memberships.left_at', null)

export const accountsPageQuery = (state: ListState) =>
  listPageQuery('omnar-all-users', 'platform', state, () => {
    const words = buildSearchFilter(state.search, { columns: ['email', 'display_name'] })
    const found = words ? accounts().or(words) : accounts()
    return found.order(...orderBy(state.sort)).order('user_id')
  })

export type Account = AnswerOf<typeof accountsPageQuery>['data'][number]

export const accountQuery = (id: string) =>
  backendQuery(['omnar-all-users', 'one', id], () => accounts().eq('user_id', id))

export const accountFiguresQuery = queryOptions({
  queryKey: ['account-figures'],
  queryFn: async ({ signal }) => {
    const { data } = await backendClient.rpc('account_figures').abortSignal(signal).throwOnError()
    return jsonObject(data) as Record<'all' | 'new' | 'active' | 'never', number>
  },
})

/** What goes with some accounts: their workspaces, and how many other people work there. */
export function ownedWorkspacesQuery(users: Pick<Account, 'user_id'>[]) {
  const ids = users.map(({ user_id }) => user_id)
  const asked = () => backendClient.rpc('workspaces_of_accounts', { p_user_ids: ids })
  // Somebody may have joined since the question was last asked.
  return backendQuery(['omnar-all-users', 'owned', ...ids], asked, { staleTime: 0 })
}

export const sendMagicLink = (user: Pick<Account, 'user_id'>) =>
  callFunction('admin-reset-password', { action: 'send_magic_link', userId: user.user_id })

type Going = {
  /** Of the workspaces that go along: the server deletes none in which others work without its name. */
  names: string[]
}

export const deleteUserAccount = ({ email, names }: Pick<Account, 'email'> & Going) =>
  callFunction('admin-user-lifecycle', { action: 'delete-user', email, names })

async function tryToDelete({ email }: Pick<Account, 'email'>, names: string[]): Promise<Deletion> {
  if (!email) return { email: '', ok: false, error: 'missing email' }
  try {
    const { authDeleted, errors } = await deleteUserAccount({ email, names })
    return { email, ok: authDeleted, error: errors.join('; ') }
  } catch (error) {
    return { email, ok: false, error: refusedWords(error, 'unknown error') }
  }
}

/** Deletes accounts one after the other, whatever becomes of the others. The results stand in the order of the accounts. */
export async function deleteUsersInBulk({
  users,
  names,
}: Going & { users: Pick<Account, 'email'>[] }): Promise<Deletion[]> {
  const results: Deletion[] = []
  // oxlint-disable-next-line no-await-in-loop -- the database deletes one at a time
  for (const user of users) results.push(await tryToDelete(user, names))
  return results
}

/** The rules are those of one's own profile. */
export const saveUserProfile = (
  { user_id }: Pick<Account, 'user_id'>,
  profile_updates: Partial<Record<ProfileField, string | null>>,
) => callFunction('omnar-sdk-profile-update', { user_id, profile_updates })
