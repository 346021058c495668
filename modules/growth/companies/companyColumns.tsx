import { CallCell } from '~/modules/phones/services/calls/CallCell'
import { companyAddress } from '~/shared/customers/company'
import { text } from '~/packages/core/text'
import { Person } from '~/shared/people/Person'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { Latin } from '~/shared/ui/Latin'
import { RecordLink } from '~/shared/ui/RecordLink'
import type { ListedCompany } from './companiesData'
import { onlySupplies, SupplierTag } from './SupplierTag'
import { CompanyStatusMenu } from './CompanyStatusMenu'

export const companyColumns: RecordColumn<ListedCompany>[] = [
  {
    id: 'name',
    label: text('crm:name', 'Name'),
    sort: 'name',
    width: 220,
    grow: 2,
    cell: ({ id, name, logo_url, tags }) => (
      <span className="flex min-w-0 items-center gap-2 font-medium">
        <RecordLink name={name} href={companyAddress(id)} url={logo_url} shape="square" />
        {onlySupplies(tags) && <SupplierTag />}
      </span>
    ),
  },
  {
    id: 'domain',
    label: text('crm:domain', 'Domain'),
    sort: 'domain',
    width: 160,
    cell: ({ domain }) => domain && <Latin>{domain}</Latin>,
  },
  {
    id: 'phone',
    label: text('crm:phone', 'Phone'),
    width: 176,
    cell: ({ id, name, phone }) => phone && <CallCell target={{ phone, name, companyId: id }} />,
  },
  {
    id: 'industry',
    label: text('crm:industry', 'Industry'),
    sort: 'industry',
    width: 128,
    cell: ({ industry }) => industry,
  },
  {
    id: 'status',
    label: text('crm:status', 'Status'),
    sort: 'status',
    width: 112,
    stays: true,
    cell: (company) => <CompanyStatusMenu company={company} />,
  },
  {
    id: 'open_deals',
    label: text('crm:openDeals', 'Open deals'),
    width: 96,
    isEnd: true,
    cell: ({ open_deals }) => open_deals[0]?.count,
  },
  {
    id: 'owner',
    label: text('crm:owner', 'Owner'),
    width: 112,
    grow: 0,
    stays: true,
    cell: ({ owner_id }) => owner_id && <Person id={owner_id} isFaceOnly />,
  },
]
