import type { ComponentProps } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Option } from '~/shared/ui/options'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { findEmployees, findHolders, mostFound } from './equityData'
import { useRegister, useShareFormat } from './useEquity'
import { useStakeholderChanges } from './useEquityRecords'

type Props = Pick<
  ComponentProps<typeof RecordPicker>,
  'label' | 'hideLabel' | 'help' | 'problem' | 'required' | 'size'
> & {
  value: Option | null
  onChange: (holder: Option | null) => void
  /** Somebody who is in the register already. */
  isKnown?: boolean
}

/** Whoever is not in the register yet has the id that they will get, and as an employee theirs, too. */
const mark = 'new:'
const newOption = (name: string, employeeId = ''): Option => ({
  value: `${mark}${crypto.randomUUID()}:${employeeId}`,
  label: name.trim(),
  face: {},
})
export const newHolder = (name: string): Option => newOption(name)

/** Somebody in the register or the team, by name or address. Who is new is added when the form is saved: see `useHolderId`. */
export function HolderPicker({ isKnown, ...props }: Props) {
  const { t } = useTranslation('equity')
  const workspaceId = useWorkspaceId()
  const { entityId } = useRegister()
  const { count } = useShareFormat()
  const find = async (text: string, signal: AbortSignal): Promise<Option[]> => {
    const holders = await findHolders(entityId, text, signal)
    const options = holders.map(({ id, name, email, shares_owned }) => ({
      value: id,
      label: name,
      keywords: email ?? undefined,
      note: shares_owned > 0 ? count(shares_owned) : undefined,
      face: {},
    }))
    // Among many holders nobody knows yet who of the team is one of them.
    if (isKnown || holders.length === mostFound) return options
    const known = holders.flatMap(({ linked_employee_id }) => linked_employee_id ?? [])
    const team = await findEmployees(workspaceId, known, text, signal)
    return [
      ...options,
      ...team.map(({ id, name, email, avatar_url }) => ({
        ...newOption(name ?? '', id ?? ''),
        keywords: email ?? undefined,
        note: t('holder.employee', 'Employee'),
        face: { url: avatar_url },
      })),
    ]
  }
  return (
    <RecordPicker {...props} find={find} onCreate={isKnown ? undefined : (name) => props.onChange(newHolder(name))} />
  )
}

/** The id of who was chosen; new ones are added first, as holders of this kind where that is certain. */
export function useHolderId(stakeholder_type?: 'investor') {
  const { entityId } = useRegister()
  const { create } = useStakeholderChanges()
  return async ({ value, label, keywords }: Option): Promise<string> => {
    if (!value.startsWith(mark)) return value
    const [id = '', employeeId] = value.slice(mark.length).split(':')
    const employee = employeeId && {
      linked_employee_id: employeeId,
      email: keywords ?? null,
      stakeholder_type: 'employee',
    }
    const holder = { id, entity_id: entityId, name: label, relationship_status: 'active', stakeholder_type }
    await create.mutateAsync({ ...holder, ...employee })
    return id
  }
}
