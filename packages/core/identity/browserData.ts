import type { TextStore } from '~/packages/db/textStore'

/** Whose data the browser holds, so that the next person never meets it. */
const ownerKey = 'zorvex:browser_owner'
const signedOutKey = 'zorvex:logged_out_at'

/**
 * What stays when a person leaves, by how the names begin. All else goes, so that nobody has to remember it here: data of
 * customers, drafts, what was looked for. So this list names only what tells of nobody, what its owner alone is shown, and
 * work that is not sent yet.
 */
const stays = {
  local: [
    // Of the device: how it looks, how wide things are, which till stands beside it.
    'zorvex-theme',
    'hub-language',
    'zorvex-region',
    'zorvex:installed',
    'zorvex:left_phone_token',
    '__ota_install_guard_done',
    'zorvex:panel',
    'zorvex:room:',
    'zorvex:file_side',
    'zorvex:wiki-panel',
    'zorvex:mail-list-width',
    'zorvex-film-timeline',
    'canvas-',
    'zorvex:photo-',
    'media-device-preferences',
    'zorvex:order-sounds',
    'zorvex:shop:till:',
    'zorvex:shop:venue:',
    // What a guest has chosen in a shop.
    'zorvex:guest-cart:',
    'portal-cart-',
    'portal-order-',
    // Ways in: sessions, which signing out ends by itself, and whom the next sign-in is for.
    'sb-',
    'omnar_session',
    'omnar_tokens',
    'omnar_app_tokens',
    'sso_',
    'pending_invite',
    'invitation_redirect',
    'onboarding_brand',
    'zorvex:onboarding_flow:',
    'zorvex-affiliate',
    'zorvex:sign_in_providers',
    signedOutKey,
    // Under the id of a person, who alone is shown them.
    'zorvex:view:',
    'zorvex:hidden_columns:',
    'zorvex:column_widths:',
    'zorvex:home_deal_sort:',
    'zorvex:welcome:',
    'zorvex:password_prompt:',
    'zorvex:visit:',
    'zorvex:workspace_draft:',
  ],
  tab: ['zorvex_', 'zorvex:window_app', 'zorvex:started', 'omnar_app_token_', 'sso_', 'oauth_redirect', 'signup_brand'],
  /** Changes and recordings on their way to the server, each sent and shown for its owner only. */
  databases: ['zorvex-offline', 'zorvex-recordings'],
  files: ['recording-'],
}

const isGone = (key: string, staying: string[]) => !staying.some((start) => key.startsWith(start))

/** For a tab that stays open when the person leaves in another one. */
export function clearTab(tab: TextStore): void {
  for (const key of tab.keys().filter((name) => isGone(name, stays.tab))) tab.remove(key)
}

/** Settled once no page holds the database open, or after an answer that it can't be deleted. */
const deleteDatabase = (databases: IDBFactory, name: string) =>
  new Promise<void>((resolve) => {
    const request = databases.deleteDatabase(name)
    request.onsuccess = request.onerror = request.onblocked = () => resolve()
  })

/** Such as films that were exported, but not saved yet. */
async function deleteFiles(): Promise<void> {
  const folder = await navigator.storage.getDirectory()
  const names: string[] = []
  for await (const name of (folder as typeof folder & { keys: () => AsyncIterable<string> }).keys()) names.push(name)
  const gone = names.filter((name) => isGone(name, stays.files))
  await Promise.allSettled(gone.map((name) => folder.removeEntry(name, { recursive: true })))
}

/** Takes away what the signed-in person left in the browser: its texts at once, databases and files a moment later. */
export async function clearPersonalData(
  local: TextStore,
  tab: TextStore,
  databases: IDBFactory | undefined,
): Promise<void> {
  for (const key of local.keys().filter((name) => isGone(name, stays.local))) local.remove(key)
  clearTab(tab)
  const files = deleteFiles().catch(() => undefined)
  try {
    const names = (await databases?.databases())?.map(({ name = '' }) => name) ?? []
    await Promise.all(
      names.filter((name) => isGone(name, stays.databases)).map((name) => deleteDatabase(databases!, name)),
    )
  } catch {
    // A browser without databases holds nothing to delete.
  }
  await files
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
