import { useQuery } from '@tanstack/react-query'
import { ArrowRightLeft, Plus, Trash2 } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLocation } from 'react-router'
import { dealAddress } from '~/shared/customers/deal'
import { canonicalDealStage } from '~/shared/customers/dealStages'
import { StageDot } from '~/modules/growth/services/StageName'
import { MoneySums } from '~/shared/records/MoneySums'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import { useStageName } from '~/shared/customers/useStageName'
import type { DealFilter } from '~/modules/growth/services/deals/dealsData'
import { keepPlace } from '~/shared/records/listPlace'
import { useScrollMemory } from '~/shared/records/useScrollMemory'
import { Board } from '~/shared/ui/Board'
import { QueryView } from '~/shared/ui/QueryView'
import { BoardSkeleton } from '~/shared/ui/BoardSkeleton'
import { dealsBoardQuery, loadMoreCards } from './boardData'
import { placeInColumn, placeOnBoard, type DealBoard } from '~/modules/growth/services/deals/dealBoard'
import { dealList } from '~/modules/growth/services/deals/deals'
import type { ListedDeal } from '~/modules/growth/services/deals/dealsData'
import type { DealStageStats } from '~/modules/growth/services/deals/dealStats'
import { DraggableDealCard } from './DraggableDealCard'
import { LostReason } from './LostReason'
import { useDealChanges } from '~/modules/growth/services/deals/useDealChanges'
import { useDealReader } from '~/modules/growth/services/deals/useDealReader'
import { useStageOptions } from './useDealStages'

type Props = {
  filter: DealFilter
  stats: DealStageStats | undefined
  onAdd: (stage: string) => void
  onDelete: (deal: ListedDeal) => void
}

/** Every open deal in the column of its stage. */
export function DealsBoard({ filter, stats, onAdd, onDelete }: Props) {
  const { t } = useTranslation('crm')
  const reader = useDealReader()
  const stageName = useStageName()
  const stages = useStageOptions()
  const { canEdit } = useCrmRights()
  const { moveStage } = useDealChanges()
  const query = useQuery(dealsBoardQuery(reader, filter))
  const scroller = useRef<HTMLDivElement>(null)
  const { search } = useLocation()
  useScrollMemory(scroller, query.data !== undefined)
  useEffect(() => {
    if (query.data) keepPlace(dealList, placeOnBoard(query.data, search))
  }, [query.data, search])
  /** Put on "Lost", and waiting for the reason. */
  const [lost, setLost] = useState<ListedDeal>()
  const move = (deal: ListedDeal, stage: string) =>
    stage === 'lost' ? setLost(deal) : moveStage({ ids: [deal.id], stage })

  const columnsOf = (board: DealBoard) => {
    const columns = Object.entries(board).map(([stage, { deals, hasMore }]) => ({
      id: stage,
      name: stageName(stage),
      mark: <StageDot stage={stage} />,
      count: stats && (stats.byStage[stage]?.count ?? 0),
      total: stats && <MoneySums sums={stats.byStage[stage]?.value ?? {}} />,
      cards: deals,
      onMore: hasMore ? () => void loadMoreCards(reader, filter, stage) : undefined,
      foot: canEdit && (
        <button
          type="button"
          onClick={() => onAdd(stage)}
          className="flex h-8 w-full items-center gap-1.5 rounded-md px-2 text-sm text-subtle-foreground hover:bg-hover hover:text-foreground pointer-coarse:h-11"
        >
          <Plus size={14} aria-hidden />
          {t('deals.add', 'Add deal')}
        </button>
      ),
    }))
    if ('lost' in board) return columns
    const lostColumn = {
      id: 'lost',
      name: stageName('lost'),
      mark: <StageDot stage="lost" />,
      cards: [],
      isOnlyTarget: true,
      question: lost && (
        <LostReason
          onClose={() => setLost(undefined)}
          onLose={(lost_reason) => {
            setLost(undefined)
            moveStage({ ids: [lost.id], stage: 'lost', lost_reason })
          }}
        />
      ),
    }
    return [...columns, lostColumn]
  }

  return (
    <QueryView query={query} errorTitle={t('deals.failed', 'Deals could not be loaded')} skeleton={<BoardSkeleton />}>
      {(board) => {
        const columns = columnsOf(board)
        return (
          <Board
            scroller={scroller}
            label={t('deals.title', 'Deals')}
            columns={columns}
            nameOf={(deal) => deal.name}
            hrefOf={(deal) => dealAddress(deal.id)}
            draw={(deal) => <DraggableDealCard deal={deal} mappings={reader.mappings} />}
            placeOf={(deal, column) => placeInColumn(deal, column.cards, column.id)}
            onMove={canEdit ? move : undefined}
            menuOf={
              canEdit
                ? (deal) => [
                    {
                      label: t('deals.moveTo', 'Move to'),
                      icon: ArrowRightLeft,
                      entries: stages.map(({ value, label }) => ({
                        label,
                        mark: <StageDot stage={value} />,
                        checked: value === canonicalDealStage(deal.stage, reader.mappings) || undefined,
                        onSelect: () => move(deal, value),
                      })),
                    },
                    'line',
                    { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => onDelete(deal) },
                  ]
                : undefined
            }
          />
        )
      }}
    </QueryView>
  )
}
