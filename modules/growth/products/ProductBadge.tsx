import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StateBadge } from '~/shared/records/states'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { type Counted, freePieces, productState, productStates } from './products'

type Props = { product: Parameters<typeof productState>[0] & Counted }

export function ProductBadge({ product }: Props) {
  const { t } = useTranslation('products')
  const state = productState(product)
  if (state !== 'inactive' && product.track_stock && freePieces(product) === 0)
    return <StatusBadge status="sold_out" variant="amber" label={t('soldOut', 'Sold out')} />
  return <StateBadge states={productStates} state={state} stored={null} />
}
