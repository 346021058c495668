import { useUnitOptions } from '~/modules/growth/services/products/useProductOptions'
import { plainCoins } from '~/packages/core/coins'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { saveCsv } from '~/shared/records/csv'
import { ExportButton } from '~/shared/records/ExportButton'
import { readAllProducts } from './productsData'

/** Saves the whole catalog with its prices as a table. */
export function ExportProducts() {
  const { t } = useTranslation('products')
  const workspaceId = useWorkspaceId()
  const units = useUnitOptions(null)
  const save = async () => {
    const products = await readAllProducts(workspaceId)
    const head = [
      t('name', 'Name'),
      t('sku', 'Number'),
      t('category', 'Category'),
      t('unit', 'Unit'),
      `${t('tax', 'Tax')} %`,
      t('price', 'Price'),
      t('currency', 'Currency'),
      t('stock', 'In stock'),
    ]
    const rows = products.map(({ name, sku, category, unit, tax_rate, price, currency, stock_quantity }) => [
      name,
      sku ?? '',
      category ?? '',
      units.find(({ value }) => value === unit)?.label ?? unit ?? '',
      String(tax_rate ?? ''),
      price === null ? '' : plainCoins(price, currency ?? 'USD'),
      currency ?? '',
      String(stock_quantity ?? ''),
    ])
    await saveCsv('products', [head, ...rows])
  }
  return <ExportButton onExport={save} />
}
