import { useQuery } from '@tanstack/react-query'
import { useSearchParams } from 'react-router'
import { recordedPeopleQuery } from '~/modules/people/services/timePeople'
import { projectsQuery } from '~/shared/flow/projects/projectsData'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useToday } from '~/shared/ui/useToday'
import { periodOf, periods, type PeriodName } from './period'
import { sumsQuery } from './reportsData'

/** One period and one set of filters for all reports, in the address. */
export function useReport() {
  const { t } = useTranslation('time')
  const workspaceId = useWorkspaceId()
  const today = useToday()
  const [params, setParams] = useSearchParams()
  const asked = params.get('period') ?? ''
  const name: PeriodName = Object.hasOwn(periods, asked) ? (asked as PeriodName) : 'thisMonth'
  const period = periodOf(name, today)
  // What a contract or results are held against is all of somebody's work.
  const hasProject = !['contract', 'output'].includes(params.get('report') ?? '')
  const [person, project] = [params.get('person'), hasProject ? params.get('project') : null]
  const everybody = useQuery(recordedPeopleQuery(workspaceId)).data
  const projects = useQuery(projectsQuery(workspaceId)).data
  const sums = useQuery({
    ...sumsQuery(workspaceId, period, person, project),
    placeholderData: (before) => before,
  })
  // Whoever has left stands in the periods in which they worked.
  const people = everybody?.filter(
    ({ user_id, has_left }) => !has_left || sums.data?.some((sum) => sum.user_id === user_id),
  )
  const shown = people?.filter(({ user_id }) => !person || user_id === person) ?? []
  const members = useWorkspacePeople()
  const nameOf = (userId: string | null) =>
    [...(people ?? []).map(({ user_id: id, name }) => ({ id, name })), ...members].find(({ id }) => id === userId)
      ?.name ?? ''
  return {
    name,
    period,
    today,
    person,
    project,
    hasProject,
    people: people ?? [],
    /** Those of the filter. */
    shown,
    sums,
    nameOf,
    projectName: (id: string | null) =>
      id
        ? (projects?.find((one) => one.id === id)?.name ?? t('otherProject', 'Another project'))
        : t('noProject', 'No project'),
    change: (filter: 'period' | 'person' | 'project' | 'report', value: string | null) => {
      const next = new URLSearchParams(params)
      if (value) next.set(filter, value)
      else next.delete(filter)
      setParams(next, { replace: true })
    },
  }
}
export type Report = ReturnType<typeof useReport>
