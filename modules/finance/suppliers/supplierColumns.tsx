import { ShortDay } from '~/modules/finance/services/cells'
import { text } from '~/packages/core/text'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { RecordLink } from '~/shared/ui/RecordLink'
import { ChoiceBadge, Stars } from './SupplierCells'
import { riskLevels, supplierList } from './suppliers'
import type { ListedSupplier } from './suppliersData'

export const supplierColumns: RecordColumn<ListedSupplier>[] = [
  {
    id: 'name',
    label: text('bills:suppliers.name', 'Name'),
    sort: 'name',
    width: 220,
    grow: 2,
    cell: ({ id, name, company }) => (
      <span className="font-medium">
        <RecordLink name={name} href={`${supplierList.href}/${id}`} url={company?.logo_url} shape="square" />
      </span>
    ),
  },
  {
    id: 'category',
    label: text('bills:suppliers.category', 'Category'),
    sort: 'category',
    width: 140,
    cell: ({ category }) => category,
  },
  {
    id: 'rating',
    label: text('bills:suppliers.rating', 'Rating'),
    sort: 'rating',
    width: 112,
    stays: true,
    cell: ({ rating }) => <Stars rating={rating} />,
  },
  {
    id: 'risk',
    label: text('bills:suppliers.risk', 'Risk'),
    sort: 'risk_level',
    width: 108,
    cell: ({ risk_level }) => <ChoiceBadge choices={riskLevels} value={risk_level} />,
  },
  {
    id: 'ends',
    label: text('bills:suppliers.contractEnd', 'Contract ends'),
    sort: 'contract_end_date',
    width: 124,
    cell: ({ contract_end_date }) => <ShortDay day={contract_end_date} />,
  },
]
