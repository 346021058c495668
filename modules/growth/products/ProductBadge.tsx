import { StateBadge } from '~/shared/records/states'
import { productState, productStates } from './products'

export const ProductBadge = ({ product }: { product: Parameters<typeof productState>[0] }) => (
  <StateBadge states={productStates} state={productState(product)} stored={null} />
)
