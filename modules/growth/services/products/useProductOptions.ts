import { useTranslation } from '~/packages/core/languages/useTranslation'

const productTypes = ['product', 'service'] as const
const units = ['each', 'piece', 'set', 'box', 'hour', 'day', 'month', 'kg', 'm', 'm²', 'l'] as const

type Known = (typeof units)[number]

/** How much of it has the price. A unit from elsewhere stays to be chosen. */
export function useUnitOptions(stored: string | null) {
  const { t } = useTranslation('products')
  const names: Record<Known, string> = {
    each: t('units.each', 'Each'),
    piece: t('units.piece', 'Piece'),
    set: t('units.set', 'Set'),
    box: t('units.box', 'Box'),
    hour: t('units.hour', 'Hour'),
    day: t('units.day', 'Day'),
    month: t('units.month', 'Month'),
    kg: 'kg',
    m: 'm',
    'm²': 'm²',
    l: 'l',
  }
  const options = units.map((unit) => ({ value: unit as string, label: names[unit] }))
  return !stored || options.some(({ value }) => value === stored)
    ? options
    : [...options, { value: stored, label: stored }]
}

export function useTypeOptions() {
  const { t } = useTranslation('products')
  const names = { product: t('types.product', 'Product'), service: t('types.service', 'Service') }
  return productTypes.map((type) => ({ value: type as string, label: names[type] }))
}
