import { Suspense } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { MentionsStandBelow } from '~/shared/nav/catchUpSheet'
import { useFeatureParts } from '~/shared/nav/FeatureParts'
import { CountBadge } from '~/shared/ui/CountBadge'
import { TriageCards } from '~/modules/chat/catchUp/TriageCards'
import { useTriage } from '~/modules/chat/catchUp/useTriage'

/** What waits in all of the application, and below it what was missed in the chat. */
export function DockCatchUpPanel({ hasChat }: { hasChat: boolean }) {
  const { t } = useTranslation('chat')
  const workspaceId = useWorkspaceId()
  const [feed] = useFeatureParts('catch up')
  return (
    <>
      <div className="min-h-0 flex-1 overflow-y-auto">
        <MentionsStandBelow value={hasChat}>
          <Suspense fallback={null}>{feed && <feed.Part recordId={workspaceId} />}</Suspense>
        </MentionsStandBelow>
      </div>
      {hasChat && <Messages title={t('messages', 'Messages')} />}
    </>
  )
}

function Messages({ title }: { title: string }) {
  const { data: cards = [] } = useTriage(true).cards
  return (
    <section aria-label={title} className="flex max-h-1/2 min-h-0 flex-col border-t bg-background">
      <h3 className="flex h-9 shrink-0 items-center gap-2 px-4 text-sm font-medium">
        {title}
        <CountBadge count={cards.length} isUnread />
      </h3>
      <div className="min-h-0 flex-1 overflow-y-auto px-3 pb-3">
        <TriageCards isBesideFeed />
      </div>
    </section>
  )
}
