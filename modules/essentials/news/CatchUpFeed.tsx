import { CheckCheck } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useAnnouncements } from '~/shared/announcements/useAnnouncements'
import { CatchUpOffers } from '~/shared/catchUp/catchUpOffers'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { IconButton } from '~/shared/ui/IconButton'
import { Tabs } from '~/shared/ui/Tabs'
import { AnnouncementList } from './AnnouncementList'
import { mergeItems } from './mergeItems'
import { useNotificationCatchUp } from './useNotificationCatchUp'
import { offerPlace, useOfferedItems } from './useOfferedItems'
import { useRequestCatchUp } from './useRequestCatchUp'
import { DoneList } from './DoneList'
import { WaitingList } from './WaitingList'

/** What waits for the person, and what they have done with it. */
export function CatchUpFeed() {
  const { t } = useTranslation('essentials')
  const [view, setView] = useState<'waiting' | 'done' | 'announcements'>('waiting')
  const news = useNotificationCatchUp()
  const requests = useRequestCatchUp()
  const offered = useOfferedItems(view === 'done', news.markRead)
  const workspaceId = useWorkspaceId()
  // What is done stands in its place for a while, and does not count.
  const [waitingCount, setWaitingCount] = useState(0)
  const count = view === 'done' ? waitingCount : mergeItems(news.items, requests.items, offered.items).length
  if (count !== waitingCount) setWaitingCount(count)
  const platform = useAnnouncements({ displayModes: ['banner', 'notification'] })
  return (
    <div className="flex h-full min-h-0 flex-col">
      <div className="flex h-12 shrink-0 items-center gap-2 border-b px-4">
        <Tabs
          label={t('catchUp.views', 'Show')}
          variant="segmented"
          value={view}
          onChange={setView}
          tabs={[
            {
              value: 'waiting',
              label: t('catchUp.waiting', 'Waiting'),
              count: news.query.data && !offered.isLoading ? count : undefined,
            },
            { value: 'done', label: t('catchUp.done', 'Done') },
            {
              value: 'announcements',
              label: t('catchUp.announcements', 'Announcements'),
              count: platform.announcements.length || undefined,
            },
          ]}
        />
        <span className="flex-1" />
        {view === 'waiting' && news.unreadCount > 0 && (
          <IconButton
            icon={CheckCheck}
            label={t('catchUp.markAllDone', 'Mark all as done')}
            onClick={news.markAllRead}
          />
        )}
      </div>
      <CatchUpOffers value={offered.place}>
        <FeatureParts place={offerPlace} recordId={workspaceId} isQuiet />
      </CatchUpOffers>
      {view === 'waiting' && <WaitingList news={news} requests={requests} offered={offered} />}
      {view === 'done' && <DoneList news={news} offered={offered} />}
      {view === 'announcements' && <AnnouncementList {...platform} />}
    </div>
  )
}
