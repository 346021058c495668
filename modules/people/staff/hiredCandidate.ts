import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { EmployeeForm } from './newEmployee'

/** Whoever was hired for a job, with what they were offered last. */
export const hiredQuery = (candidateId: string) =>
  backendQuery(['candidate', candidateId, 'hired'], () =>
    backendClient
      .from('candidates')
      .select(
        'first_name, last_name, email, phone, job:job_requisitions(title, department, employment_type, entity_id), offers:candidate_offers(salary, salary_currency, start_date, created_at)',
      )
      .eq('id', candidateId),
  )

/** What the record of a new colleague begins with. */
export function fromCandidate(candidate: AnswerOf<typeof hiredQuery>[number]): Partial<EmployeeForm> {
  const { first_name, last_name, email, phone, job, offers } = candidate
  const [offer] = offers.toSorted((a, b) => b.created_at.localeCompare(a.created_at))
  return {
    legal_name: [first_name, last_name].filter(Boolean).join(' '),
    email: email ?? '',
    phone: phone ?? '',
    job_title: job.title,
    department: job.department,
    employment_type: job.employment_type,
    ...(job.entity_id && { entity_id: job.entity_id }),
    ...(offer && { salary_amount: offer.salary || null, salary_currency: offer.salary_currency }),
    ...(offer?.start_date && { start_date: offer.start_date }),
  }
}
