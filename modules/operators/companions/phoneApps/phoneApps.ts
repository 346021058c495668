/*
 * Describes the acts on phone apps and translates them twice: `requestFor` makes the body that is
 * sent, and `tellAction` makes the toast once the answer is there. Both branch on the `kind` of
 * the action, so a new kind needs a place in each of them.
 */
import type { Toast } from '~/shared/ui/showToast'

export type PhoneApp = { id: string; organization_id: string; name: string }
export type Bundle = { version: string; channel_name?: string; created_at?: string; is_active?: boolean }

/**
 * A deploy carries its bundle and a rollback its channel; the two ways of publishing need nothing
 * more.
 */
export type OtaAction =
  | { kind: 'publish_fleet' }
  | { kind: 'publish' }
  | { kind: 'deploy'; bundle: Bundle }
  | { kind: 'rollback'; channel: string }

/**
 * The list of bundles groups by this default and a deploy sends it, so a bundle goes to the
 * channel under which it is shown.
 */
export const usualChannel = 'production'

/** What is sent for an act on the chosen application. */
export function requestFor(action: OtaAction, app: PhoneApp | undefined): object {
  // This stands before the check for an app because it concerns all of them. Every act below it
  // needs one.
  if (action.kind === 'publish_fleet') return { action: 'publish_fleet' }
  if (!app) throw new Error('No app selected')
  if (action.kind === 'publish') return { action: 'publish', app_id: app.id }
  const place = { organization_id: app.organization_id, app_id: app.id }
  if (action.kind === 'rollback') return { action: 'rollback', ...place, channel_name: action.channel }
  // A bundle with version 1.2 and no channel is sent with 'production'; a named channel is sent as
  // it is.
  const { version, channel_name = usualChannel } = action.bundle
  return { action: 'deploy', ...place, version, channel_name }
}

type FleetResult = { name: string; success: boolean; error?: string }
type Words = (key: string, english: string, values?: Record<string, string | number>) => string

/** What became of it. Of many applications those are named that did not start. */
export function tellAction({ kind }: OtaAction, results: FleetResult[] = [], t: Words): Toast {
  if (kind === 'publish')
    return { title: t('admin:otaUpdates.published', 'OTA update publishing — live in ~5 minutes') }
  if (kind === 'deploy')
    return { title: t('admin:otaUpdates.deployed', 'Bundle deployed — devices pick it up on next launch') }
  if (kind === 'rollback')
    return { title: t('admin:otaUpdates.rolledBack', 'Channel rolled back to the previous bundle') }
  // Only publishing to all reaches this point, and only here do the results matter. Three results
  // with one failure give `ok` 2 and the title "2/3 apps dispatched", followed by the name and
  // error of the failed one.
  const failed = results.filter(({ success }) => !success)
  const ok = results.length - failed.length
  if (failed.length === 0)
    return {
      title: t(
        'admin:otaUpdates.fleetPublished',
        'Fleet publish started for {{count}} apps — bundles go live as each build finishes (~5 min)',
        { count: ok },
      ),
    }
  const names = failed.map(({ name, error }) => `${name} (${error})`).join('; ')
  return {
    kind: 'error',
    duration: 15_000,
    title: t('admin:otaUpdates.fleetPartial', '{{ok}}/{{total}} apps dispatched. Failed: {{names}}', {
      ok,
      total: results.length,
      names,
    }),
  }
}
