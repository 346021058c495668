import { Megaphone } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { AnnouncementOnBoard } from './AnnouncementOnBoard'
import { useAnnouncementsBoard } from './useAnnouncementsBoard'

/** What the platform has to tell, and what colleagues say to it. */
export function AnnouncementsScreen() {
  const { t } = useTranslation('crm')
  const board = useAnnouncementsBoard()
  return (
    <Page title={t('board.title', 'Announcements')} width="form">
      <QueryView
        query={board.query}
        errorTitle={t('board.failed', 'Announcements could not be loaded')}
        empty={
          <EmptyState
            icon={Megaphone}
            title={t('board.empty', 'No announcements right now')}
            text={t('board.emptyText', 'You see here what is new or planned on the platform.')}
          />
        }
      >
        {(announcements) => (
          <ul className="grid gap-4">
            {announcements.map((announcement) => (
              <AnnouncementOnBoard key={announcement.id} announcement={announcement} board={board} />
            ))}
          </ul>
        )}
      </QueryView>
    </Page>
  )
}
