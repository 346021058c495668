/*
 * Edits a preset or creates one, in a dialog whose fields follow each other: the app list appears
 * when not all apps are included, and the choice of who sees a flow once a flow is chosen. Values
 * start from the given preset or from defaults, are checked against the registered routes and the
 * chosen apps, and are then written as one row. An existing preset is changed by its id, while a
 * new one first gets a key that is worked out from its name and the keys already taken.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { matchPath } from 'react-router'
import { keyOfNew } from '~/modules/operators/services/beginnings/copyKey'
import {
  flowName,
  flowsQuery,
  refreshPresetQueries,
  type Preset,
} from '~/modules/operators/services/beginnings/presetsData'
import { brandRegistryQuery } from '~/packages/core/brand/brandRegistry'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useAppRegistryIds, useAppRegistryMeta } from '~/shared/apps/appRegistry'
import { useAppWords } from '~/shared/apps/useAppWords'
import { useFeatures } from '~/shared/nav/featureContext'
import { changeRow } from '~/shared/records/changeRow'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Combobox } from '~/shared/ui/Combobox'
import { Dialog } from '~/shared/ui/Dialog'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { TextField } from '~/shared/ui/TextField'
import { useIconOptions } from './useIconOptions'

/**
 * The order here is the order of the choices on the screen, and the type Mode is taken from the
 * same list.
 */
const modes = ['off', 'preview', 'live'] as const
type Mode = (typeof modes)[number]

/**
 * Gives each field a value, so the inputs have no null to deal with. The icon is put in small
 * letters. A stored mode that is not among the three becomes 'off', so an unknown one never shows
 * as live. A new preset may be picked by people, but does not begin new workspaces until somebody
 * ticks that.
 */
const valuesOf = (preset: Preset | undefined) => ({
  display_name: preset?.display_name ?? '',
  description: preset?.description ?? '',
  icon: preset?.icon?.toLowerCase() ?? 'layout-grid',
  include_all_apps: preset?.include_all_apps ?? false,
  app_ids: preset?.app_ids ?? [],
  landing_route: preset?.landing_route ?? '',
  brand: preset?.brand ?? '',
  onboarding_flow_key: preset?.onboarding_flow_key ?? '',
  onboarding_flow_mode: modes.find((mode) => mode === preset?.onboarding_flow_mode) ?? ('off' as Mode),
  resolve_by_brand: preset?.resolve_by_brand ?? false,
  user_selectable: preset?.user_selectable ?? true,
})

/**
 * Without a preset the form creates one. The list of presets serves to find a free key, so it has
 * to be the complete list and not a filtered part.
 */
type Props = { preset: Preset | undefined; presets: Preset[]; onClose: () => void }

