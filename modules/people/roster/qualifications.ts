import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { allRowsQuery } from '~/packages/db/backendQuery'

/** What people have learned, for HR, who alone plans shifts. */
export const qualificationsQuery = (workspaceId: string) =>
  allRowsQuery(['training-records', workspaceId, 'qualifications'], () =>
    backendClient
      .from('training_records')
      .select('employee_id, title, completed_date, expiry_date')
      .eq('workspace_id', workspaceId)
      .order('id'),
  )

type Qualification = AnswerOf<typeof qualificationsQuery>[number]
type Shift = { id?: string; required_skills: string[]; required_certifications: string[] }
type Rule = { shift_id: string | null; required_skills: string[]; is_active: boolean }

/** The skills and certificates that a shift needs, also by the rules for how it is staffed. */
export const neededIn = (shift: Shift, rules: Rule[]): string[] => [
  ...new Set([
    ...shift.required_skills,
    ...rules.flatMap((rule) => (rule.is_active && rule.shift_id === shift.id ? rule.required_skills : [])),
    ...shift.required_certifications,
  ]),
]

const nameOf = (name: string) => name.trim().toLowerCase()

/** What of it somebody does not have on a day, or not any more. */
export function lackingOn(day: string, needed: string[], own: Pick<Qualification, 'title' | 'expiry_date'>[]) {
  return needed.flatMap((name) => {
    const found = own.filter(({ title }) => nameOf(title) === nameOf(name))
    if (found.some(({ expiry_date }) => !expiry_date || expiry_date >= day)) return []
    return [{ name, hasLapsed: found.length > 0 }]
  })
}
