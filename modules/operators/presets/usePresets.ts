/*
 * Gives the preset list its actions: duplicate, switch on, switch off and delete. Each ends in a
 * mutation on app_presets, and its success refreshes the queries that depend on presets. Before
 * switching off or deleting, usedBy gathers who relies on the preset, and those sentences become
 * part of the question put to the operator.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { presetWords, refreshPresetQueries, type Preset } from '~/modules/operators/services/beginnings/presetsData'
import { getBrandConfig } from '~/packages/core/brand/brandConfig'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import { copyOfPreset } from './copyOfPreset'

/** How many workspaces have the preset, and the names of the first. */
async function readUsers(presetKey: string) {
  // The exact count covers every matching workspace, while the limit cuts only the names to three.
  // Deleted workspaces are in neither.
  const { data, count } = await backendClient
    .from('workspaces')
    .select('name', { count: 'exact' })
    .eq('applied_preset_key', presetKey)
    .is('deleted_at', null)
    .order('name')
    .limit(3)
    .throwOnError()
  return { names: data.map(({ name }) => name), count: count ?? 0 }
}

/** What can be done with the presets of the list. */
export function usePresets(presets: Preset[]) {
  const { t, i18n } = useTranslation('flows')
  const queryClient = useQueryClient()
  const refresh = () => refreshPresetQueries(queryClient)

  const duplicate = useMutation({
    // The key of the copy is chosen against the list given to the hook, so that list has to
    // include presets that are off; a key missing from it would count as free.
    mutationFn: async (preset: Preset) => {
      await backendClient
        .from('app_presets')
        .insert(copyOfPreset(preset, presets, new Date()))
        .throwOnError()
    },
    meta: { failureTitle: t('presets.notDuplicated', 'The preset could not be duplicated') },
    onSuccess: async () => {
      // Waiting here lets the lists on screen be fetched again before the toast speaks of the
      // copy.
      await refresh()
      showToast({ title: t('presets.duplicated', 'Duplicated. The copy is off until you switch it on') })
    },
  })
  const change = useMutation({
    mutationFn: ({ id, is_active }: Pick<Preset, 'id' | 'is_active'>) => changeRow('app_presets', id, { is_active }),
    meta: { failureTitle: t('presets.notChanged', 'The preset could not be changed') },
    onSuccess: refresh,
  })
  const remove = useMutation({
    mutationFn: ({ id }: Preset) => deleteRow('app_presets', id),
    meta: { failureTitle: t('presets.notDeleted', 'The preset could not be deleted') },
    onSuccess: refresh,
  })

  // Returns one sentence for each kind of use, and an empty list when there is none, which
  // switchOff takes as leave to go ahead without asking.
  const usedBy = async ({ preset_key, brand, resolve_by_brand, onboarding_flow_mode }: Preset) => {
    const { names, count } = await readUsers(preset_key)
    // With five workspaces, three are named and two remain, so the list ends in "2 more"; with
    // three or fewer nothing is added.
    const others = count - names.length
    const named = brand || getBrandConfig().name
    // A brand alone is not enough: either the preset is resolved by brand, or it has a brand and
    // its flow is live. A flow in 'preview' does not count.
    const isOfBrand = resolve_by_brand || (brand && onboarding_flow_mode === 'live')
    const list = new Intl.ListFormat(i18n.language).format(
      others > 0 ? [...names, t('presets.others', '{{number}} more', { number: others })] : names,
    )
    return [
      count > 0 && t('presets.usedBy', 'Workspaces that began with it: {{list}}. They keep their apps.', { list }),
      isOfBrand && t('presets.ofBrand', 'People of the brand {{brand}} begin with it.', { brand: named }),
    ].filter(Boolean)
  }
  // A preset without uses is switched off at once. If the uses cannot be read, readUsers throws
  // and nothing is changed.
  const switchOff = async (preset: Preset) => {
    const uses = await usedBy(preset)
    const isMeant =
      uses.length === 0 ||
      (await askToConfirm({
        title: t('presets.offAsk', 'Switch {{name}} off?', { name: presetWords(preset, t).name }),
        text: [...uses, t('presets.offText', 'Nobody is offered it any more.')].join(' '),
        action: t('presets.off', 'Switch off'),
      }))
    if (isMeant) change.mutate({ id: preset.id, is_active: false })
  }
  // Asks even when nobody uses the preset, because a deletion cannot be taken back the way
  // switching off can.
  const askToDelete = async (preset: Preset) => {
    const isMeant = await askToConfirm({
      title: t('presets.deleteAsk', 'Delete {{name}}?', { name: presetWords(preset, t).name }),
      text: [...(await usedBy(preset)), t('presets.deleteText', 'This cannot be undone.')].join(' '),
      action: t('presets.delete', 'Delete'),
      danger: true,
    })
    if (isMeant) remove.mutate(preset)
  }
  return {
    duplicatePreset: duplicate.mutate,
    switchOn: ({ id }: Preset) => change.mutate({ id, is_active: true }),
    switchOff,
    askToDelete,
  }
}
