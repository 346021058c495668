import { problemOf } from '~/backend/server/rest/problem'
import { AutomationProblem } from './automationApp'

/** Why a step failed, for people: by a name that pages know, or in the words of whoever refused. */
export function failureOf(error: unknown): string {
  if (error instanceof AutomationProblem) return error.message
  const problem = problemOf(error)
  if (problem?.code === '42501') return 'no_right'
  // Two that wait for each other, and a database that is gone: the whole job is tried again.
  if (problem && /^(40|08|57)/.test(problem.code)) throw error
  if (problem && problem.status < 500) return problem.message
  console.error('[automations]', error)
  return 'broken'
}
