import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { inOrder, listPageQuery } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { buildSearchFilter } from '~/shared/records/searchFilter'

/** These lists belong to no workspace. */
export const platform = 'platform'

/** Every list that shows workspaces to the people who run the platform. */
export const workspaceLists = [
  'super-admin-workspaces-full',
  'super-admin-directory-page',
  'super-admin-directory-summary',
  'super-admin-directory-pool',
  'tenant-detail-workspace',
  'platform-counts',
]

const searched = (search: string) => buildSearchFilter(search, { columns: ['name', 'slug'] })

export const workspacesPageQuery = (state: ListState) =>
  listPageQuery('super-admin-workspaces-full', platform, state, () => {
    let found = backendClient
      .from('workspaces')
      .select(
        'id, name, slug, platform_domain, subdomain_suffix, is_enterprise, is_suspended, brand_logo_url, brand_favicon_url, created_at, created_via, app_flavor_label, created_store_app_key, substance:workspace_substance(summary, total, trend, refreshed_at), memberships(count)',
      )
      .is('deleted_at', null)
      .is('memberships.is_live', true)
    if (state.filters.state?.[0] === 'suspended') found = found.eq('is_suspended', true)
    const words = searched(state.search)
    if (words) found = found.or(words)
    return inOrder(found, state.sort)
  })

export type ListedWorkspace = AnswerOf<typeof workspacesPageQuery>['data'][number]

/** One workspace with all that its record shows. */
export const workspaceRecordQuery = (id: string) =>
  queryOptions({
    queryKey: ['tenant-detail-workspace', id],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('workspaces')
        .select('*, substance:workspace_substance(summary, total, trend, refreshed_at), memberships(count)')
        .eq('id', id)
        .is('memberships.is_live', true)
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      return data
    },
    enabled: id !== '',
  })

export type WorkspaceRecord = NonNullable<AnswerOf<typeof workspaceRecordQuery>>

export const deletedPageQuery = (state: ListState) =>
  listPageQuery('super-admin-deleted', platform, state, () => {
    let found = backendClient
      .from('workspaces')
      .select('id, name, slug, deleted_at, deleted_by, deletion_reason, created_at, memberships(count)')
      .not('deleted_at', 'is', null)
      .is('memberships.is_live', true)
    const words = searched(state.search)
    if (words) found = found.or(words)
    return inOrder(found, state.sort === '-created_at' ? '-deleted_at' : state.sort)
  })

export type DeletedWorkspace = AnswerOf<typeof deletedPageQuery>['data'][number]

/** People whose accounts are deleted or deactivated, the newest first. */
export const endedAccountsQuery = queryOptions({
  queryKey: ['super-admin-deleted-users'],
  queryFn: async ({ signal }) => {
    const accounts = backendClient
      .from('profiles')
      .select('user_id, email, display_name, status, created_at, last_seen_at, avatar_url')
      .in('status', ['deleted', 'deactivated'])
    const { data } = await accounts
      .order('created_at', { ascending: false })
      .limit(1000)
      .abortSignal(signal)
      .throwOnError()
    return data
  },
})
