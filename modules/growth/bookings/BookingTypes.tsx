import { CalendarClock, Copy, ExternalLink } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import { publicBookingUrl } from '~/modules/growth/services/booking/bookingLink'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { Person } from '~/shared/people/Person'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { IconLink } from '~/shared/ui/IconLink'
import { QueryView } from '~/shared/ui/QueryView'
import { RowButton } from '~/shared/ui/RowButton'
import { showToast } from '~/shared/ui/showToast'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { useBookingTypes, type BookingType } from './bookingsData'
import { TypeMark } from './TypeMark'
import { usePlaceOfType } from './usePlaceOfType'

type Props = { add: ReactNode; onEdit: (id: string) => void }

/** What people can book, each with its own address. */
export function BookingTypes({ add, onEdit }: Props) {
  const { t } = useTranslation('bookings')
  return (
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
          <TypeTable types={types} onEdit={onEdit} />
        )
      }
    </QueryView>
  )
}

type TableProps = { types: BookingType[]; onEdit: (id: string) => void }

function TypeTable({ types, onEdit }: TableProps) {
  const { t, i18n } = useTranslation('bookings')
  const { canEdit } = useCrmRights()
  const minutes = new Intl.NumberFormat(i18n.language, { style: 'unit', unit: 'minute' })
  const placeOf = usePlaceOfType()
  const lengthOf = ({ duration_minutes }: BookingType) => minutes.format(duration_minutes ?? 30)
  const isOn = ({ is_active }: BookingType) => is_active !== false
  const copy = async (address: string) => {
    await copyTextToClipboard(address)
    showToast({ title: t('types.copied', 'Link copied') })
  }
  const badge = (type: BookingType) => (
    <StatusBadge
      status={isOn(type) ? 'active' : 'inactive'}
      label={isOn(type) ? t('types.on', 'Can be booked') : t('types.off', 'Off')}
    />
  )
  const buttons = (type: BookingType) => {
    const address = publicBookingUrl(type.public_slug ?? '')
    return (
      <span className="inline-flex items-center gap-1 align-middle">
        <IconButton
          size="sm"
          icon={Copy}
          label={t('types.copy', 'Copy link')}
          disabled={!isOn(type)}
          onClick={() => void copy(address)}
        />
        {isOn(type) && (
          <IconLink size="sm" icon={ExternalLink} label={t('types.open', 'Open the page')} href={address} />
        )}
      </span>
    )
  }
  return (
    <DataTable
      label={t('types.title', 'Booking types')}
      rows={types}
      nameOf={({ name }) => name}
      columns={[
        {
          id: 'name',
          label: t('types.name', 'What is booked'),
          width: 220,
          grow: 2,
          sortBy: ({ name }) => name,
          cell: ({ id, name, color }) => (
            <span className="flex min-w-0 items-center gap-2.5">
              <TypeMark color={color} />
              {canEdit ? (
                <RowButton onClick={() => onEdit(id)}>{name}</RowButton>
              ) : (
                <span className="truncate font-medium">{name}</span>
              )}
            </span>
          ),
        },
        {
          id: 'length',
          label: t('types.length', 'Length'),
          width: 100,
          sortBy: ({ duration_minutes }) => duration_minutes ?? 30,
          cell: lengthOf,
        },
        { id: 'place', label: t('types.where', 'Where'), width: 150, sortBy: placeOf, cell: placeOf },
        {
          id: 'person',
          label: t('with', 'With'),
          width: 160,
          cell: ({ assigned_to }) => assigned_to && <Person id={assigned_to} />,
        },
        {
          id: 'status',
          label: t('common:column.status', 'Status'),
          width: 140,
          stays: true,
          sortBy: (type) => Number(!isOn(type)),
          cell: badge,
        },
        { id: 'actions', label: '', width: 90, grow: 0, stays: true, isEnd: true, cell: buttons },
      ]}
      listRow={(type) => ({
        onOpen: canEdit ? () => onEdit(type.id) : undefined,
        mark: <TypeMark color={type.color} />,
        title: type.name,
        detail: [lengthOf(type), placeOf(type)].filter(Boolean).join(' · '),
        badge: badge(type),
        menu: buttons(type),
      })}
    />
  )
}
