import type { ComponentProps } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Option } from '~/shared/ui/options'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import type { ContactOption } from './contactOption'
import { findContacts } from './findContacts'

type Props = Omit<ComponentProps<typeof RecordPicker>, 'find' | 'multiple' | 'value' | 'onChange'> & {
  value: Option | null
  onChange: (contact: Option | null) => void
  /** Its people are offered first. */
  companyId?: string
  /** Is told the company of whoever is chosen, while there is none. */
  onCompany?: (company: Option) => void
}

/** A contact by name, address or phone number. */
export function ContactPicker({ companyId, onCompany, onChange, ...field }: Props) {
  const workspaceId = useWorkspaceId()
  const choose = (contact: ContactOption | null) => {
    onChange(contact)
    if (contact?.company && !companyId) onCompany?.(contact.company)
  }
  const find = async (text: string, signal: AbortSignal) => {
    const found = await findContacts(workspaceId, text, signal, companyId)
    // A company that is new has nobody yet, though its person may be here already.
    return companyId && found.length === 0 ? findContacts(workspaceId, text, signal) : found
  }
  return <RecordPicker {...field} onChange={choose} find={find} />
}
