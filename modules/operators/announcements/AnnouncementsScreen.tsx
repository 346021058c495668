import { useQuery } from '@tanstack/react-query'
import { CircleStop, Megaphone, Plus, Trash2 } from 'lucide-react'
import { useNavigate, useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { StateBadge } from '~/shared/records/states'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { Moment } from '~/shared/ui/Moment'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordLink } from '~/shared/ui/RecordLink'
import { Tabs } from '~/shared/ui/Tabs'
import { useNow } from '~/shared/ui/useNow'
import { stateOfAnnouncement } from './announcementForm'
import { announcementsQuery, type ListedAnnouncement } from './announcementsData'
import { announcementStates, placeWords } from './announcementWords'
import { MailTab } from './mail/MailTab'
import { useAnnouncementActions } from './useAnnouncementActions'

const addressOf = (id: string) => `/super-admin/announcements/${id}`

/** What the platform tells its users: in the application, and by mail. */
export function AnnouncementsScreen() {
  const { t } = useTranslation('admin')
  const navigate = useNavigate()
  const [params, setParams] = useSearchParams()
  const operatorAreas = useOperatorAreas()
  const mayWriteMail = opensArea(operatorAreas, 'platform_mail')
  const mayAnnounce = opensArea(operatorAreas, 'announcements')
  const isMail = mayWriteMail && (params.get('tab') === 'mail' || !mayAnnounce)
  const title = t('nav:platformAnnouncements', 'Announcements')
  return (
    <Page
      title={title}
      ground="sheet"
      scrolls={false}
      actions={
        <Button
          variant="primary"
          icon={Plus}
          onClick={() => void navigate(isMail ? '/super-admin/announcements/mail/new' : addressOf('new'))}
        >
          {isMail ? t('campaigns.new', 'New Campaign') : t('announcements.new', 'New Announcement')}
        </Button>
      }
    >
      {mayWriteMail && mayAnnounce && (
        <Tabs
          isPageWide
          label={title}
          tabs={[
            { value: 'announcements', label: title },
            { value: 'mail', label: t('campaigns.mail', 'Email') },
          ]}
          value={isMail ? 'mail' : 'announcements'}
          onChange={(tab) => setParams(tab === 'mail' ? { tab } : {}, { replace: true })}
        />
      )}
      {isMail ? <MailTab /> : <Announcements />}
    </Page>
  )
}

function Announcements() {
  const { t } = useTranslation('admin')
  return (
    <QueryView
      query={useQuery(announcementsQuery)}
      errorTitle={t('announcements.failed', 'Announcements could not be loaded')}
      empty={
        <EmptyState
          icon={Megaphone}
          title={t('announcements.empty', 'No announcements yet')}
          text={t('announcements.emptyText', 'Tell everybody about maintenance, or what is new')}
        />
      }
    >
      {(rows) => <AnnouncementTable rows={rows} />}
    </QueryView>
  )
}

function AnnouncementTable({ rows }: { rows: ListedAnnouncement[] }) {
  const { t, i18n } = useTranslation('admin')
  const now = useNow()
  const { end, remove } = useAnnouncementActions()
  const askToRemove = async ({ id, title }: ListedAnnouncement) => {
    const isMeant = await askToConfirm({
      title: t('announcements.deleteAsk', 'Delete “{{title}}”?', { title }),
      text: t('announcements.deleteText', 'It disappears for everybody at once, and its figures are deleted.'),
      action: t('common:delete', 'Delete'),
      danger: true,
    })
    if (isMeant) remove.mutate(id)
  }
  const menuOf = (row: ListedAnnouncement): MenuEntry[] => [
    stateOfAnnouncement(row, now) === 'live' && {
      label: t('announcements.endNow', 'End now'),
      icon: CircleStop,
      onSelect: () => end.mutate(row.id),
    },
    'line',
    { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void askToRemove(row) },
  ]
  const badgeOf = (row: ListedAnnouncement) => {
    const state = stateOfAnnouncement(row, now)
    return <StateBadge states={announcementStates} state={state} stored={state} />
  }
  const placeOf = ({ display_mode }: ListedAnnouncement) => {
    const words = Object.entries(placeWords).find(([mode]) => mode === display_mode)?.[1]
    return words ? t(words.key, words.english) : display_mode
  }
  return (
    <DataTable
      label={t('nav:platformAnnouncements', 'Announcements')}
      rows={rows}
      nameOf={({ title }) => title}
      menuOf={menuOf}
      columns={[
        {
          id: 'title',
          label: t('announcements.title', 'Title'),
          width: 240,
          grow: 3,
          sortBy: ({ title }) => title,
          cell: ({ id, title }) => <RecordLink name={title} href={addressOf(id)} hasMark={false} />,
        },
        { id: 'state', label: t('common:statusLabel', 'Status'), width: 110, stays: true, cell: badgeOf },
        { id: 'place', label: t('announcements.place', 'Place'), width: 190, cell: placeOf },
        {
          id: 'starts',
          label: t('announcements.starts', 'Starts'),
          width: 110,
          sortBy: ({ starts_at }) => starts_at,
          cell: ({ starts_at }) => starts_at && <Moment value={starts_at} />,
        },
        {
          id: 'views',
          label: t('announcements.views', 'Views'),
          width: 90,
          isEnd: true,
          sortBy: ({ view_count }) => view_count,
          cell: ({ view_count }) => view_count.toLocaleString(i18n.language),
        },
        {
          id: 'dismissals',
          label: t('announcements.dismissals', 'Dismissed'),
          width: 100,
          isEnd: true,
          sortBy: ({ dismissal_count }) => dismissal_count,
          cell: ({ dismissal_count }) => dismissal_count.toLocaleString(i18n.language),
        },
      ]}
      listRow={(row) => ({
        href: addressOf(row.id),
        title: row.title,
        detail: t('announcements.seen', '{{views}} views, {{dismissals}} dismissed', {
          views: row.view_count.toLocaleString(i18n.language),
          dismissals: row.dismissal_count.toLocaleString(i18n.language),
        }),
        badge: badgeOf(row),
      })}
    />
  )
}
