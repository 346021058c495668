/*
 * Joins six queries of a workspace into the figures on onboarding. The steps of assigned journeys
 * become one task per person and step, marked done by the progress rows, and go to onboardingStats
 * together with the prepared tasks. Figures appear only once all six answers are there, while the
 * error flag, refetch and buddies are handed out before that.
 */
import { useQuery } from '@tanstack/react-query'
import { isInCompany, type HrCompany } from '~/modules/people/services/useHrCompany'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useToday } from '~/shared/ui/useToday'
import { onboardingStats } from './onboarding'
import { buddiesQuery, journeysQuery, onboardingQuery, progressQuery, staffQuery, tasksQuery } from './onboardingData'

/** The figures of everybody who began lately, in all companies or in one. Each step of their journeys is a task, as is what others prepare. */
export function useOnboardingStats(company: HrCompany = 'all') {
  const workspaceId = useWorkspaceId()
  const today = useToday()
  const people = useQuery(staffQuery(workspaceId))
  const journeys = useQuery(journeysQuery(workspaceId))
  const given = useQuery(onboardingQuery(workspaceId))
  const steps = useQuery(progressQuery(workspaceId))
  const buddies = useQuery(buddiesQuery(workspaceId))
  const prepared = useQuery(tasksQuery(workspaceId))
  const all = [people, journeys, given, steps, buddies, prepared]
  const refetch = () => Promise.all(all.map((query) => query.refetch()))
  const state = { isError: all.some(({ isError }) => isError), refetch, buddies: buddies.data ?? [] }
  if (!people.data || !journeys.data || !given.data || !steps.data || !buddies.data || !prepared.data)
    return { ...state, data: undefined }
  // Person and step make one key, so that each task needs a lookup instead of a search through the
  // progress rows.
  const done = new Set(steps.data.map(({ employee_id, step_id }) => `${employee_id} ${step_id}`))
  // A journey that is not found gives no tasks instead of failing.
  const tasks = given.data.flatMap(({ employee_id, journey_id }) =>
    (journeys.data.find(({ id }) => id === journey_id)?.steps ?? []).map(({ id }) => ({
      employee_id,
      is_completed: done.has(`${employee_id} ${id}`),
    })),
  )
  // Only the people are narrowed to the company here; the tasks passed on still cover everybody.
  const meant = people.data.filter(({ entity_id }) => isInCompany(company, entity_id))
  return { ...state, data: onboardingStats(meant, [...tasks, ...prepared.data], buddies.data, today) }
}
export type OnboardingStats = ReturnType<typeof useOnboardingStats>
