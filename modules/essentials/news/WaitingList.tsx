import { Check, PartyPopper } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { Skeleton } from '~/shared/ui/Skeleton'
import { groupItems, mergeItems } from './catchUp'
import { CatchUpItems } from './CatchUpItems'
import { rowHeight } from './CatchUpRow'
import { CatchUpSectionHeader } from './CatchUpSectionHeader'
import type { useNotificationCatchUp } from './useNotificationCatchUp'
import type { useRequestCatchUp } from './useRequestCatchUp'
import type { Tier } from './notifications'
import { useFeedKeys } from '~/shared/nav/useFeedKeys'
import { useItemActions } from './useItemActions'

const headerHeight = 36
const dotColors: Record<Tier, string> = { urgent: 'bg-red', important: 'bg-amber', fyi: 'bg-blue' }

type Props = { news: ReturnType<typeof useNotificationCatchUp>; requests: ReturnType<typeof useRequestCatchUp> }

/** Everything that waits, the urgent first. */
export function WaitingList({ news, requests }: Props) {
  const { t } = useTranslation('essentials')
  const scroller = useRef<HTMLDivElement>(null)
  const [folded, setFolded] = useState<Tier[]>([])
  const { open, finish } = useItemActions(news.markRead)
  const items = mergeItems(news.items, requests.items)
  useFeedKeys(scroller, (id) => {
    const item = items.find((one) => one.id === id)
    if (item) finish(item)
  })
  const labels: Record<Tier, string> = {
    urgent: t('catchUp.urgent', 'Urgent'),
    important: t('catchUp.important', 'Important'),
    fyi: t('catchUp.forYourInformation', 'For your information'),
  }

  if (news.isLoading || requests.isLoading) return <Skeleton size="panel" rows={6} />
  const failed = [news.query, ...requests.queries].filter((query) => query.data === undefined)
  const problem = failed.length > 0 && (
    <ErrorState
      size="panel"
      title={t('catchUp.failed', 'Not everything could be loaded')}
      onRetry={() => failed.forEach((query) => void query.refetch())}
    />
  )
  if (items.length === 0) {
    return (
      problem || (
        <EmptyState
          icon={PartyPopper}
          title={t('catchUp.nothing', 'You are all caught up')}
          text={t('catchUp.use', 'Mentions, approvals and news from your work appear here')}
        />
      )
    )
  }
  const actions = [{ icon: Check, label: t('catchUp.markDone', 'Mark as done'), shortcut: 'E', run: finish }]
  const groups = groupItems(items)
  const rowsBefore = (index: number) =>
    groups.slice(0, index).reduce((sum, group) => sum + (folded.includes(group.tier) ? 0 : group.items.length), 0)
  return (
    <div ref={scroller} className="scroll-region relative">
      {problem}
      {groups.map(({ tier, items: members }, index) => {
        const isFolded = folded.includes(tier)
        return (
          <section key={tier}>
            <CatchUpSectionHeader
              label={labels[tier]}
              count={members.length}
              dotColor={dotColors[tier]}
              collapsed={isFolded}
              onToggle={() => setFolded(isFolded ? folded.filter((one) => one !== tier) : [...folded, tier])}
            />
            {!isFolded && (
              <CatchUpItems
                items={members}
                label={labels[tier]}
                scroller={scroller}
                above={headerHeight * (index + 1) + rowHeight * rowsBefore(index)}
                onOpen={open}
                actions={actions}
              />
            )}
          </section>
        )
      })}
    </div>
  )
}