export function PresetForm({ preset, presets, onClose }: Props) {
  const { t } = useTranslation('flows')
  const queryClient = useQueryClient()
  const apps = useAppRegistryMeta()
  const appIds = useAppRegistryIds()
  const wordsOf = useAppWords()
  // The routes of the registered features, against which the first page is checked.
  const { routes } = useFeatures()
  const { data: flows = [] } = useQuery(flowsQuery)
  // Empty until the registry has loaded. Until then, and for a brand the registry does not know,
  // the help under the checkbox shows the slug in place of the name.
  const { data: brands = [] } = useQuery(brandRegistryQuery)
  // A field is in order when its entry is false. Apps are required only while 'All apps' is off.
  // The first page may stay empty; otherwise it must start with a slash and a small letter and
  // match a route. Query and hash are cut off before the match, so '/customers?sort=name' is
  // looked up as '/customers', and a route with a parameter accepts any value in its place.
  // 'customers' gets the hint about the slash, and an address that matches no route gets 'There is
  // no such page'.
  const { values, change, field, check } = useForm(
    () => valuesOf(preset),
    ({ display_name, include_all_apps, app_ids, landing_route }) => ({
      display_name: !display_name.trim() && t('presets.nameless', 'Give it a name'),
      app_ids: !include_all_apps && app_ids.length === 0 && t('presets.appless', 'Choose at least one app'),
      landing_route:
        landing_route.trim() !== '' &&
        (!/^\/[a-z]/.test(landing_route.trim())
          ? t('presets.noPage', 'Begin with a slash, as in /customers')
          : !routes.some(({ path }) => matchPath(path, landing_route.trim().replace(/[?#].*/, ''))) &&
            t('presets.unknownPage', 'There is no such page')),
    }),
  )
  const icons = useIconOptions(values.icon)
  const save = useMutation({
    mutationFn: async () => {
      const row = writtenValues(values)
      // An edit ends here and leaves preset_key and preset_source as they are, even when the name
      // changes.
      if (preset) return changeRow('app_presets', preset.id, row)
      // The key is settled once, at creation, from the name as typed and the keys in use.
      const preset_key = keyOfNew(
        values.display_name,
        presets.map((one) => one.preset_key),
      )
      // Marked 'custom', which puts the new preset among those made here and lets it be deleted;
      // the list keeps both of these from 'system' presets.
      await backendClient
        .from('app_presets')
        .insert({ ...row, preset_key, preset_source: 'custom', display_order: 50 })
        .throwOnError()
    },
    meta: { failureTitle: t('presets.notSaved', 'The preset could not be saved') },
    // Closing is left to the refresh, which receives onClose. A failed save does not come this
    // way, so the form stays open with its values.
    onSuccess: () => refreshPresetQueries(queryClient, onClose),
  })
  // Only those of the brand, where it has one.
  const named = values.brand && (brands.find(({ slug }) => slug === values.brand)?.display_name ?? values.brand)
  // Typed by Mode, so a mode added to the list above does not compile until it has a label.
  const modeLabels: Record<Mode, string> = {
    off: t('presets.modeOff', 'Off'),
    preview: t('presets.modePreview', 'Preview'),
    live: t('presets.modeLive', 'Live'),
  }
  // Ticking 'All apps' hides the app list but keeps its choice in the form, so unticking brings it
  // back. Among the flows, one that is switched off is offered only if this preset already uses
  // it; without that exception the field would have no option for its own value. A cleared choice
  // is kept as empty text, or as 'layout-grid' for the icon.
  return (
    <Dialog
      title={preset ? t('presets.editTitle', 'Edit preset') : t('presets.new', 'New Preset')}
      onClose={onClose}
      action={{
        label: preset ? t('presets.save', 'Save preset') : t('presets.create', 'Create preset'),
        // Nothing is sent while the check finds a problem.
        onClick: () => check() && save.mutate(),
        loading: save.isPending,
      }}
    >
      <div className="grid gap-4">
        <TextField label={t('presets.name', 'Name')} required {...field('display_name')} />
        <TextField label={t('presets.description', 'Short description')} {...field('description')} />
        <Combobox
          label={t('presets.icon', 'Icon')}
          options={icons}
          value={values.icon}
          onChange={(icon) => change({ icon: icon ?? 'layout-grid' })}
        />
        <Checkbox
          label={t('presets.allApps', 'All apps')}
          value={values.include_all_apps}
          onChange={(include_all_apps) => change({ include_all_apps })}
        />
        {!values.include_all_apps && (
          <MultiSelect
            label={t('presets.apps', 'Apps')}
            options={appIds.map((id) => ({
              value: id,
              label: wordsOf({ id, name: apps.get(id)?.label ?? id, description: null }).name,
              icon: apps.get(id)?.icon,
            }))}
            value={values.app_ids}
            onChange={(app_ids) => change({ app_ids })}
            problem={field('app_ids').problem}
          />
        )}
        <TextField
          label={t('presets.landing', 'First page')}
          placeholder="/home"
          help={t('presets.landingHelp', 'Where people land after they sign in')}
          {...field('landing_route')}
        />
        <Combobox
          label={t('presets.brand', 'Brand')}
          placeholder={t('presets.noBrand', 'None')}
          options={brands.map(({ slug, display_name }) => ({ value: slug, label: display_name ?? slug }))}
          value={values.brand}
          onChange={(brand) => change({ brand: brand ?? '' })}
        />
        <Combobox
          label={t('presets.flow', 'Onboarding flow')}
          placeholder={t('presets.noFlow', 'Standard texts')}
          options={flows
            .filter(({ is_active, flow_key }) => is_active || flow_key === values.onboarding_flow_key)
            .map((flow) => ({ value: flow.flow_key, label: flowName(flow, t) }))}
          value={values.onboarding_flow_key}
          onChange={(flow) => change({ onboarding_flow_key: flow ?? '' })}
        />
        {values.onboarding_flow_key && (
          <SegmentedRadioGroup
            label={t('presets.mode', 'Who sees it')}
            help={t('presets.modeHelp', 'People of the brand see a live flow. A preview opens only from its link.')}
            options={modes.map((mode) => ({ value: mode, label: modeLabels[mode] }))}
            value={values.onboarding_flow_mode}
            onChange={(onboarding_flow_mode) => change({ onboarding_flow_mode })}
          />
        )}
        <Checkbox
          label={t('presets.begins', 'New workspaces begin with it')}
          help={named && t('presets.ofBrand', 'People of the brand {{brand}} begin with it.', { brand: named })}
          {...field('resolve_by_brand')}
        />
        <Checkbox
          label={t('presets.selectable', 'People may pick it for their workspace')}
          value={values.user_selectable}
          onChange={(user_selectable) => change({ user_selectable })}
        />
      </div>
    </Dialog>
  )
}
