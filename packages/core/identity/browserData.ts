import type { TextStore } from '~/packages/db/textStore'

/** Whose data the browser holds, so that the next person never meets it. */
const ownerKey = 'zorvex:browser_owner'
const signedOutKey = 'zorvex:logged_out_at'

const personalKeys = [
  'ws_ever_loaded',
  'zorvex:recent-pages',
  'nuvett-recent-actions',
  'nuvett_detected_location',
  'cached_current_workspace',
  'hub_workspace_id',
  'omnar_context_cache',
  'zorvex:my_workspaces',
  'zorvex:first_questions',
  'zorvex:last_created',
  'zorvex:announcements',
  'zorvex:push',
  'zorvex:brand',
  'zorvex:brand_slug',
  'zorvex:brand_theme',
  'zorvex:current_brand',
  'zorvex:browser_secret',
  'zorvex:formats',
  'zorvex:diagram_items',
  'zorvex:local_brand_kits',
  ownerKey,
]
const personalPrefixes = [
  'recent-search',
  'recent_search',
  'recent-routes',
  'recent_routes',
  'zorvex:recent',
  'zorvex:ask:',
  'zorvex:ad_',
  'zorvex:brain-setup',
  'zorvex:calendar',
  'zorvex:campaign',
  'zorvex:chat',
  'zorvex:comment:',
  'zorvex:mail',
  'zorvex:company:',
  'zorvex:hr_company:',
  'zorvex:opening:',
  'zorvex:override',
  'zorvex:projects',
  'zorvex:sale:',
  'zorvex:shared-design',
  'zorvex:shop:',
  'zorvex:short-post:',
  'zorvex:ticket-reply',
  'viewingAs',
]
const personalTabKeys = [
  'ws_ever_loaded',
  'workspace_switching_intent',
  'auth_launch_redirect_done',
  'support_view_session',
  'zorvex:first_page',
  'zorvex:dismissed_announcements',
  'zorvex:connection_from',
]
const personalDatabases = [
  'zorvex-signed-urls',
  'zorvex-film-frames',
  'vantle-signed-urls',
  'zorvex-image-cache',
  'vantle-image-cache',
  'pdf-thumbnails',
  'design-studio-files',
  'vantle-catalog',
  'zorvex-chat-files',
  'zorvex-merge-tables',
]

/** Takes away what the signed-in person left in the browser. */
export function clearPersonalData(local: TextStore, tab: TextStore, databases: IDBFactory | undefined): void {
  const isPersonal = (key: string) => personalPrefixes.some((prefix) => key.startsWith(prefix))
  for (const key of [...personalKeys, ...local.keys().filter(isPersonal)]) local.remove(key)
  for (const key of [...personalTabKeys, ...tab.keys().filter(isPersonal)]) tab.remove(key)
  for (const name of personalDatabases) {
    try {
      databases?.deleteDatabase(name)
    } catch {
      // A browser without databases holds nothing to delete.
    }
  }
}

/** Whether the browser still holds another person's data. */
export function isSomeoneElse(userId: string, local: TextStore): boolean {
  const owner = local.get(ownerKey)
  return owner !== null && owner !== userId
}

export function keepOwner(userId: string, local: TextStore): void {
  if (local.get(ownerKey) !== userId) local.set(ownerKey, userId)
}

export function markSignedOut(local: TextStore, now: Date): void {
  local.set(signedOutKey, String(now.getTime()))
}

export function forgetSignOut(local: TextStore): void {
  local.remove(signedOutKey)
}

/** Whether the last person left by signing out, and nobody has signed in since. */
export const hasSignedOut = (local: TextStore): boolean => local.get(signedOutKey) !== null

/** For ten seconds after signing out no leftover token signs the browser in again. */
export function hasJustSignedOut(local: TextStore, now: Date): boolean {
  const time = Number(local.get(signedOutKey) ?? 0)
  return time > 0 && now.getTime() - time < 10_000
}
