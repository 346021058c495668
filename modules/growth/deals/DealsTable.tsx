import type { UseQueryResult } from '@tanstack/react-query'
import { ArrowRightLeft, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { dealAddress } from '~/shared/customers/deal'
import { StageName } from '~/modules/growth/services/StageName'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import type { ListPage } from '~/shared/records/listPlace'
import { RecordTable } from '~/shared/records/RecordTable'
import type { ListControl } from '~/shared/records/useRecordList'
import { Avatar } from '~/shared/ui/Avatar'
import { dealColumns } from './dealColumns'
import { type ListedDeal } from '~/modules/growth/services/deals/dealsData'
import { DealValueCell } from './DealValueCell'

type Props = {
  control: ListControl
  query: UseQueryResult<ListPage<ListedDeal>>
  empty: ReactNode
  noMatch: string
  onDelete: (deals: ListedDeal[]) => void
  onMove: (deals: ListedDeal[]) => void
}

export function DealsTable({ onDelete, onMove, ...list }: Props) {
  const { t } = useTranslation('crm')
  const { canEdit } = useCrmRights()
  const deletion = (deals: ListedDeal[]) => ({
    label: t('common:delete', 'Delete'),
    icon: Trash2,
    onSelect: () => onDelete(deals),
  })
  return (
    <RecordTable
      {...list}
      columns={dealColumns}
      label={t('deals.title', 'Deals')}
      nameOf={(deal) => deal.name}
      listRow={(deal) => ({
        href: dealAddress(deal.id),
        mark: <Avatar name={deal.company?.name ?? deal.name} url={deal.company?.logo_url} size={36} shape="square" />,
        title: deal.name,
        end: <DealValueCell deal={deal} />,
        detail: deal.company?.name,
        badge: <StageName stage={deal.stage} />,
      })}
      menuOf={canEdit ? (deal) => [{ ...deletion([deal]), danger: true }] : undefined}
      actionsFor={
        canEdit
          ? (deals) => [
              { label: t('deals.moveTo', 'Move to'), icon: ArrowRightLeft, onSelect: () => onMove(deals) },
              deletion(deals),
            ]
          : undefined
      }
      failed={t('deals.failed', 'Deals could not be loaded')}
    />
  )
}
