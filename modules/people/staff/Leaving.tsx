import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import type { Employee } from '~/shared/people/employee'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { changeRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { TextLink } from '~/shared/ui/TextLink'
import { DatePicker } from '~/shared/ui/DatePicker'
import { writeDay } from '~/shared/ui/days'
import { Dialog } from '~/shared/ui/Dialog'
import { useToday } from '~/shared/ui/useToday'
import { journeysQuery, type WholeEmployee } from './staffData'

/** Whether the person may end somebody's access: that of an owner ends another owner alone. */
function useAccess(userId: string | null) {
  const { members } = useWorkspaceMembers()
  const { isOwner } = useUserRole()
  const member = members.find((one) => one.user_id === userId)
  const others = members.filter(({ role, access_ends_at }) => role === 'owner' && !access_ends_at)
  const isFree = member?.role !== 'owner' || (isOwner && others.some((one) => one !== member))
  return { member, mayEnd: member !== undefined && isFree }
}

type Save = (changes: Partial<Employee>) => Promise<unknown>

/** Says what ends with somebody's last day before it is saved. Whoever would rather not changes nothing. */
export function useLastDayQuestion(employee: WholeEmployee, save: Save): Save {
  const { t, i18n } = useTranslation('staff')
  const today = useToday()
  const { member, mayEnd } = useAccess(employee.user_id)
  return async (changes) => {
    const day = changes.employment_status === 'terminated' ? (employee.end_date ?? today) : changes.end_date
    if (day) {
      const facts = { name: employee.legal_name, day: writeDay(day, i18n.language) }
      const isSure = await askToConfirm({
        title: t('lastDay.title', 'Is {{day}} the last day of {{name}}?', facts),
        text: mayEnd
          ? t(
              'lastDay.access',
              'After this day, {{name}} is marked as left, can no longer sign in to this workspace, and has no shifts. You can set another day for their access.',
              facts,
            )
          : member
            ? t(
                'lastDay.owner',
                'After this day, {{name}} is marked as left, and has no shifts. They can still sign in: only another owner can end the access of an owner.',
                facts,
              )
            : t('lastDay.text', 'After this day, {{name}} is marked as left, and has no shifts.', facts),
        action: t('lastDay.action', 'Save last day'),
        danger: false,
      })
      if (!isSure) return
    }
    await save(changes)
  }
}

/** Ends an employment from the menu of a record, by the same question as the field for its last day. */
export function EndEmployment({
  employee,
  save,
  onClose,
}: {
  employee: WholeEmployee
  save: Save
  onClose: () => void
}) {
  const { t } = useTranslation('staff')
  const today = useToday()
  const saveDay = useLastDayQuestion(employee, save)
  const [day, setDay] = useState<string | null>(employee.end_date ?? today)
  const end = useMutation({
    mutationFn: async () => saveDay({ end_date: day }),
    onSuccess: onClose,
    meta: { tellsFailure: true },
  })
  return (
    <Dialog
      size="sm"
      title={t('lastDay.end', 'End the employment of {{name}}', { name: employee.legal_name })}
      onClose={onClose}
      action={{
        label: t('lastDay.next', 'Continue'),
        loading: end.isPending,
        disabled: !day,
        onClick: () => end.mutate(),
      }}
    >
      <DatePicker label={t('lastDay.label', 'Last day')} value={day} onChange={setDay} />
    </Dialog>
  )
}

/** How far somebody’s leaving is, and until when they can sign in. */
export function Leaving({ employee }: { employee: WholeEmployee }) {
  const { t, i18n } = useTranslation('staff')
  const refresh = useTableRefresh()
  const { member, mayEnd } = useAccess(employee.user_id)
  const journey = useQuery(journeysQuery(employee.id)).data?.find((one) => one.journey_type === 'offboarding')
  const change = useMutation({
    mutationFn: (access_until: string | null) => changeRow('lifecycle_journeys', journey?.id ?? '', { access_until }),
    onSettled: () => refresh('lifecycle_journeys', 'memberships'),
    meta: { failureTitle: t('lastDay.notChanged', 'Their access could not be changed') },
  })
  const { end_date, employment_status } = employee
  const ends = Boolean(member?.access_ends_at)
  const hasLeft = employment_status === 'terminated'
  if (!end_date && !hasLeft) return null
  return (
    <>
      {journey?.status === 'active' && end_date && (
        <p className="text-sm text-muted-foreground">
          {t('leaving', 'Offboarding has begun. The last day is {{day}}', { day: writeDay(end_date, i18n.language) })}
        </p>
      )}
      {journey && mayEnd && end_date && (
        <DatePicker
          label={t('lastDay.until', 'Can sign in until')}
          value={change.isPending ? change.variables : (journey.access_until ?? (ends ? end_date : null))}
          onChange={(day) => change.mutate(day === end_date && ends ? null : day)}
        />
      )}
      {hasLeft && member && !ends && (
        <TextLink size="sm" to="/settings/team">
          {t('extra.access', 'Still has access to this workspace')}
        </TextLink>
      )}
    </>
  )
}
