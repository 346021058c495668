import { useQuery } from '@tanstack/react-query'
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import type { Venue } from '~/modules/retail/services/venue'
import { VenuePage } from '~/modules/retail/services/VenuePage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { Button } from '~/shared/ui/Button'
import { Tabs } from '~/shared/ui/Tabs'
import { BookingDialog } from './BookingDialog'
import { Bookings } from './Bookings'
import { RentalItems } from './RentalItems'
import { RentalItemSheet } from './RentalItemSheet'
import { rentalItemsQuery } from './rentalsData'

/** A new booking. Whoever has nothing to hire out yet begins with that. */
function NewBooking({ venue, onClose }: { venue: Venue; onClose: () => void }) {
  const items = useQuery(rentalItemsQuery(venue))
  if (items.isPending) return null
  if (items.data?.length === 0) return <RentalItemSheet venue={venue} mayEdit onClose={onClose} />
  return <BookingDialog venue={venue} onClose={onClose} />
}

/** What the venue hires out, and who has it when. */
export function RentalsScreen() {
  const { t } = useTranslation('shop')
  const [params, setParams] = useSearchParams()
  const mayEdit = useModuleAccess().canAccess('retail', 'contribute')
  const [isNew, setNew] = useState(false)
  const tab = params.get('tab') === 'items' ? 'items' : 'bookings'
  const open = () => setNew(true)
  const close = () => setNew(false)
  return (
    <VenuePage
      title={t('nav:rentals', 'Rentals')}
      ground="sheet"
      scrolls={false}
      actions={() =>
        mayEdit && (
          <Button variant="primary" icon={Plus} onClick={open}>
            {tab === 'items' ? t('rentals.newItem', 'New item') : t('rentals.newBooking', 'New booking')}
          </Button>
        )
      }
    >
      {(venue) => (
        <>
          <Tabs
            isPageWide
            label={t('nav:rentals', 'Rentals')}
            value={tab}
            onChange={(next) => setParams(next === 'items' ? { tab: next } : {}, { replace: true })}
            tabs={[
              { value: 'bookings', label: t('rentals.bookings', 'Bookings') },
              { value: 'items', label: t('items', 'Items') },
            ]}
          />
          {tab === 'items' ? (
            <RentalItems key={venue.id} venue={venue} mayEdit={mayEdit} onNew={open} />
          ) : (
            <Bookings key={venue.id} venue={venue} mayEdit={mayEdit} onNew={open} />
          )}
          {isNew && tab === 'items' && <RentalItemSheet venue={venue} mayEdit onClose={close} />}
          {isNew && tab === 'bookings' && <NewBooking venue={venue} onClose={close} />}
        </>
      )}
    </VenuePage>
  )
}
