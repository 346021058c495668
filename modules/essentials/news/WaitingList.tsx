import { Check, PartyPopper } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTextsReady } from '~/packages/core/languages/useTextsReady'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { Skeleton } from '~/shared/ui/Skeleton'
import type { Tier } from '~/shared/catchUp/priority'
import { useFeedKeys } from '~/shared/nav/useFeedKeys'
import type { CatchUpItem } from './catchUp'
import { canBeDone, groupItems, mergeItems } from './mergeItems'
import { CatchUpItems } from './CatchUpItems'
import { rowHeight, type RowAction } from './CatchUpRow'
import { CatchUpSectionHeader } from './CatchUpSectionHeader'
import { withTriage } from './triage'
import { useAiTriage } from './useAiTriage'
import { useItemActions } from './useItemActions'
import type { useNotificationCatchUp } from './useNotificationCatchUp'
import type { OfferedItems } from './useOfferedItems'
import type { useRequestCatchUp } from './useRequestCatchUp'

const headerHeight = 36
const dotColors: Record<Tier, string> = { urgent: 'bg-red', important: 'bg-amber', fyi: 'bg-blue' }

type Props = {
  news: ReturnType<typeof useNotificationCatchUp>
  requests: ReturnType<typeof useRequestCatchUp>
  offered: OfferedItems
}

const none: RowAction[] = []

/** Everything that waits, the urgent first. */
export function WaitingList({ news, requests, offered }: Props) {
  const { t } = useTranslation('essentials')
  const scroller = useRef<HTMLDivElement>(null)
  const [folded, setFolded] = useState<Tier[]>([])
  const { open, finish } = useItemActions(news.markRead, offered.act)
  const plain = mergeItems(news.items, requests.items, offered.items)
  // What happened is told in texts of its own.
  const hasTexts = useTextsReady('notices')
  const isLoading = !hasTexts || news.isLoading || requests.isLoading || offered.isLoading
  const { triage, ...calm } = useCalmTriage(plain, !isLoading)
  const items = withTriage(plain, triage)
  useFeedKeys(scroller, (id) => {
    const item = items.find((one) => one.id === id)
    if (item) finish(item)
  })
  const labels: Record<Tier, string> = {
    urgent: t('catchUp.urgent', 'Urgent'),
    important: t('catchUp.important', 'Important'),
    fyi: t('catchUp.forYourInformation', 'For your information'),
  }

  if (isLoading) return <Skeleton size="panel" rows={6} />
  const failed = [news.query, ...requests.queries, ...(offered.query.isError ? [offered.query] : [])].filter(
    (query) => query.data === undefined,
  )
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
          title={t('catchUp.nothing', 'Nothing new')}
          text={t('catchUp.use', 'Mentions, approvals and news from your work appear here')}
        />
      )
    )
  }
  const usual = [{ icon: Check, label: t('catchUp.markDone', 'Mark as done'), shortcut: 'E', run: finish }]
  const actionsOf = (item: CatchUpItem): RowAction[] => {
    if (item.source !== 'offer') return canBeDone(item) ? usual : none
    return item.ref.actions.map((action) => ({ ...action, run: (one) => void offered.act(one, action) }))
  }
  const groups = groupItems(items)
  const rowsBefore = (index: number) =>
    groups.slice(0, index).reduce((sum, group) => sum + (folded.includes(group.tier) ? 0 : group.items.length), 0)
  return (
    <div ref={scroller} className="scroll-region relative" {...calm}>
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
                actionsOf={actionsOf}
              />
            )}
          </section>
        )
      })}
    </div>
  )
}

/** The finer order, which waits while somebody points at the list or walks through it: nothing moves under their hand. */
function useCalmTriage(items: CatchUpItem[], enabled: boolean) {
  const newest = useAiTriage(
    groupItems(items).flatMap((group) => group.items),
    { enabled },
  )
  const [triage, setTriage] = useState(newest)
  const [isPointedAt, setPointedAt] = useState(false)
  const [hasFocus, setFocus] = useState(false)
  if (triage !== newest && !isPointedAt && !hasFocus) setTriage(newest)
  return {
    triage,
    onPointerEnter: () => setPointedAt(true),
    onPointerLeave: () => setPointedAt(false),
    onFocus: () => setFocus(true),
    onBlur: () => setFocus(false),
  }
}
