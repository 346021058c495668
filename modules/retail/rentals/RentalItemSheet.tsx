import { Trash2 } from 'lucide-react'
import { useId, useState } from 'react'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import { Sheet } from '~/shared/ui/Sheet'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { OutCalendar } from './OutCalendar'
import type { RentalItem } from './rentalsData'
import { useRentalActs, type RentalItemForm } from './useRentalActs'

type Props = {
  venue: Venue
  /** Absent for a new one. */
  item?: RentalItem
  mayEdit: boolean
  onClose: () => void
}

/** Something that can be hired, with the days on which it is out. */
export function RentalItemSheet({ venue, item, mayEdit, onClose }: Props) {
  const { t } = useTranslation('shop')
  const formId = useId()
  const [id] = useState(() => item?.id ?? crypto.randomUUID())
  const { saveItem, removeItem } = useRentalActs(venue)
  const form = useForm<RentalItemForm>(
    {
      name: item?.name ?? '',
      category: item?.category ?? '',
      description: item?.description ?? '',
      rate: item?.price_per_day ?? null,
      quantity: item?.quantity_available ?? null,
      deposit: item?.deposit_amount ?? null,
    },
    ({ name }) => ({ name: !name.trim() && t('nameless', 'Enter a name') }),
  )
  const remove = async () => {
    const isSure = await askToConfirm({
      title: t('rentals.removeTitle', 'Stop renting out {{name}}?', { name: item?.name ?? '' }),
      text: t('rentals.removeText', 'Its bookings stay'),
      action: t('rentals.remove', 'Stop renting out'),
    })
    if (isSure) await removeItem.mutateAsync(id).then(onClose, () => undefined)
  }
  return (
    <Sheet
      title={item?.name ?? t('rentals.newItem', 'New item')}
      onClose={onClose}
      isFilled={form.isChanged()}
      actions={
        item &&
        mayEdit && (
          <IconButton icon={Trash2} label={t('rentals.remove', 'Stop renting out')} loading={false} onClick={remove} />
        )
      }
      footer={
        mayEdit && (
          <>
            <Button variant="ghost" onClick={onClose}>
              {t('cancel', 'Cancel')}
            </Button>
            <Button type="submit" form={formId} variant="primary" loading={saveItem.isPending}>
              {item ? t('save', 'Save') : t('newItem.create', 'Create item')}
            </Button>
          </>
        )
      }
    >
      {item && <OutCalendar venue={venue} item={item} />}
      {mayEdit && (
        <form
          id={formId}
          className="grid gap-4 p-4 sm:grid-cols-2"
          onSubmit={(event) => {
            event.preventDefault()
            if (form.check() && !saveItem.isPending) {
              saveItem.mutate({ id, form: form.values, before: item && form.first }, { onSuccess: onClose })
            }
          }}
        >
          <div className="sm:col-span-2">
            <TextField label={t('name', 'Name')} required {...form.field('name')} />
          </div>
          <MoneyField
            label={t('rentals.ratePerDay', 'Price per day')}
            currency={venue.currency}
            min={0}
            {...form.field('rate')}
          />
          <NumberField
            label={t('rentals.quantity', 'How many')}
            placeholder="1"
            min={0}
            decimals={0}
            {...form.field('quantity')}
          />
          <MoneyField
            label={t('rentals.deposit', 'Deposit')}
            currency={venue.currency}
            min={0}
            {...form.field('deposit')}
          />
          <TextField label={t('rentals.category', 'Category')} {...form.field('category')} />
          <div className="sm:col-span-2">
            <Textarea label={t('rentals.description', 'Description')} rows={2} {...form.field('description')} />
          </div>
        </form>
      )}
    </Sheet>
  )
}
