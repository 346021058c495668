import type { ComponentProps } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ContactPicker } from '~/shared/customers/ContactPicker'
import { DealPicker } from '~/shared/customers/DealPicker'
import { findCompanies } from '~/shared/customers/findCompanies'
import { useEntityById } from '~/shared/customers/useEntityById'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { Select } from '~/shared/ui/Select'
import { linkedTypes, type LinkedRecord } from './products'

type Props = { value: LinkedRecord | null; onChange: (linked: LinkedRecord | null) => void; size?: 'sm' }

/** Only companies that are there already: a product is linked by their id. */
function CompanyFinder(field: Omit<ComponentProps<typeof DealPicker>, 'find'>) {
  const workspaceId = useWorkspaceId()
  return <RecordPicker {...field} find={(text, signal) => findCompanies(workspaceId, text, signal)} />
}

const pickers = { contact: ContactPicker, company: CompanyFinder, deal: DealPicker }

/** For whom a product is made, where it is made for somebody. */
export function LinkedRecordField({ value, onChange, size }: Props) {
  const { t } = useTranslation('products')
  const type = value?.type ?? 'company'
  const { data: record } = useEntityById(type, value?.id)
  const Picker = pickers[type]
  const label = t('linked', 'Made for')
  return (
    <div className="grid grid-cols-[112px_1fr] items-end gap-2">
      <Select
        size={size}
        hideLabel={size === 'sm'}
        label={label}
        options={linkedTypes.map(({ value: kind, label: name }) => ({
          value: kind,
          label: t(name.key, name.english),
        }))}
        value={type}
        onChange={(next) => onChange({ type: next, id: null })}
      />
      <Picker
        size={size}
        hideLabel
        label={label}
        value={value?.id ? { value: value.id, label: record?.label ?? '…' } : null}
        onChange={(picked) => onChange(picked && { type, id: picked.value })}
      />
    </div>
  )
}
