import { Person } from '~/shared/people/Person'
import { DealCloseDateCell } from './DealCloseDateCell'
import type { ListedDeal } from '~/modules/growth/services/deals/dealsData'
import { DealValueCell } from './DealValueCell'

/** What the board shows of a deal; the whole card can be dragged. */
export function DraggableDealCard({ deal }: { deal: ListedDeal }) {
  return (
    <>
      <span className="block truncate text-sm font-medium" title={deal.name}>
        {deal.name}
      </span>
      <span className="mt-0.5 block h-4 truncate text-xs text-muted-foreground">{deal.company?.name}</span>
      <span className="mt-3 flex h-5 items-center gap-1.5 text-xs">
        <span className="shrink-0 text-sm font-semibold">
          <DealValueCell deal={deal} />
        </span>
        <span className="min-w-0 flex-1 text-muted-foreground">
          <DealCloseDateCell deal={deal} isOnCard />
        </span>
        <Person id={deal.owner_id} isFaceOnly />
      </span>
    </>
  )
}
