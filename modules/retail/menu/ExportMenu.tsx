import { useQuery } from '@tanstack/react-query'
import type { Venue } from '~/modules/retail/services/venue'
import { menuQuery } from '~/modules/retail/services/venuesData'
import { plainCoins } from '~/packages/core/coins'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { saveCsv } from '~/shared/records/csv'
import { ExportButton } from '~/shared/records/ExportButton'

/** Saves all items of a venue with their prices as a table. */
export function ExportMenu({ venue }: { venue: Venue }) {
  const { t } = useTranslation('retail')
  const { data: menu } = useQuery(menuQuery(venue.workspace_id, venue.id))
  if (!menu?.items.length) return null
  const { items, categories } = menu
  const save = async () => {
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
  }
  return <ExportButton onExport={save} />
}
