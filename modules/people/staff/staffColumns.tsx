import { employeeAddress } from '~/shared/people/employee'
import { text } from '~/packages/core/text'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { Day } from '~/shared/ui/Day'
import { RecordLink } from '~/shared/ui/RecordLink'
import { EmploymentBadge } from './EmploymentBadge'
import type { ListedEmployee } from './staffData'

export const staffColumns: RecordColumn<ListedEmployee>[] = [
  {
    id: 'name',
    label: text('staff:name', 'Name'),
    sort: 'legal_name',
    width: 200,
    grow: 2,
    cell: ({ id, legal_name, avatar_url }) => (
      <span className="font-medium">
        <RecordLink name={legal_name} href={employeeAddress(id)} url={avatar_url} />
      </span>
    ),
  },
  {
    id: 'job',
    label: text('staff:jobTitle', 'Job title'),
    sort: 'job_title',
    width: 160,
    grow: 1,
    cell: (one) => one.job_title,
  },
  {
    id: 'department',
    label: text('staff:department', 'Department'),
    sort: 'department',
    width: 120,
    cell: (one) => one.department,
  },
  {
    id: 'status',
    label: text('staff:statusLabel', 'Status'),
    sort: 'employment_status',
    width: 120,
    grow: 0,
    stays: true,
    cell: ({ employment_status }) => <EmploymentBadge status={employment_status} />,
  },
  { id: 'manager', label: text('staff:manager', 'Manager'), width: 140, cell: ({ leader }) => leader?.legal_name },
  { id: 'company', label: text('staff:company', 'Entity'), width: 150, cell: ({ company }) => company?.entity_name },
  {
    id: 'start',
    label: text('staff:started', 'Start'),
    sort: 'start_date',
    width: 118,
    grow: 0,
    cell: ({ start_date }) => <Day value={start_date} />,
  },
]
