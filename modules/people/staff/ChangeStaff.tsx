import { useQuery } from '@tanstack/react-query'
import { employmentTypes, type Employee } from '~/shared/people/employee'
import { EmployeePicker } from '~/shared/people/EmployeePicker'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import { useStateOptions } from '~/shared/records/states'
import { useForm } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import type { Option } from '~/shared/ui/options'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { bulkEditPatch, type BulkField } from './bulkEdit'
import { DepartmentField } from './DepartmentField'
import { employmentStatuses } from './staff'
import { departmentsQuery, type ListedEmployee } from './staffData'
import { useStaffChanges } from './useStaffChanges'

type Props = { people: ListedEmployee[]; onDone: () => void; onClose: () => void }

/** Gives several people the same manager, department or anything else, in one step. */
export function ChangeStaff({ people, onDone, onClose }: Props) {
  const { t } = useTranslation('staff')
  const { change } = useStaffChanges()
  const { data: departments = [] } = useQuery(departmentsQuery(useWorkspaceId()))
  const { entities } = useWorkspaceEntities()
  const types = useTextOptions(employmentTypes)
  const statuses = useStateOptions(employmentStatuses)
  const form = useForm({ name: 'reports_to' as BulkField, value: null as string | null, leader: null as Option | null })
  const { values, field } = form
  const value = values.name === 'reports_to' ? (values.leader?.value ?? null) : values.value
  const patch = bulkEditPatch(values.name, value)
  // Nobody reports to themselves.
  const changed = people.filter(({ id }) => values.name !== 'reports_to' || id !== value)
  const save = () => {
    if (!patch) return
    const title = t('change.done', {
      defaultValue_one: 'Updated {{count}} staff member.',
      defaultValue_other: 'Updated {{count}} staff members.',
      count: changed.length,
    })
    const changes = changed.map(({ id }) => ({ id, ...patch }) satisfies Partial<Employee>)
    change.mutate({ changes, title }, { onSuccess: () => (onDone(), onClose()) })
  }
  const fields: Record<BulkField, string> = {
    reports_to: t('manager', 'Manager'),
    department: t('department', 'Department'),
    entity_id: t('company', 'Entity'),
    employment_status: t('statusLabel', 'Status'),
    employment_type: t('typeLabel', 'Kind of work'),
    org_role: t('orgRole', 'Role in the team'),
    start_date: t('started', 'Start'),
    time_tracking_enabled: t('extra.time', 'Records working time'),
  }
  const label = t('change.to', 'New value')
  const choices: Partial<Record<BulkField, Option[]>> = {
    entity_id: [
      { value: '', label: t('noCompany', 'Unassigned / Floating') },
      ...entities.map((one) => ({ value: one.id, label: one.entity_name })),
    ],
    employment_status: statuses,
    employment_type: types,
    time_tracking_enabled: [
      { value: 'true', label: t('common:yes', 'yes') },
      { value: 'false', label: t('common:no', 'no') },
    ],
  }
  const options = choices[values.name]
  return (
    <Dialog
      title={t('change.title', {
        defaultValue_one: 'Change {{count}} person',
        defaultValue_other: 'Change {{count}} people',
        count: people.length,
      })}
      onClose={onClose}
      action={{ label: t('change.open', 'Change'), loading: change.isPending, disabled: !patch, onClick: save }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <Select
          {...field('name')}
          onChange={(name) => form.change({ name, value: null })}
          label={t('change.field', 'What changes')}
          options={(Object.keys(fields) as BulkField[]).map((name) => ({ value: name, label: fields[name] }))}
        />
        {values.name === 'reports_to' && (
          <EmployeePicker {...field('leader')} isForManager label={label} placeholder={t('noManager', 'Nobody')} />
        )}
        {values.name === 'department' && (
          <DepartmentField {...field('value')} label={label} departments={departments} />
        )}
        {values.name === 'org_role' && <TextField {...field('value')} value={values.value ?? ''} label={label} />}
        {values.name === 'start_date' && <DatePicker {...field('value')} label={label} />}
        {options && <Select {...field('value')} label={label} options={options} />}
      </div>
    </Dialog>
  )
}
