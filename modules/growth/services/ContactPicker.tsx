import type { ComponentProps } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Option } from '~/shared/ui/options'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { findContacts } from './findContacts'

type Props = Omit<ComponentProps<typeof RecordPicker>, 'find' | 'multiple' | 'value' | 'onChange'> & {
  value: Option | null
  onChange: (contact: Option | null) => void
  /** Its people are offered first. */
  companyId?: string
}

/** A contact by name, address or phone number. */
export function ContactPicker({ companyId, ...field }: Props) {
  const workspaceId = useWorkspaceId()
  return <RecordPicker {...field} find={(text, signal) => findContacts(workspaceId, text, signal, companyId)} />
}
