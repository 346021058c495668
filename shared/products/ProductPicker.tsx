import { useRef, type ComponentProps } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { writeMoney } from '~/shared/ui/money'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { findProducts, type PickedProduct } from './findProducts'

type Props = Pick<ComponentProps<typeof RecordPicker>, 'onCreate' | 'size'> & {
  onPick: (product: PickedProduct) => void
}

/** Adds products of the catalogue to a document, one after the other. `linePrice` says what they cost there. */
export function ProductPicker({ onPick, ...look }: Props) {
  const { t, i18n } = useTranslation('products')
  const workspaceId = useWorkspaceId()
  const found = useRef(new Map<string, PickedProduct>())
  const label = t('pick', 'Add from the catalog')
  return (
    <RecordPicker
      {...look}
      hideLabel
      label={label}
      placeholder={label}
      find={async (text, signal) => {
        const products = await findProducts(workspaceId, text, signal)
        for (const product of products) found.current.set(product.id, product)
        return products.map(({ id, name, sku, price, currency, image_url }) => ({
          value: id,
          label: sku ? `${name} · ${sku}` : name,
          face: { url: image_url, shape: 'square' },
          note: price === null ? undefined : writeMoney(price, currency, i18n.language),
        }))
      }}
      value={null}
      onChange={(picked) => {
        const product = found.current.get(picked?.value ?? '')
        if (product) onPick(product)
      }}
    />
  )
}
