/*
 * Changes which apps and menu items a workspace has, and keeps the cache in step. A switch is
 * first written into the cached rows, then sent to the backend app by app; what was not switched
 * is put back, and in the end every list that depends on it is fetched again. Presets run through
 * the same `change` mutation, so they share its notices and its way back.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { logAccountActivity } from '~/packages/core/activity/auditLogs'
import { backendClient } from '~/packages/db/backendClient'
import { refusal } from '~/packages/db/backendError'
import { jsonObject } from '~/packages/db/jsonObject'
import { reasonOf } from '~/shared/notices/reasonOf'
import { changeRow } from '~/shared/records/changeRow'
import { showToast } from '~/shared/ui/showToast'
import { switchInOrder } from './apps'
import { workspaceAppsQuery } from './appsData'

/** Lists that show which apps a workspace has. */
const touched = (workspaceId: string) => [
  ['workspace-apps-admin', workspaceId],
  ['omnar-ws-stats', workspaceId],
  ['super-admin-workspaces-full'],
  ['omnar-all-workspaces'],
  ['omnar-context'],
  ['workspace-apps'],
  ['enabled-apps', workspaceId],
  ['tenant-detail-workspace', workspaceId],
]

/**
 * One wish covers all its ids with the same direction. `mayEndCore` counts as false when left out,
 * and `items` only alters the wording of the success notice.
 */
type Wish = {
  ids: string[]
  isOn: boolean
  mayEndCore?: boolean
  /** How many menu items come or go with it. */
  items?: number
}

