import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useStoreChange, type Store } from '~/modules/retail/services/store/storeData'
import type { Venue } from '~/modules/retail/services/venue'
import { menuQuery } from '~/modules/retail/services/venuesData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { showToast } from '~/shared/ui/showToast'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import {
  applyIndustryPreset,
  chosenCatalog,
  importedKey,
  starterKey,
  type ImportedCategory,
  type Selection,
} from './catalog'
import { industryPresets, starterCatalogOf, type IndustryPreset } from './presets'

export const lastStep = 7

type Chosen = {
  starter: Selection
  imported: ImportedCategory[]
  importedSelection: Selection
  /** The items that guests see; null until somebody changes that. */
  online: string[] | null
}
const nothing: Chosen = { starter: {}, imported: [], importedSelection: {}, online: null }

type Seeded = { itemsCreated: number; categoriesCreated: number }

/** How far the setup of a store is. Settings stand with the venue; what is not on the menu yet waits in this browser. */
export function useStoreSetup(venue: Venue, { settings }: Store) {
  const { t } = useTranslation('ordering')
  const queryClient = useQueryClient()
  const refresh = useTableRefresh()
  const change = useStoreChange(venue)
  const [chosen, setChosen] = usePersistedState<Chosen>(`zorvex:store-setup:${venue.id}`, nothing)
  const { data: menu } = useQuery(menuQuery(venue.workspace_id, venue.id))
  const choose = (changed: Partial<Chosen>) => setChosen((now) => ({ ...now, ...changed }))
  const step = Math.min(Math.max(settings.setup_step ?? 1, 1), lastStep)
  const preset = industryPresets.find(({ id }) => id === settings.industry)
  const starter = preset ? starterCatalogOf(preset, t, venue.currency) : []

  const takePreset = (next: IndustryPreset) => {
    const applied = applyIndustryPreset(settings, next, starterCatalogOf(next, t, venue.currency))
    // Whoever sells something already gets nothing else unasked.
    choose({ starter: menu?.items.length ? {} : applied.selection })
    change.mutate(applied.settings)
  }

  const catalog = [
    ...chosenCatalog(starter, chosen.starter, starterKey),
    ...chosenCatalog(chosen.imported, chosen.importedSelection, importedKey),
  ]

  const goTo = (next: number) => change.mutate({ setup_step: Math.min(Math.max(next, 1), lastStep) })
  const next = useMutation({
    mutationFn: async () => {
      if (step === 2 && catalog.length > 0) {
        const { data } = await backendClient
          .rpc('seed_store_catalog', { p_venue_id: venue.id, p_catalog: catalog })
          .throwOnError()
        const { itemsCreated: items, categoriesCreated: categories } = data as Seeded
        choose({ imported: [], importedSelection: {}, online: null })
        await refresh('epos_menu_items')
        if (items > 0) {
          showToast({
            kind: 'done',
            title: t('storefront.wizard.step2.seededTitle', 'Added to your store'),
            text: t(
              'storefront.wizard.step2.seededDescription',
              '{{items}} items in {{categories}} categories are ready to sell.',
              { items, categories },
            ),
          })
        }
      }
      if (step === 4 && chosen.online) {
        await backendClient.rpc('set_online_items', { p_venue_id: venue.id, p_item_ids: chosen.online }).throwOnError()
        choose({ online: null })
        await queryClient.invalidateQueries({ queryKey: menuQuery(venue.workspace_id, venue.id).queryKey })
      }
      if (step < lastStep) await change.mutateAsync({ setup_step: step + 1 })
    },
    meta: {
      failureTitle:
        step === 2
          ? t('storefront.wizard.step2.seedFailed', 'Could not add items')
          : t('store.failed', 'The store could not be changed'),
    },
  })
  return { step, starter, chosen, choose, change, takePreset, goTo, next }
}
export type StoreSetup = ReturnType<typeof useStoreSetup>
