import { useQuery } from '@tanstack/react-query'
import { Lightbulb, PartyPopper, Plus } from 'lucide-react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordLink } from '~/shared/ui/RecordLink'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { type ListedEvent, eventsQuery, useEventChanges } from './eventsData'
import { useDownload } from './useDownload'

const photosOf = ({ photos }: ListedEvent) => photos[0]?.count ?? 0

/** All events of the workspace, for whoever holds them. */
export function EventsScreen() {
  const { t } = useTranslation('social')
  const navigate = useNavigate()
  const events = useQuery(eventsQuery(useWorkspaceId()))
  const { canAccess } = useModuleAccess()
  const canEdit = canAccess('create', 'contribute')
  const add = canEdit && (
    <Button variant="primary" icon={Plus} onClick={() => void navigate('/create/social/create')}>
      {t('createEvent.title', 'Create Event')}
    </Button>
  )
  return (
    <Page
      title={t('events.title', 'Events')}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          <IconButton
            icon={Lightbulb}
            label={t('tips.title', 'Tips for events')}
            onClick={() => void navigate('/create/social/tips')}
          />
          {add}
        </>
      }
    >
      <QueryView
        query={events}
        errorTitle={t('events.notLoaded', 'The events could not be loaded')}
        empty={
          <EmptyState
            icon={PartyPopper}
            title={t('events.none', 'No events yet')}
            text={t('events.use', 'Guests add photos from their phones, and everybody sees them on the big screen.')}
            actions={add}
          />
        }
      >
        {(rows) => <EventTable events={rows} canEdit={canEdit} />}
      </QueryView>
    </Page>
  )
}

export function EventStatus({ status }: { status: 'live' | 'ended' }) {
  const { t } = useTranslation('social')
  return status === 'live' ? (
    <StatusBadge status="live" variant="green" label={t('status.live', 'Live')} />
  ) : (
    <StatusBadge status="ended" variant="neutral" label={t('status.ended', 'Ended')} />
  )
}

function EventTable({ events, canEdit }: { events: ListedEvent[]; canEdit: boolean }) {
  const { t, i18n } = useTranslation('social')
  const { end, askToDelete } = useEventChanges()
  const { download, progress } = useDownload()
  const hrefOf = ({ code }: ListedEvent) => `/create/social/event/${code}`
  const menuOf = (event: ListedEvent): MenuEntry[] => [
    {
      label: t('openGuestPage', 'Open the page for guests'),
      onSelect: () => void window.open(`/p/e/${event.code}`, '_blank'),
    },
    {
      label: t('openBigScreen', 'Open the big screen'),
      onSelect: () => void window.open(`/p/e/${event.code}?screen=wall`, '_blank'),
    },
    { label: t('downloadPhotos', 'Download all photos'), onSelect: () => void download(event) },
    canEdit && { label: t('eventSettings', 'Settings'), href: `/create/social/settings/${event.id}` },
    canEdit && 'line',
    canEdit && event.status === 'live' && { label: t('endEvent', 'End event'), onSelect: () => void end(event) },
    canEdit && { label: t('delete', 'Delete'), danger: true, onSelect: () => void askToDelete(event) },
  ]
  return (
    <>
      <DataTable
        label={t('events.title', 'Events')}
        rows={events}
        nameOf={({ name }) => name}
        menuOf={menuOf}
        columns={[
          {
            id: 'name',
            label: t('fields.name', 'Name'),
            width: 240,
            grow: 1,
            cell: (event) => <RecordLink hasMark={false} name={event.name} href={hrefOf(event)} />,
            sortBy: ({ name }) => name,
          },
          {
            id: 'code',
            label: t('code', 'Code'),
            width: 110,
            cell: ({ code }) => <span className="tnum">{code}</span>,
          },
          {
            id: 'status',
            label: t('statusLabel', 'Status'),
            width: 120,
            cell: ({ status }) => <EventStatus status={status} />,
            sortBy: ({ status }) => status,
          },
          {
            id: 'day',
            label: t('fields.day', 'Day'),
            width: 140,
            cell: ({ event_date }) => <Day value={event_date} />,
            sortBy: ({ event_date }) => event_date,
          },
          {
            id: 'photos',
            label: t('photos', 'Photos'),
            width: 100,
            isEnd: true,
            cell: (event) => photosOf(event).toLocaleString(i18n.language),
            sortBy: photosOf,
          },
        ]}
        listRow={(event) => ({
          title: event.name,
          href: hrefOf(event),
          end: <Day value={event.event_date} />,
          detail: event.code,
          badge: <EventStatus status={event.status} />,
        })}
      />
      {progress}
    </>
  )
}
