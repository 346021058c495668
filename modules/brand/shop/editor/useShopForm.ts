import { useState } from 'react'
import type { SalesPortal } from '~/modules/brand/services/portals/salesPortals'
import { salesPortalColumns, salesPortalFormDefaults, type SalesPortalForm } from '~/modules/brand/shop/shop'
import { useShopChange } from '~/modules/brand/shop/shopData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { changeRow } from '~/shared/records/changeRow'

/** What is set for a shop as a whole, saved by the bar below its form. Only what was changed here is written. */
export function useShopForm(shop: SalesPortal) {
  const { t } = useTranslation('salesPortal')
  const [changes, setChanges] = useState<Partial<SalesPortalForm>>({})
  const stored = salesPortalFormDefaults(shop)
  const form = { ...stored, ...changes }
  const save = useShopChange(
    async () => {
      const [before, after] = [salesPortalColumns(stored, shop), salesPortalColumns(form, shop)]
      const changed = Object.entries(after).filter(
        ([column, value]) => JSON.stringify(value) !== JSON.stringify(Reflect.get(before, column)),
      )
      await changeRow('sales_portals', shop.id, Object.fromEntries(changed))
    },
    t('notSaved', 'The changes could not be saved'),
  )
  return {
    form,
    change: (next: Partial<SalesPortalForm>) => setChanges((before) => ({ ...before, ...next })),
    bar: {
      isChanged: Object.keys(changes).length > 0,
      loading: save.isPending,
      onDiscard: () => setChanges({}),
      onSave: () => save.mutate(undefined, { onSuccess: () => setChanges({}) }),
    },
  }
}
