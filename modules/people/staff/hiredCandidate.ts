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
        'id, first_name, last_name, email, phone, employees!candidate_id(id), job:job_requisitions(title, department, employment_type, entity_id), offers:candidate_offers(status, salary, salary_currency, start_date, job_title, department, employment_type, entity_id, created_at)',
      )
      .eq('id', candidateId),
  )

/** What the record of a new colleague begins with: the offer that they accepted, else the last one, and the ad of the job. */
export function fromCandidate(
  candidate: Omit<AnswerOf<typeof hiredQuery>[number], 'employees'>,
): Partial<EmployeeForm> {
  const { id, first_name, last_name, email, phone, job, offers } = candidate
  const latest = offers.toSorted((a, b) => b.created_at.localeCompare(a.created_at))
  const offer = latest.find(({ status }) => status === 'accepted') ?? latest.find(({ status }) => status !== 'declined')
  const entity_id = offer?.entity_id ?? job.entity_id
  return {
    candidate_id: id,
    legal_name: [first_name, last_name].filter(Boolean).join(' '),
    email: email ?? '',
    phone: phone ?? '',
    job_title: offer?.job_title ?? job.title,
    department: offer?.department ?? job.department,
    employment_type: offer?.employment_type ?? job.employment_type,
    ...(entity_id && { entity_id }),
    ...(offer && offer.salary > 0 && { salary_amount: offer.salary, salary_currency: offer.salary_currency }),
    ...(offer?.start_date && { start_date: offer.start_date }),
  }
}
