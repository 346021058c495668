import { X } from 'lucide-react'
import { useState } from 'react'
import type { PickedProduct } from '~/modules/growth/services/products/findProducts'
import { ProductPicker } from '~/modules/growth/services/products/ProductPicker'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { IconButton } from '~/shared/ui/IconButton'
import { useStockActs } from './useStockActs'

/** Takes products of the catalogue over, with their price, tax and count. */
export function TakeOverDialog({ venue, onClose }: { venue: Venue; onClose: () => void }) {
  const { t } = useTranslation('shop')
  const [chosen, setChosen] = useState<PickedProduct[]>([])
  const { importProductsToInventory } = useStockActs(venue)
  const take = () =>
    importProductsToInventory.mutate(
      chosen.map(({ id }) => id),
      { onSuccess: onClose },
    )
  return (
    <Dialog
      title={t('takeOver.title', 'Add from the catalogue')}
      text={t('takeOver.text', 'They come with price, tax and count. The catalogue stays as it is')}
      onClose={onClose}
      isFilled={chosen.length > 0}
      action={{
        label: t('takeOver.add', 'Add {{count}} items', {
          count: chosen.length,
          defaultValue_one: 'Add {{count}} item',
        }),
        onClick: take,
        loading: importProductsToInventory.isPending,
        disabled: chosen.length === 0,
      }}
    >
      <ProductPicker
        onPick={(product) => setChosen((all) => (all.some(({ id }) => id === product.id) ? all : [...all, product]))}
      />
      <ul className="mt-3 divide-y">
        {chosen.map(({ id, name, sku }) => (
          <li key={id} className="flex h-10 items-center gap-2 text-sm">
            <span className="min-w-0 flex-1 truncate font-medium">{name}</span>
            <span className="text-muted-foreground">{sku}</span>
            <IconButton
              icon={X}
              size="sm"
              label={t('takeOver.leaveOut', 'Leave out {{name}}', { name })}
              onClick={() => setChosen((all) => all.filter((one) => one.id !== id))}
            />
          </li>
        ))}
      </ul>
    </Dialog>
  )
}
