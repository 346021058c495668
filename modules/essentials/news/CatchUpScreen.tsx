import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AnnouncementErrorBoundary } from '~/shared/announcements/AnnouncementErrorBoundary'
import { CommandCentreErrorFallback } from '~/shared/errors/CommandCentreErrorFallback'
import { Page } from '~/shared/ui/Page'
import { CatchUpFeed } from './CatchUpFeed'
import { useClickedNotice } from './useClickedNotice'

/** The same on a page of its own, where there is no room for a sheet. */
export function CatchUpScreen() {
  const { t } = useTranslation('common')
  useClickedNotice()
  return (
    <Page title={t('catchUp.title', 'Catch Up')} ground="sheet" scrolls={false}>
      <div className="mx-auto min-h-0 w-full max-w-read flex-1">
        <AnnouncementErrorBoundary fallback={<CommandCentreErrorFallback />}>
          <CatchUpFeed />
        </AnnouncementErrorBoundary>
      </div>
    </Page>
  )
}
