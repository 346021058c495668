import { memo } from 'react'
import type { StageMappings } from '~/shared/customers/dealStages'
import { Person } from '~/shared/people/Person'
import { DealCloseDate } from './DealCloseDateCell'
import type { ListedDeal } from '~/modules/growth/services/deals/dealsData'
import { DealValue } from './DealValueCell'

type Props = { deal: ListedDeal; mappings: StageMappings }

/** What the board shows of a deal; the whole card can be dragged. Hundreds of them stay as they are when one moves. */
export const DraggableDealCard = memo(function DraggableDealCard({ deal, mappings }: Props) {
  return (
    <>
      <span className="block truncate text-sm font-medium" title={deal.name}>
        {deal.name}
      </span>
      <span className="mt-0.5 block h-4 truncate text-xs text-muted-foreground">{deal.company?.name}</span>
      <span className="mt-3 flex h-5 items-center gap-1.5 text-xs">
        <span className="shrink-0 text-sm font-semibold">
          <DealValue deal={deal} mappings={mappings} />
        </span>
        <span className="min-w-0 flex-1 text-muted-foreground">
          <DealCloseDate deal={deal} mappings={mappings} isOnCard />
        </span>
        <Person id={deal.owner_id} isFaceOnly />
      </span>
    </>
  )
})
