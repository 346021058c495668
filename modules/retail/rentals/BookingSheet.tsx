import { Pencil } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import type { Venue } from '~/modules/retail/services/venue'
import { useVenueClock } from '~/modules/retail/services/venueDay'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { LongTextProperty } from '~/shared/records/properties'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { writeExactly } from '~/shared/ui/money'
import { PropertyList } from '~/shared/ui/PropertyList'
import { Sheet } from '~/shared/ui/Sheet'
import { showToast } from '~/shared/ui/showToast'
import { Switch } from '~/shared/ui/Switch'
import { BookingDialog } from './BookingDialog'
import { nameOfRented, type RentalBooking } from './rentalsData'
import { RentalStatus } from './RentalStatus'
import { useRentalActs } from './useRentalActs'

type Props = { venue: Venue; booking: RentalBooking; mayEdit: boolean; onClose: () => void }

/** A booking, with its next step: handed out, then taken back. */
export function BookingSheet({ venue, booking, mayEdit, onClose }: Props) {
  const { t, i18n } = useTranslation('shop')
  const at = useVenueClock(venue)
  const [isEditing, setEditing] = useState(false)
  const { step } = useRentalActs(venue)
  const { id, status, currency } = booking
  if (isEditing) return <BookingDialog venue={venue} booking={booking} onClose={() => setEditing(false)} />
  const money = (sum: number) => writeExactly(sum, currency, i18n.language)
  const isOpen = status === 'pending' || status === 'active'
  const end = (next: 'completed' | 'cancelled') =>
    step.mutateAsync({ id, status: next }).then(
      () => {
        const deposit = money(booking.deposit_amount)
        if (booking.deposit_paid && booking.deposit_amount > 0) {
          showToast({ title: t('rentals.giveBack', 'Give back the deposit of {{deposit}}', { deposit }) })
        }
        onClose()
      },
      () => undefined,
    )
  const cancel = async () => {
    const isSure = await askToConfirm({
      title: t('rentals.cancelTitle', 'Cancel this booking?'),
      text: t('rentals.cancelText', 'The item is free again on these days'),
      action: t('rentals.cancel', 'Cancel booking'),
    })
    if (isSure) await end('cancelled')
  }
  const facts: [string, ReactNode][] = [
    [t('rentals.from', 'From'), at(booking.start_datetime)],
    [t('rentals.to', 'To'), at(booking.end_datetime)],
    [
      t('total', 'Total'),
      <span key="total" className="tnum font-semibold">
        {money(booking.total)}
      </span>,
    ],
    [t('rentals.deposit', 'Deposit'), booking.deposit_amount ? money(booking.deposit_amount) : '—'],
  ]
  return (
    <Sheet
      title={nameOfRented(booking) ?? t('rentals.nothing', 'No item')}
      onClose={onClose}
      actions={
        mayEdit &&
        isOpen && (
          <IconButton icon={Pencil} label={t('rentals.editBooking', 'Edit booking')} onClick={() => setEditing(true)} />
        )
      }
      footer={
        mayEdit &&
        isOpen && (
          <>
            {status === 'pending' && (
              <Button variant="ghost" loading={false} onClick={cancel}>
                {t('rentals.cancel', 'Cancel booking')}
              </Button>
            )}
            <span className="flex-1" />
            {status === 'pending' ? (
              <Button variant="primary" loading={step.isPending} onClick={() => step.mutate({ id, status: 'active' })}>
                {t('rentals.handOut', 'Hand out')}
              </Button>
            ) : (
              <Button variant="primary" loading={step.isPending} onClick={() => end('completed')}>
                {t('rentals.takeBack', 'Take back')}
              </Button>
            )}
          </>
        )
      }
    >
      <div className="grid gap-4 p-4 text-sm">
        <div>
          <RentalStatus status={status} />
        </div>
        <dl>
          {facts.map(([label, value]) => (
            <div key={label} className="grid min-h-8 grid-cols-[112px_1fr] items-center">
              <dt className="text-muted-foreground">{label}</dt>
              <dd>{value}</dd>
            </div>
          ))}
        </dl>
        {booking.deposit_amount > 0 && (
          <Switch
            label={t('rentals.depositPaid', 'Deposit paid')}
            value={booking.deposit_paid}
            disabled={!mayEdit || step.isPending}
            onChange={(deposit_paid) => step.mutate({ id, deposit_paid })}
          />
        )}
        <PropertyList showsEmpty>
          <LongTextProperty
            draftOf={id}
            label={t('notes', 'Notes')}
            value={booking.notes}
            save={mayEdit ? (notes) => step.mutateAsync({ id, notes }) : undefined}
          />
        </PropertyList>
        {booking.total + booking.deposit_amount > 0 && (
          <p className="text-muted-foreground">
            {t('rentals.notInBooks', 'This money is not in the books. It counts once you file it at the bank.')}
          </p>
        )}
      </div>
    </Sheet>
  )
}
