import type { ComponentProps } from 'react'
import type { Option } from '~/shared/ui/options'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { findHolders } from './equityData'
import { useRegister, useShareFormat } from './useEquity'
import { useStakeholderChanges } from './useEquityRecords'

type Props = Pick<ComponentProps<typeof RecordPicker>, 'label' | 'help' | 'problem' | 'required'> & {
  value: Option | null
  onChange: (holder: Option | null) => void
  /** Somebody who is in the register already. */
  isKnown?: boolean
}

const mark = 'new:'

/** Somebody who is not in the register yet. */
export const newHolder = (name: string): Option => ({
  value: mark + crypto.randomUUID(),
  label: name.trim(),
  face: {},
})

/** Somebody in the register, by name or address. Who is not there yet is added when the form is saved: see `useHolderId`. */
export function HolderPicker({ isKnown, ...props }: Props) {
  const { entityId } = useRegister()
  const { count } = useShareFormat()
  return (
    <RecordPicker
      {...props}
      find={async (text, signal) =>
        (await findHolders(entityId, text, signal)).map(({ id, name, email, shares_owned }) => ({
          value: id,
          label: name,
          keywords: email ?? undefined,
          note: shares_owned > 0 ? count(shares_owned) : undefined,
          face: {},
        }))
      }
      onCreate={isKnown ? undefined : (name) => props.onChange(newHolder(name))}
    />
  )
}

/** The id of who was chosen; new ones are added first. */
export function useHolderId() {
  const { entityId } = useRegister()
  const { create } = useStakeholderChanges()
  return async ({ value, label }: Option): Promise<string> => {
    if (!value.startsWith(mark)) return value
    const id = value.slice(mark.length)
    await create.mutateAsync({ id, entity_id: entityId, name: label, relationship_status: 'active' })
    return id
  }
}