/** Switches apps of a workspace. Each shows at once, and goes back where the backend refuses. */
export function useAppChanges(workspaceId: string) {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  const { queryKey } = workspaceAppsQuery(workspaceId)

  // A fetch that is still running is cancelled first, or its older answer would overwrite the rows
  // set here. Known apps are patched and missing ones appended, the latter only if the list
  // already has rows. With a row for crm alone, switching on crm and chat patches crm and adds
  // chat.
  async function show(ids: string[], isOn: boolean) {
    await queryClient.cancelQueries({ queryKey })
    queryClient.setQueryData(queryKey, (rows = []) => [
      ...rows.map((row) => (ids.includes(row.app_id) ? { ...row, enabled: isOn } : row)),
      ...ids
        .filter((id) => rows.length > 0 && !rows.some((row) => row.app_id === id))
        .map((app_id) => ({ app_id, enabled: isOn, is_core_app: false, updated_at: new Date().toISOString() })),
    ])
  }

  // Resolves only if the backend answers `allowed: true`. A refusal arrives as a normal answer and
  // not as an error, so it is turned into a throw here; otherwise `switchInOrder` would count the
  // app as done. The message is the first non-empty text of `detail` and `reason`, else 'Not
  // allowed'.
  async function toggle(id: string, { isOn, mayEndCore = false }: Wish) {
    const wish = { p_workspace_id: workspaceId, p_app_id: id, p_enabled: isOn, p_allow_core_disable: mayEndCore }
    const answer = jsonObject((await backendClient.rpc('toggle_workspace_app', wish).throwOnError()).data)
    if (answer.allowed === true) return
    const words = [answer.detail, answer.reason].find((text) => typeof text === 'string' && text !== '')
    throw refusal(typeof words === 'string' ? words : 'Not allowed')
  }

  const withItems = (isOn: boolean, count: number) =>
    isOn
      ? t('apps.enabledItems', {
          count,
          defaultValue_one: 'Enabled app — {{count}} menu item unlocked',
          defaultValue_other: 'Enabled app — {{count}} menu items unlocked',
        })
      : t('apps.disabledItems', {
          count,
          defaultValue_one: 'Disabled app — {{count}} menu item hidden',
          defaultValue_other: 'Disabled app — {{count}} menu items hidden',
        })

  const change = useMutation({
    mutationFn: async (wish: Wish) => {
      const { ids, isOn } = wish
      await show(ids, isOn)
      const { done, failure } = await switchInOrder(ids, (id) => toggle(id, wish))
      // Apps switched before the failure stay switched. If c fails out of a, b, c, d, then `done`
      // is a and b, and only c and d go back. Going back means `!isOn`, so callers must pass only
      // ids that were in the opposite state before.
      if (failure) {
        await show(
          ids.filter((id) => !done.includes(id)),
          !isOn,
        )
        // Thrown again so that `onError` shows the notice and a waiting `applyPreset` stops.
        throw failure
      }
      const isOne = ids.length === 1
      // Not awaited, so the success notice does not wait for the log entry.
      void logAccountActivity(backendClient, {
        action: 'workspace_app_toggled',
        resource: 'workspace_app',
        targetTenant: workspaceId,
        details: {
          ...(isOne ? { app_id: ids[0]! } : { app_ids: ids }),
          enabled: isOn,
          mode: isOne ? 'single' : 'bulk',
        },
      })
    },
    meta: { tellsFailure: true },
    onSuccess: (_, { ids, isOn, items = 0 }) =>
      showToast({
        title:
          items > 0
            ? withItems(isOn, items)
            : isOn
              ? t('apps.enabled', {
                  count: ids.length,
                  defaultValue_one: 'Enabled app',
                  defaultValue_other: 'Enabled {{count}} apps',
                })
              : t('apps.disabled', {
                  count: ids.length,
                  defaultValue_one: 'Disabled app',
                  defaultValue_other: 'Disabled {{count}} apps',
                }),
      }),
    onError: (error, { ids, isOn }) => {
      const title =
        ids.length === 1
          ? t('apps.failed', 'Failed to toggle app')
          : isOn
            ? t('apps.notEnabled', 'Failed to enable apps')
            : t('apps.notDisabled', 'Failed to disable apps')
      showToast({ kind: 'error', title, text: reasonOf(error) })
    },
    // Runs after success and failure alike, so the rows guessed in `show` give way to what the
    // backend holds. The mutation stays pending until the lists in use are fetched again.
    onSettled: () => Promise.all(touched(workspaceId).map((key) => queryClient.invalidateQueries({ queryKey: key }))),
  })

  async function savePreset(key: string) {
    await changeRow('workspaces', workspaceId, { applied_preset_key: key })
    await queryClient.invalidateQueries({ queryKey: ['tenant-detail-workspace', workspaceId] })
  }
  return {
    change,
    savePreset,
    /** Both halves of a preset. Where one stops the other does not run, and nothing is recorded. */
    applyPreset: useMutation({
      // The halves run in turn, enabling first, and an empty one is skipped so that no notice
      // speaks of 0 apps. If the second half fails, the apps enabled by the first stay on. Neither
      // half sets `mayEndCore`, so core apps are not allowed to end this way.
      mutationFn: async ({ key, enable, disable }: { key: string; enable: string[]; disable: string[] }) => {
        if (enable.length > 0) await change.mutateAsync({ ids: enable, isOn: true })
        if (disable.length > 0) await change.mutateAsync({ ids: disable, isOn: false })
        await savePreset(key)
      },
      // Each half tells of its own failure.
      meta: { tellsFailure: true },
    }),
    saveItems: useMutation({
      // All changes go in one call. Waiting for the hidden items to reload means that the success
      // notice comes after the fresh list.
      mutationFn: async (changes: { nav_item_id: string; enabled: boolean }[]) => {
        const wish = { p_workspace_id: workspaceId, p_changes: changes }
        await backendClient.rpc('set_workspace_nav_items', wish).throwOnError()
        await queryClient.invalidateQueries({ queryKey: ['workspace-nav-items-admin', workspaceId] })
      },
      meta: { failureTitle: t('apps.itemsFailed', 'Failed to save menu changes') },
      onSuccess: (_, changes) =>
        showToast({
          title: t('apps.itemsSaved', {
            count: changes.length,
            defaultValue_one: 'Saved {{count}} menu item change',
            defaultValue_other: 'Saved {{count}} menu item changes',
          }),
        }),
    }),
  }
}
