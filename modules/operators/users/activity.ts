/*
 * Merges two activity tables into one feed with the latest entry first. Rows from either table go
 * through `entryOf`, which gives them one shape, and `source` keeps where they came from. The
 * tables at the end put an entry into words: `activityWords` by its action, and `aboutOf` by what
 * its details hold.
 */
import { queryOptions } from '@tanstack/react-query'
import { text, type Text } from '~/packages/core/text'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, type JsonObject } from '~/packages/db/jsonObject'

/**
 * `target_tenant` and `resource` are filled only from the rows of `acc_activity_log`; entries of
 * 'platform_user' have null in both.
 */
export type PlatformActivityEntry = {
  id: string
  created_at: string
  action: string
  actor_email: string | null
  target_user_id: string | null
  target_tenant: string | null
  resource: string | null
  details: JsonObject
  source: 'platform_user' | 'acc'
}

/**
 * The first limit holds for each table, the second for the merged feed: 100 and 80 rows make 180,
 * of which the latest 150 stay.
 */
const [mostRead, mostShown] = [100, 150]
/**
 * Turns an empty string, a number or a missing value into null. `aboutOf` counts on that to move
 * on to the next candidate: an empty email beside the workspace name "Halden" gives "Halden".
 */
const wordOf = (value: unknown) => (typeof value === 'string' && value ? value : null)

type Row = Pick<PlatformActivityEntry, 'id' | 'created_at' | 'action'> & { details: Json }

/**
 * The type of `more` makes each caller supply the fields in which the tables differ. `actor_email`
 * is left out of it, because for both tables it is read from the details.
 */
const entryOf = (row: Row, more: Omit<PlatformActivityEntry, keyof Row | 'actor_email'>): PlatformActivityEntry => {
  const details = jsonObject(row.details)
  const { id, created_at, action } = row
  return { id, created_at, action, details, actor_email: wordOf(details.actor_email), ...more }
}

/** What was done to accounts and workspaces, the latest first. */
export async function loadPlatformActivityFeed(signal?: AbortSignal): Promise<PlatformActivityEntry[]> {
  const newest = { ascending: false }
  const accounts = backendClient.from('platform_user_activity').select('id, created_at, action, user_id, details')
  const places = backendClient
    .from('acc_activity_log')
    .select('id, created_at, action, target_user_id, target_tenant, resource, details')
  // Both tables are read at the same time, but they fail differently. An error in the first
  // rejects the whole feed; one in the second leaves `also.data` null, and the feed then shows the
  // first table alone.
  const [done, also] = await Promise.all([
    accounts.order('created_at', newest).limit(mostRead).abortSignal(signal!).throwOnError(),
    places.order('created_at', newest).limit(mostRead).abortSignal(signal!),
  ])
  const entries = [
    ...done.data.map((row) =>
      entryOf(row, { target_user_id: row.user_id, target_tenant: null, resource: null, source: 'platform_user' }),
    ),
    ...(also.data ?? []).map((row) => {
      const { target_user_id, target_tenant, resource } = row
      return entryOf(row, { target_user_id, target_tenant, resource, source: 'acc' })
    }),
  ]
  // Compares points in time and not text, so the way a timestamp is written doesn't matter. The
  // cut has to come after the sorting, or it would drop rows of the second table whatever their
  // age.
  return entries.toSorted((a, b) => Date.parse(b.created_at) - Date.parse(a.created_at)).slice(0, mostShown)
}

export const activityQuery = queryOptions({
  queryKey: ['platform-activity'],
  // Passing the signal on lets the query client cancel both requests when the result is no longer
  // wanted.
  queryFn: ({ signal }) => loadPlatformActivityFeed(signal),
})

/**
 * Looked up by `action`. The type promises a text for any string, yet an action that isn't listed
 * gives undefined.
 */
export const activityWords: Record<string, Text> = {
  account_deleted: text('admin:activity.accountDeleted', 'Deleted an account'),
  password_reset_email_sent: text('admin:activity.passwordMail', 'Sent a password mail'),
  nav_permissions_updated: text('admin:activity.sections', 'Changed which sections somebody sees'),
  role_permissions_updated: text('admin:activity.rights', 'Changed the rights of a role'),
  role_config_updated: text('admin:activity.role', 'Changed the name or description of a role'),
  operator_role_changed: text('admin:activity.operatorRole', 'Gave an operator another role'),
  operator_added: text('admin:activity.operatorAdded', 'Made somebody an operator'),
  operator_removed: text('admin:activity.operatorRemoved', 'Took an operator’s access away'),
  workspace_suspended: text('admin:activity.suspended', 'Suspended a workspace'),
  workspace_reactivated: text('admin:activity.reactivated', 'Reactivated a workspace'),
  automations_paused: text('admin:activity.automationsPaused', 'Paused automations'),
  automations_resumed: text('admin:activity.automationsResumed', 'Let automations go on'),
  workspace_deleted: text('admin:activity.workspaceDeleted', 'Deleted a workspace'),
}

/** Whom or what it was done to, as far as the entry says so. */
export const aboutOf = ({ details }: PlatformActivityEntry): string | null =>
  [details.email, details.workspace_name, details.label, details.name, details.role].map(wordOf).find(Boolean) ?? null
