import type { ComponentProps } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Option } from '~/shared/ui/options'
import { holdsWords } from '~/shared/ui/optionSearch'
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

/** Whoever is not in the register yet has the id that they will get, and with it that of their record as an employee or of their account. */
const mark = 'new:'
const newOption = (name: string, employeeId = '', userId = ''): Option => ({
  value: `${mark}${crypto.randomUUID()}:${employeeId}:${userId}`,
  label: name.trim(),
  face: {},
})
export const newHolder = (name: string): Option => newOption(name)
export const isNewHolder = ({ value }: Option): boolean => value.startsWith(mark)

/** Somebody in the register or the team, by name or address. Who is new is added when the form is saved: see `useHolderId`. */
export function HolderPicker({ isKnown, ...props }: Props) {
  const { t } = useTranslation('equity')
  const workspaceId = useWorkspaceId()
  const { entityId } = useRegister()
  const { count } = useShareFormat()
  const { members } = useWorkspaceMembers()
  const membersBeside = (
    known: { linked_user_id?: string | null; user_id?: string | null; email: string | null }[],
    text: string,
  ) => {
    const accounts = new Set(known.flatMap(({ linked_user_id, user_id }) => [linked_user_id, user_id]))
    const addresses = new Set(known.map(({ email }) => email?.toLowerCase()))
    return members
      .filter(({ user_id, email }) => !accounts.has(user_id) && !addresses.has(email?.toLowerCase()))
      .filter(({ display_name, email }) => holdsWords(`${display_name} ${email}`, text))
      .slice(0, mostFound)
      .map(({ user_id, display_name, email, avatar_url }) => ({
        ...newOption(display_name, '', user_id),
        keywords: email ?? undefined,
        note: t('holder.member', 'Member'),
        face: { url: avatar_url },
      }))
  }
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
      // Founders were often never hired.
      ...(team.length < mostFound ? membersBeside([...holders, ...team], text) : []),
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
    const [id = '', employeeId, linked_user_id] = value.slice(mark.length).split(':')
    const employee = employeeId && {
      linked_employee_id: employeeId,
      email: keywords ?? null,
      stakeholder_type: 'employee',
    }
    const holder = { id, entity_id: entityId, name: label, relationship_status: 'active', stakeholder_type }
    const member = linked_user_id && { linked_user_id, email: keywords ?? null }
    await create.mutateAsync({ ...holder, ...employee, ...member })
    return id
  }
}
