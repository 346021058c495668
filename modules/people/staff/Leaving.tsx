import { useMutation, useQuery } from '@tanstack/react-query'
import { Link } from 'react-router'
import type { Employee } from '~/modules/people/services/employee'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { changeRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { DatePicker } from '~/shared/ui/DatePicker'
import { writeDay } from '~/shared/ui/days'
import { useToday } from '~/shared/ui/useToday'
import { journeysQuery, type WholeEmployee } from './staffData'

type Save = (changes: Partial<Employee>) => Promise<unknown>

/** Says what ends with somebody's last day before it is saved. Whoever would rather not changes nothing. */
export function useLastDayQuestion(employee: WholeEmployee, save: Save): Save {
  const { t, i18n } = useTranslation('staff')
  const today = useToday()
  return async (changes) => {
    const day = changes.employment_status === 'terminated' ? (employee.end_date ?? today) : changes.end_date
    if (day) {
      const facts = { name: employee.legal_name, day: writeDay(day, i18n.language) }
      const isSure = await askToConfirm({
        title: t('lastDay.title', 'Is {{day}} the last day of {{name}}?', facts),
        text: employee.user_id
          ? t(
              'lastDay.access',
              'After this day {{name}} counts as left, can’t sign in to this workspace any more, and has no shifts. You can set another day for their access.',
              facts,
            )
          : t('lastDay.text', 'After this day {{name}} counts as left, and has no shifts.', facts),
        action: t('lastDay.action', 'Save last day'),
        danger: false,
      })
      if (!isSure) return
    }
    await save(changes)
  }
}

/** How far somebody’s leaving is, and until when they can sign in. */
export function Leaving({ employee }: { employee: WholeEmployee }) {
  const { t, i18n } = useTranslation('staff')
  const refresh = useTableRefresh()
  const { members } = useWorkspaceMembers()
  const journey = useQuery(journeysQuery(employee.id)).data?.find((one) => one.journey_type === 'offboarding')
  const change = useMutation({
    mutationFn: (access_until: string | null) => changeRow('lifecycle_journeys', journey?.id ?? '', { access_until }),
    onSettled: () => refresh('lifecycle_journeys', 'memberships'),
    meta: { failureTitle: t('lastDay.notChanged', 'Their access could not be changed') },
  })
  const { end_date, employment_status, user_id } = employee
  const member = members.find((one) => one.user_id === user_id)
  const hasLeft = employment_status === 'terminated'
  if (!end_date && !hasLeft) return null
  return (
    <>
      {journey?.status === 'active' && end_date && (
        <p className="text-sm text-muted-foreground">
          {t('leaving', 'Offboarding has begun. The last day is {{day}}', { day: writeDay(end_date, i18n.language) })}
        </p>
      )}
      {journey && member && end_date && (
        <DatePicker
          label={t('lastDay.until', 'Can sign in until')}
          value={change.isPending ? change.variables : (journey.access_until ?? end_date)}
          onChange={(day) => change.mutate(day === end_date ? null : day)}
        />
      )}
      {hasLeft && member && !member.access_ends_at && (
        <Link to="/settings/team" className="text-sm text-primary-text hover:underline">
          {t('extra.access', 'Still has access to this workspace')}
        </Link>
      )}
    </>
  )
}
