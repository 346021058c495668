import { CalendarClock, Copy, ExternalLink } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCrmRights } from '~/modules/growth/services/useCrmRights'
import { publicBookingUrl } from '~/modules/growth/services/booking/bookingLink'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { Person } from '~/shared/people/Person'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { IconLink } from '~/shared/ui/IconLink'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { asTone, toneClasses } from '~/shared/ui/tones'
import { useBookingTypes, type BookingType } from './bookingsData'

type Props = { add: ReactNode; onEdit: (id: string) => void }

/** What people can book, each with its own address. */
export function BookingTypes({ add, onEdit }: Props) {
  const { t } = useTranslation('bookings')
  return (
    <div className="scroll-region">
      <QueryView query={useBookingTypes()} errorTitle={t('types.failed', 'Booking types could not be loaded')}>
        {(types) =>
          types.length === 0 ? (
            <EmptyState
              icon={CalendarClock}
              title={t('types.empty', 'Nothing can be booked yet')}
              text={t('types.use', 'Say what people can book, and how long it takes')}
              actions={add}
            />
          ) : (
            <ul className="divide-y border-b">
              {types.map((type) => (
                <TypeRow key={type.id} type={type} onEdit={() => onEdit(type.id)} />
              ))}
            </ul>
          )
        }
      </QueryView>
    </div>
  )
}

function TypeRow({ type, onEdit }: { type: BookingType; onEdit: () => void }) {
  const { t, i18n } = useTranslation('bookings')
  const { canEdit } = useCrmRights()
  const { name, duration_minutes, public_slug, is_active, color, assigned_to, description } = type
  const minutes = new Intl.NumberFormat(i18n.language, { style: 'unit', unit: 'minute' })
  const address = publicBookingUrl(public_slug ?? '')
  const isOn = is_active !== false
  const copy = async () => {
    await copyTextToClipboard(address)
    showToast({ title: t('types.copied', 'Link copied') })
  }
  return (
    <li className="flex flex-wrap items-center gap-x-4 gap-y-1 px-4 py-3 text-sm md:px-6">
      <span aria-hidden className={`h-8 w-1 shrink-0 rounded-full ${toneClasses[asTone(color ?? 'teal')].solid}`} />
      <div className="min-w-0 flex-1">
        {canEdit ? (
          <button type="button" onClick={onEdit} className="max-w-full truncate text-start font-medium hover:underline">
            {name}
          </button>
        ) : (
          <p className="truncate font-medium">{name}</p>
        )}
        <p className="truncate text-xs text-muted-foreground">
          {minutes.format(duration_minutes ?? 30)}
          {description && ` · ${description}`}
        </p>
      </div>
      <span className="max-md:hidden">{assigned_to && <Person id={assigned_to} />}</span>
      <span className={isOn ? 'max-md:hidden' : undefined}>
        <StatusBadge
          status={isOn ? 'active' : 'inactive'}
          label={isOn ? t('types.on', 'Can be booked') : t('types.off', 'Off')}
        />
      </span>
      <IconButton icon={Copy} label={t('types.copy', 'Copy link')} disabled={!isOn} onClick={() => void copy()} />
      {isOn && <IconLink icon={ExternalLink} label={t('types.open', 'Open the page')} href={address} />}
    </li>
  )
}
