import { useQuery } from '@tanstack/react-query'
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { dealAddress } from '~/shared/customers/deal'
import { StageName } from '~/modules/growth/services/StageName'
import { useWriteSums } from '~/shared/records/MoneySums'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import { relatedDealsQuery } from '~/shared/customers/relatedDealsQuery'
import { useEntityById } from '~/shared/customers/useEntityById'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { PartProps } from '~/shared/nav/feature'
import { SideCard } from '~/shared/records/SideCard'
import { Button } from '~/shared/ui/Button'
import type { Option } from '~/shared/ui/options'
import { dealStatsQuery } from '~/modules/growth/services/deals/dealsData'
import { DealValueCell } from './DealValueCell'
import { NewDealDialog } from './NewDealDialog'
import { useDealReader } from '~/modules/growth/services/deals/useDealReader'

type Kind = 'company' | 'contact'

/** The customer of a new deal, as the fields of its form show them: with a contact comes the company. */
function useCustomer(kind: Kind, id: string): Partial<Record<Kind, Option | null>> {
  const { data } = useEntityById(kind, id)
  return data
    ? {
        company: data.company,
        [kind]: { value: id, label: data.label, face: { shape: kind === 'company' ? 'square' : 'round' } },
      }
    : {}
}

function RelatedDeals({ kind, id }: { kind: Kind; id: string }) {
  const { t } = useTranslation('crm')
  const { canEdit } = useCrmRights()
  const { data: deals = [] } = useQuery(relatedDealsQuery(useWorkspaceId(), `${kind}_id`, id))
  const customer = useCustomer(kind, id)
  const [isAdding, setAdding] = useState(false)
  if (deals.length === 0 && !canEdit) return null
  return (
    <SideCard
      title={t('deals.title', 'Deals')}
      count={deals.length || undefined}
      add={canEdit ? { label: t('deals.new', 'New Deal'), onClick: () => setAdding(true) } : undefined}
    >
      {deals.map((deal) => (
        <Link key={deal.id} to={dealAddress(deal.id)} className="-mx-2 mt-1 block rounded-sm px-2 py-1 hover:bg-hover">
          <span className="flex items-baseline gap-2 text-sm">
            <span className="min-w-0 flex-1 truncate font-medium">{deal.name}</span>
            <DealValueCell deal={deal} />
          </span>
          <span className="text-xs text-muted-foreground">
            <StageName stage={deal.stage} />
          </span>
        </Link>
      ))}
      {isAdding && <NewDealDialog {...customer} onClose={() => setAdding(false)} />}
    </SideCard>
  )
}

export const CompanyDeals = ({ recordId }: PartProps) => <RelatedDeals kind="company" id={recordId} />
export const ContactDeals = ({ recordId }: PartProps) => <RelatedDeals kind="contact" id={recordId} />

/** The main thing to do on the page of a company. */
export function NewCompanyDeal({ recordId }: PartProps) {
  const { t } = useTranslation('crm')
  const { canEdit } = useCrmRights()
  const customer = useCustomer('company', recordId)
  const [isAdding, setAdding] = useState(false)
  if (!canEdit) return null
  return (
    <>
      <Button variant="primary" icon={Plus} onClick={() => setAdding(true)}>
        {t('deals.new', 'New Deal')}
      </Button>
      {isAdding && <NewDealDialog {...customer} onClose={() => setAdding(false)} />}
    </>
  )
}

/** What is open with a company: the number that matters on its page. */
export function CompanyPipeline({ recordId }: PartProps) {
  const { t } = useTranslation('crm')
  const writeSums = useWriteSums()
  const everything = { search: '', filters: {} }
  const { data } = useQuery(dealStatsQuery(useDealReader(), everything, { company_id: [recordId] }))
  if (!data) return null
  const { amount, others } = writeSums(data.pipelineValue)
  return (
    <p className="mb-3 flex flex-wrap items-baseline gap-x-3 text-sm text-muted-foreground">
      <bdi className="heading tnum text-2xl text-foreground">{[amount, ...others].join(' + ')}</bdi>
      {t('deals.inPipeline', 'Open pipeline')}
    </p>
  )
}
