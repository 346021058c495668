/*
 * Lets an operator pick one preset and applies it to a list of workspaces in a single backend
 * call. The options come from the presets query and the choice sits in local state; the statuses
 * that come back are condensed into one toast, after which the dialog closes and the workspace
 * data is refreshed.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { presetsQuery, presetWords } from '~/modules/operators/services/beginnings/presetsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { presetSummary } from './presets'
import { useWorkspaceRefresh } from './useWorkspaceActions'

/** Gives the apps of a preset to all chosen workspaces at once. */
export function PresetDialog({ workspaces, onClose }: { workspaces: { id: string }[]; onClose: () => void }) {
  const { t } = useTranslation('admin')
  const [key, setKey] = useState<string | null>(null)
  // Until the presets have arrived the list is empty, so key stays null and the button stays
  // disabled.
  const { data: presets = [] } = useQuery(presetsQuery)
  const options = presets.map((preset) => ({ value: preset.preset_key, label: presetWords(preset, t).name }))
  const refresh = useWorkspaceRefresh()
  const apply = useMutation({
    mutationFn: async (p_preset_key: string) => {
      const wish = { p_workspace_ids: workspaces.map(({ id }) => id), p_preset_key }
      // throwOnError turns an error in the answer into a rejection. Without it the mutation would
      // count as successful and onSuccess would run without results.
      return (await backendClient.rpc('apply_preset_to_workspaces', wish).throwOnError()).data
    },
    meta: { failureTitle: t('presets.notApplied', 'The preset could not be applied') },
    // The name is looked up by the key that was sent, not by the current selection, which can
    // change while the call runs. Closing comes before the refresh, so nobody waits for the list
    // to reload.
    onSuccess: async (results, chosen) => {
      const statuses = results.map(({ status }) => status)
      const name = options.find(({ value }) => value === chosen)?.label ?? chosen
      showToast({ title: presetSummary(name, workspaces.length, statuses, t) })
      onClose()
      await refresh()
    },
  })
  return (
    <Dialog
      size="sm"
      title={t('presets.apply', 'Apply preset')}
      text={t('presets.applyText', 'Apps that a preset lacks are switched off. Core apps stay on.')}
      onClose={onClose}
      action={{
        label: t('presets.apply', 'Apply preset'),
        onClick: () => key && apply.mutate(key),
        loading: apply.isPending,
        disabled: key === null,
      }}
    >
      <Select label={t('presets.choose', 'Preset')} options={options} value={key} onChange={setKey} />
    </Dialog>
  )
}
