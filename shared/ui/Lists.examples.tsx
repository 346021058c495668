import { Archive, CircleDashed, Download, Flame, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Avatar } from './Avatar'
import { DataTable, type TableSort } from './DataTable'
import { Day } from './Day'
import { FigureStrip } from './FigureStrip'
import { FilterBar } from './FilterBar'
import { FilterChip } from './FilterChip'
import { Pagination } from './Pagination'
import { RecordLink } from './RecordLink'
import { SearchField } from './SearchField'
import { SelectionBar } from './SelectionBar'
import { StatusBadge } from './StatusBadge'
import { StatusPills } from './StatusPills'

const companies = [
  { id: '1', name: 'Nordhem Living', status: 'sent', due: '2026-06-13', amount: 32_000 },
  { id: '2', name: 'Restaurant Aska', status: 'paid', due: '2026-06-11', amount: 4100 },
  { id: '3', name: 'Hotel Marés', status: 'overdue', due: '2026-05-09', amount: 19_250 },
]
type Company = (typeof companies)[number]

export default function ListsExamples() {
  const [ids, setIds] = useState<ReadonlySet<string>>(new Set(['2']))
  const [sort, setSort] = useState<TableSort>({ id: 'name', isDescending: false })
  const [state, setState] = useState('all')
  const [search, setSearch] = useState('')
  return (
    <div className="relative -mx-5 flex h-[440px] flex-col overflow-hidden">
      <FigureStrip
        figures={[
          { label: 'Outstanding', value: '€47,290' },
          { label: 'Past due', value: '€22,080', note: <span className="text-red-text">2 invoices</span> },
          { label: 'Paid in May', value: undefined },
        ]}
      />
      <StatusPills
        label="State"
        value={state}
        onChange={setState}
        counts={{ all: 3, fired: 1 }}
        pills={[
          { value: 'all', label: 'All', icon: CircleDashed },
          { value: 'fired', label: 'Fired', icon: Flame, tone: 'orange' },
        ]}
      />
      <FilterBar>
        <div className="w-40 shrink-0">
          <SearchField label="Search companies" size="sm" value={search} onChange={setSearch} />
        </div>
        <FilterChip label="Issued" value="Since March 15" onRemove={() => undefined}>
          Here the value is chosen
        </FilterChip>
      </FilterBar>
      <DataTable
        label="Companies"
        rows={companies}
        nameOf={(company) => company.name}
        sort={sort}
        onSort={(id) => setSort({ id, isDescending: sort.id === id && !sort.isDescending })}
        selection={{ ids, onChange: setIds }}
        menuOf={() => [{ label: 'Archive', icon: Archive }]}
        columns={[
          {
            id: 'name',
            label: 'Customer',
            width: 150,
            isSortable: true,
            cell: (company: Company) => <RecordLink name={company.name} href="/kit" shape="square" />,
          },
          { id: 'status', label: 'Status', width: 100, cell: ({ status }) => <StatusBadge status={status} /> },
          { id: 'due', label: 'Due', width: 80, isSortable: true, cell: ({ due }) => <Day value={due} /> },
          { id: 'amount', label: 'Amount', width: 96, isEnd: true, stays: true, cell: ({ amount }) => `€${amount}` },
        ]}
        listRow={({ name, status, amount }) => ({
          href: '/kit',
          mark: <Avatar name={name} size={36} shape="square" />,
          title: name,
          end: `€${amount}`,
          detail: 'Due in June',
          badge: <StatusBadge status={status} />,
        })}
      />
      <SelectionBar
        count={ids.size}
        onClear={() => setIds(new Set())}
        actions={[
          { label: 'Export', icon: Download, onSelect: () => undefined },
          { label: 'Delete', icon: Trash2, onSelect: () => undefined },
        ]}
      />
      <Pagination first={0} count={3} total={128} hasMore onPage={() => undefined} />
    </div>
  )
}
