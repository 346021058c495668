import { companyAddress } from '~/shared/customers/company'
import { dealAddress } from '~/shared/customers/deal'
import { StageName } from '~/modules/growth/services/StageName'
import { text } from '~/packages/core/text'
import { Person } from '~/shared/people/Person'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { RecordLink } from '~/shared/ui/RecordLink'
import { DealCloseDateCell } from './DealCloseDateCell'
import type { ListedDeal } from '~/modules/growth/services/deals/dealsData'
import { DealValueCell } from './DealValueCell'

export const dealColumns: RecordColumn<ListedDeal>[] = [
  {
    id: 'name',
    label: text('crm:name', 'Name'),
    sort: 'name',
    width: 220,
    grow: 2,
    cell: ({ id, name }) => (
      <span className="font-medium">
        <RecordLink name={name} href={dealAddress(id)} hasMark={false} />
      </span>
    ),
  },
  {
    id: 'company',
    label: text('crm:company', 'Company'),
    width: 180,
    grow: 2,
    cell: ({ company }) =>
      company && (
        <RecordLink name={company.name} href={companyAddress(company.id)} url={company.logo_url} shape="square" />
      ),
  },
  {
    id: 'stage',
    label: text('crm:stageLabel', 'Stage'),
    width: 128,
    stays: true,
    cell: ({ stage }) => <StageName stage={stage} />,
  },
  {
    id: 'close_date',
    label: text('crm:closeDate', 'Close date'),
    sort: 'expected_close_date',
    width: 188,
    cell: (deal) => <DealCloseDateCell deal={deal} />,
  },
  {
    id: 'value',
    label: text('crm:value', 'Value'),
    sort: 'value',
    width: 136,
    isEnd: true,
    stays: true,
    cell: (deal) => <DealValueCell deal={deal} />,
  },
  {
    id: 'owner',
    label: text('crm:owner', 'Owner'),
    width: 112,
    grow: 0,
    cell: ({ owner_id }) => owner_id && <Person id={owner_id} isFaceOnly />,
  },
]
