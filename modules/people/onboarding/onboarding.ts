import { text } from '~/packages/core/text'

/** Somebody counts as new for so long. */
const newDays = 90
const day = 86_400_000

type Person = {
  id: string
  legal_name: string
  department: string | null
  start_date: string | null
  employment_status: string | null
}
type Task = { employee_id: string; is_completed: boolean }

export type NewHire = {
  id: string
  name: string
  department: string | null
  startDate: string | null
  daysOnboarding: number
  tasksTotal: number
  tasksCompleted: number
  completionRate: number
  hasBuddy: boolean
}

const mean = (values: number[]) =>
  values.length === 0 ? 0 : Math.round(values.reduce((sum, value) => sum + value, 0) / values.length)

type Measured = { status: string; results: { current_value: number; target_value: number }[] }

/** What kind of goal it is. */
export const goalTypes = {
  performance: text('journeys:goal.performance', 'Performance'),
  development: text('journeys:goal.development', 'Development'),
  project: text('journeys:goal.project', 'Project'),
  okr: text('journeys:goal.okr', 'OKR'),
}

/** How much of a goal is reached, from 0 to 1: each of its results counts the same. Undefined where nothing measures it. */
export function goalShare({ status, results }: Measured): number | undefined {
  if (results.length === 0) return undefined
  if (status === 'completed') return 1
  const shares = results.map(({ current_value, target_value }) =>
    target_value > 0 ? Math.min(1, current_value / target_value) : 0,
  )
  return shares.reduce((sum, share) => sum + share, 0) / shares.length
}

/** Who began lately, how far they are, and who has somebody to ask. Those who are still to come count, too. */
export function onboardingStats(people: Person[], tasks: Task[], buddies: { new_hire_id: string }[], today: string) {
  const daysSince = (start: string) => Math.floor((Date.parse(today) - Date.parse(start)) / day)
  const hires = people
    .filter(
      ({ employment_status, start_date }) =>
        ['active', 'onboarding'].includes(employment_status ?? '') && start_date && daysSince(start_date) <= newDays,
    )
    .map(({ id, legal_name, department, start_date }): NewHire => {
      const own = tasks.filter(({ employee_id }) => employee_id === id)
      const completed = own.filter(({ is_completed }) => is_completed).length
      return {
        id,
        name: legal_name,
        department,
        startDate: start_date,
        daysOnboarding: start_date ? Math.max(0, daysSince(start_date)) : 0,
        tasksTotal: own.length,
        tasksCompleted: completed,
        completionRate: own.length === 0 ? 0 : Math.round((completed / own.length) * 100),
        hasBuddy: buddies.some(({ new_hire_id }) => new_hire_id === id),
      }
    })
  const months = Array.from({ length: 6 }, (_, index) => {
    const first = new Date(today)
    first.setUTCDate(1)
    first.setUTCMonth(first.getUTCMonth() - 5 + index)
    return first.toISOString().slice(0, 7)
  })
  return {
    hires,
    /** Who began in each of the last six months, as `2027-02`. */
    hireTrend: months.map((month) => ({
      month,
      hires: people.filter(
        ({ employment_status, start_date }) => employment_status === 'active' && start_date?.startsWith(month),
      ).length,
    })),
    avgCompletionRate: mean(hires.map(({ completionRate }) => completionRate)),
    avgDaysOnboarding: mean(hires.map(({ daysOnboarding }) => daysOnboarding)),
    buddyAssignmentRate: mean(hires.map(({ hasBuddy }) => (hasBuddy ? 100 : 0))),
  }
}
