import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm } from '~/shared/records/useForm'
import { TextField } from '~/shared/ui/TextField'
import { StockFields } from './StockFields'
import { useStockActs } from './useStockActs'

/** Counts something that is not on the menu yet. */
export function NewItemDialog({ venue, onClose }: { venue: Venue; onClose: () => void }) {
  const { t } = useTranslation('shop')
  const { addInventoryItem } = useStockActs(venue)
  const form = useForm(
    {
      name: '',
      sku: '',
      current_stock: 0 as number | null,
      min_stock_level: 10 as number | null,
      cost_per_unit: 0 as number | null,
    },
    ({ name }) => ({ name: !name.trim() && t('nameless', 'Enter a name') }),
  )
  return (
    <CreateDialog
      title={t('newItem.title', 'New item')}
      action={t('newItem.create', 'Create item')}
      form={form}
      onCreate={(id) => addInventoryItem.mutateAsync({ id, ...form.values })}
      onClose={onClose}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <div className="sm:col-span-2">
          <TextField
            label={t('name', 'Name')}
            required
            help={t('newItem.help', 'It is sold at the counter once it has a price on the menu')}
            {...form.field('name')}
          />
        </div>
        <StockFields count={form.field('current_stock')} form={form} currency={venue.currency} />
      </div>
    </CreateDialog>
  )
}
