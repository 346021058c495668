import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Option } from '~/shared/ui/options'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import type { ComponentProps } from 'react'
import { findCompanies } from './findCompanies'
import { newCompany } from './pickedCompany'
import { useCrmRights } from './useCrmRights'

type Props = Omit<ComponentProps<typeof RecordPicker>, 'find' | 'onCreate' | 'multiple' | 'value' | 'onChange'> & {
  value: Option | null
  onChange: (company: Option | null) => void
}

/** A company by its name or domain. One that is not there yet is made when the form is saved: see `pickedCompanyId`. */
export function CompanyPicker(props: Props) {
  const workspaceId = useWorkspaceId()
  const { canEdit } = useCrmRights()
  return (
    <RecordPicker
      {...props}
      find={(text, signal) => findCompanies(workspaceId, text, signal)}
      onCreate={canEdit ? (name) => props.onChange(newCompany(name)) : undefined}
    />
  )
}
