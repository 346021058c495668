import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { FieldLabels, namedFields } from './products'

/** What a field is called with a product: by its own name, or as usual. */
export function useFieldLabel(labels: FieldLabels) {
  const { t } = useTranslation('products')
  const usual = {
    category: t('category', 'Category'),
    brand: t('brand', 'Brand'),
    sku: t('sku', 'Number'),
    barcode: t('barcode', 'Barcode'),
  }
  return (field: (typeof namedFields)[number]) => labels[field]?.trim() || usual[field]
}
