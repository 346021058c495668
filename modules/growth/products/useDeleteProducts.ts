import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { useProductChanges } from './useProductChanges'

/** Asks, and deletes products for good. Answers whether they are gone. */
export function useDeleteProducts() {
  const { t } = useTranslation('products')
  const { remove } = useProductChanges()
  return async (products: { id: string; name: string }[]): Promise<boolean> => {
    const [first] = products
    const isSure = await askToConfirm({
      title:
        products.length === 1
          ? t('deleteOne', 'Delete {{name}}?', { name: first?.name })
          : t('deleteMany', 'Delete {{count}} products?', { count: products.length }),
      text: t('deleteText', 'Invoices and proposals keep what they say. To keep a product back, take it off sale.'),
      action: t('common:delete', 'Delete'),
    })
    if (isSure) await remove.mutateAsync(products.map(({ id }) => id))
    return isSure
  }
}
