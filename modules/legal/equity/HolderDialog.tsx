import { EmployeePicker } from '~/shared/people/EmployeePicker'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { Checkbox } from '~/shared/ui/Checkbox'
import type { Option } from '~/shared/ui/options'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { holderTypes } from './equity'
import { useRegister } from './useEquity'
import { useStakeholderChanges } from './useEquityRecords'
import { useNameOptions } from './useNameOptions'

const empty = {
  name: '',
  email: '',
  stakeholder_type: 'investor',
  institution_name: '',
  accredited_investor: false,
  linked_user_id: null as string | null,
  employee: null as Option | null,
}

export function HolderDialog({ onClose, onCreated }: { onClose: () => void; onCreated?: () => void }) {
  const { t } = useTranslation('equity')
  const { entityId } = useRegister()
  const { create } = useStakeholderChanges()
  const people = useWorkspacePeople()
  const { optionsOf } = useNameOptions()
  const form = useForm(empty, ({ name }) => ({ name: !name.trim() && t('holder.nameless', 'Enter a name') }))
  const { values, field } = form
  const { employee, ...columns } = values
  return (
    <CreateDialog
      title={t('holder.new', 'New Holder')}
      action={t('holder.add', 'Add holder')}
      form={form}
      onCreate={(id) =>
        create
          .mutateAsync({
            ...writtenValues(columns),
            linked_employee_id: employee?.value ?? null,
            id,
            entity_id: entityId,
            name: values.name.trim(),
            relationship_status: 'active',
            address: {},
            metadata: {},
          })
          .then(onCreated)
      }
      onClose={onClose}
    >
      <TextField required label={t('name', 'Name')} {...field('name')} />
      <TextField type="email" label={t('email', 'Email')} {...field('email')} />
      <Select label={t('kind', 'Kind')} options={optionsOf(holderTypes)} {...field('stakeholder_type')} />
      <TextField label={t('institution', 'Institution')} {...field('institution_name')} />
      <EmployeePicker
        label={t('holder.employee', 'Employee')}
        value={employee}
        onChange={(next) => form.change(({ name }) => ({ employee: next, name: name || (next?.label ?? '') }))}
      />
      <PersonPicker
        label={t('holder.account', 'Account')}
        people={people}
        value={values.linked_user_id}
        onChange={(linked_user_id) => {
          const person = people.find(({ id }) => id === linked_user_id)
          form.change(({ name }) => ({ linked_user_id, name: name || person?.name || '' }))
        }}
      />
      <div className="flex items-center">
        <Checkbox
          label={t('accredited', 'Accredited investor')}
          value={values.accredited_investor}
          onChange={(accredited_investor) => form.change({ accredited_investor })}
        />
      </div>
    </CreateDialog>
  )
}
