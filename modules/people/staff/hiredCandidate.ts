import { wholeName } from '~/packages/core/people/wholeName'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { EmployeeForm } from './newEmployee'

/** Whoever was hired for a job, with what they were offered. */
export const hiredQuery = (candidateId: string) =>
  backendQuery(['candidate', candidateId, 'hired'], () =>
    backendClient
      .from('candidates')
      .select(
        'id, first_name, last_name, email, phone, employees!candidate_id(id), job:job_requisitions(title, department, employment_type, entity_id), offers:candidate_offers(status, salary, salary_currency, salary_frequency, start_date, job_title, department, employment_type, entity_id, manager_name, created_at)',
      )
      .eq('id', candidateId),
  )

type Hired = Omit<AnswerOf<typeof hiredQuery>[number], 'employees'>

/** The offer that they accepted, else the last one. */
export function offerOf({ offers }: Pick<Hired, 'offers'>) {
  const latest = offers.toSorted((a, b) => b.created_at.localeCompare(a.created_at))
  return latest.find(({ status }) => status === 'accepted') ?? latest.find(({ status }) => status !== 'declined')
}

/** Who is to lead them, if the offer named a colleague. */
export const offeredManagerQuery = (workspaceId: string, name: string) =>
  backendQuery(['staff', workspaceId, 'named', name], () =>
    backendClient
      .from('employee_directory')
      .select('id, name')
      .eq('workspace_id', workspaceId)
      .eq('name', name)
      .limit(2),
  )

/** What the record of a new colleague begins with: their offer, and the ad of the job. */
export function fromCandidate(candidate: Hired): Partial<EmployeeForm> {
  const { id, first_name, last_name, email, phone, job } = candidate
  const offer = offerOf(candidate)
  const entity_id = offer?.entity_id ?? job.entity_id
  return {
    candidate_id: id,
    legal_name: wholeName({ first_name, last_name }),
    email: email ?? '',
    phone: phone ?? '',
    job_title: offer?.job_title ?? job.title,
    department: offer?.department ?? job.department,
    employment_type: offer?.employment_type ?? job.employment_type,
    ...(entity_id && { entity_id }),
    ...(offer &&
      offer.salary > 0 && {
        salary_amount: offer.salary,
        salary_currency: offer.salary_currency,
        salary_frequency: offer.salary_frequency,
        time: offer.salary_frequency === 'hourly',
      }),
    ...(offer?.start_date && { start_date: offer.start_date }),
  }
}
