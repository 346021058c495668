import { useMutation } from '@tanstack/react-query'
import { useBaseCurrency } from '~/modules/finance/services/useBaseCurrency'
import { plainCoins } from '~/packages/core/coins'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { unitName } from '~/shared/products/unitName'
import { saveCsv } from '~/shared/records/csv'
import type { ListState } from '~/shared/records/recordList'
import { readAllItems } from './stockData'

/** Saves all items of the list, in its order, as a table with what each is worth: whoever does the taxes asks for it. */
export function useExportItems(state: ListState) {
  const { t } = useTranslation('erp')
  const workspaceId = useWorkspaceId()
  const currency = useBaseCurrency()
  return useMutation({
    mutationFn: async () => {
      const items = await readAllItems(workspaceId, state)
      const head = [
        t('sku', 'Number'),
        t('name', 'Name'),
        t('category', 'Category'),
        t('uom', 'Counted in'),
        t('onHand', 'On hand'),
        t('reserved', 'Reserved'),
        t('onOrder', 'On order'),
        `${t('value', 'Value')} (${currency})`,
      ]
      const rows = items.map((item) => [
        item.sku ?? '',
        item.name,
        item.category ?? '',
        unitName(item.uom),
        String(item.qty_on_hand),
        String(item.qty_committed),
        String(item.qty_on_order),
        plainCoins(item.stock_value, currency),
      ])
      await saveCsv('stock', [head, ...rows])
    },
    meta: { failureTitle: t('notExported', 'The list could not be saved') },
  })
}
