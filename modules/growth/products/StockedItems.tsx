import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { itemAddress } from '~/modules/stock/services/erp/items'
import { useRefreshStock } from '~/shared/stock/useStockRights'
import { useBaseCurrency } from '~/modules/finance/services/useBaseCurrency'
import { linePrice } from '~/shared/products/product'
import { changeRow } from '~/shared/records/changeRow'
import { Button } from '~/shared/ui/Button'
import { writeMoney } from '~/shared/ui/money'
import { RecordLink } from '~/shared/ui/RecordLink'
import type { WholeProduct } from './productsData'

/** Where the stock calls a product by another name, number or price, or has it twice: a person settles it, and it stays so. */
export function StockedItems({ product }: { product: WholeProduct }) {
  const { t, i18n } = useTranslation('products')
  const currency = useBaseCurrency()
  const refresh = useRefreshStock()
  const price = linePrice(product, currency)
  const settle = useMutation({
    mutationFn: ({ id, columns }: { id: string; columns: object }) => changeRow('erp_inventory_items', id, columns),
    onSuccess: refresh,
    meta: { failureTitle: t('notSettled', 'The item could not be changed') },
  })
  const items = product.items.toSorted((one, other) => one.created_at.localeCompare(other.created_at))
  const differing = items.filter(
    ({ name, sku, sale_price }, index) =>
      index > 0 ||
      name !== product.name ||
      (product.sku !== null && sku !== product.sku) ||
      (price !== null && sale_price !== price),
  )
  if (differing.length === 0) return null
  return (
    <section aria-label={t('inStockToo', 'In stock under another name')} className="mb-5 rounded-lg border p-4 text-sm">
      <h2 className="font-medium">{t('inStockToo', 'In stock under another name')}</h2>
      <p className="mt-0.5 text-muted-foreground">
        {t('inStockHelp', 'A product and its item share name, number and price. Other prices belong in price lists.')}
      </p>
      <ul className="mt-2 divide-y">
        {differing.map(({ id, name, sku, sale_price }) => (
          <li key={id} className="flex flex-wrap items-center gap-x-3 gap-y-2 py-2">
            <span className="min-w-0 flex-1">
              <RecordLink name={name} href={itemAddress(id)} hasMark={false} />
              <span className="tnum block text-xs text-muted-foreground">
                {[sku, writeMoney(sale_price, currency, i18n.language)].filter(Boolean).join(' · ')}
              </span>
            </span>
            {id === items[0]?.id ? (
              <Button
                size="sm"
                loading={settle.isPending}
                onClick={() =>
                  settle.mutate({
                    id,
                    columns: { name: product.name, sku: product.sku ?? sku, sale_price: price ?? sale_price },
                  })
                }
              >
                {t('asProduct', 'Use those of the product')}
              </Button>
            ) : (
              <Button
                size="sm"
                loading={settle.isPending}
                onClick={() => settle.mutate({ id, columns: { product_id: null } })}
              >
                {t('onItsOwn', 'Keep as an item of its own')}
              </Button>
            )}
          </li>
        ))}
      </ul>
    </section>
  )
}
