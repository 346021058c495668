import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Product } from '~/shared/products/product'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useRecordChanges } from '~/shared/records/useRecordChanges'

/** Making, changing and deleting products, and whether the person may. */
export function useProductChanges() {
  const { t } = useTranslation('products')
  const { canAccess } = useModuleAccess()
  const changes = useRecordChanges<Product>({
    kind: 'product',
    table: 'products',
    lists: ['products'],
    nameOf: ({ name }) => name,
    words: {
      notCreated: t('notCreated', 'The product could not be added'),
      deleted: (count) =>
        t('deleted', { defaultValue_one: 'Product deleted', defaultValue_other: '{{count}} products deleted', count }),
    },
  })
  return { ...changes, canEdit: canAccess('sales', 'contribute') }
}
