import { useMutation, useQuery } from '@tanstack/react-query'
import { Download } from 'lucide-react'
import type { Venue } from '~/modules/retail/services/venue'
import { menuQuery } from '~/modules/retail/services/venuesData'
import { plainCoins } from '~/packages/core/coins'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { saveCsv } from '~/shared/records/csv'
import { IconButton } from '~/shared/ui/IconButton'

/** Saves all items of a venue with their prices as a table. */
export function ExportMenu({ venue }: { venue: Venue }) {
  const { t } = useTranslation('retail')
  const { data: menu } = useQuery(menuQuery(venue.workspace_id, venue.id))
  const save = useMutation({
    mutationFn: async ({ items, categories }: NonNullable<typeof menu>) => {
      const head = [
        t('menu.name', 'Name'),
        t('menu.category', 'Category'),
        t('menu.sku', 'SKU'),
        `${t('menu.tax', 'Tax')} %`,
        t('menu.priceShort', 'Price'),
        t('menu.currency', 'Currency'),
      ]
      const rows = items.map(({ name, category_id, sku, tax_rate, price }) => [
        name,
        categories.find(({ id }) => id === category_id)?.name ?? '',
        sku ?? '',
        String(tax_rate ?? ''),
        price === null ? '' : plainCoins(price, venue.currency),
        venue.currency,
      ])
      await saveCsv('menu', [head, ...rows])
    },
    meta: { failureTitle: t('menu.notExported', 'The file could not be written') },
  })
  if (!menu?.items.length) return null
  return (
    <span className="hidden sm:contents">
      <IconButton
        icon={Download}
        label={t('common:exportCsv', 'Export CSV')}
        loading={save.isPending}
        onClick={() => save.mutate(menu)}
      />
    </span>
  )
}
