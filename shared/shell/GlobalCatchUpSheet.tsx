import { Suspense } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { AnnouncementErrorBoundary } from '~/shared/announcements/AnnouncementErrorBoundary'
import { CommandCentreErrorFallback } from '~/shared/errors/CommandCentreErrorFallback'
import { setCatchUpOpen, useCatchUpOpen } from '~/shared/nav/catchUpSheet'
import { useFeatureParts } from '~/shared/nav/FeatureParts'
import { Sheet } from '~/shared/ui/Sheet'
import { Skeleton } from '~/shared/ui/Skeleton'

/** Lays over any page what waits for the person; the page stays in use. */
export function GlobalCatchUpSheet() {
  const { t } = useTranslation('common')
  const isOpen = useCatchUpOpen()
  const workspaceId = useWorkspaceId()
  const [feed] = useFeatureParts('catch up')
  if (!feed) return null
  return (
    <Sheet isModal={false} title={t('catchUp.title', 'Catch Up')} isOpen={isOpen} onClose={() => setCatchUpOpen(false)}>
      <AnnouncementErrorBoundary fallback={<CommandCentreErrorFallback compact />}>
        <Suspense fallback={<CatchUpSheetLoading />}>
          <feed.Part recordId={workspaceId} />
        </Suspense>
      </AnnouncementErrorBoundary>
    </Sheet>
  )
}

function CatchUpSheetLoading() {
  const { t } = useTranslation('common')
  return (
    <output className="block py-2">
      <span className="sr-only">{t('catchUp.loading', 'Loading updates')}</span>
      <Skeleton size="panel" rows={4} />
    </output>
  )
}
