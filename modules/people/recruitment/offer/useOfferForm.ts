/*
 * Holds the state of one offer: its id, the form values and the chosen job and candidate. First
 * values are laid over each other, from the empty offer through what is known of the candidate to
 * the job ad. Later choices change the same form, so a pick can overwrite what was typed.
 */
import { useState } from 'react'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import {
  candidateName,
  emptyOffer,
  fromRequisition,
  type OfferForm,
  type Requisition,
} from '~/modules/people/recruitment/recruitment'
import type { activeCandidatesQuery } from '~/modules/people/recruitment/recruitmentData'
import type { AnswerOf } from '~/packages/db/answerOf'
import { useForm } from '~/shared/records/useForm'
import { useToday } from '~/shared/ui/useToday'

export type Known = {
  jobs: Requisition[]
  candidates: AnswerOf<typeof activeCandidatesQuery>
  currency: string
}

/** What an offer says, begun with what the ad and the candidate tell. */
export function useOfferForm({ jobs, candidates, currency }: Known, firstJob: string | null, first: string | null) {
  const { setSelectedEntityId, selectedEntity } = useSelectedEntity()
  // Made once per mount, so that repeated saves write to the same row.
  const [id] = useState(() => crypto.randomUUID())
  const [jobId, setJobId] = useState(firstJob)
  const [candidateId, setCandidateId] = useState(first)
  const [hasOwnCurrency, setOwnCurrency] = useState(false)
  const job = jobs.find((one) => one.id === jobId)
  const candidate = candidates.find((one) => one.id === candidateId)
  const today = useToday()
  /** Who it is, and what was offered before: a second offer changes some of it. */
  const knownOf = (one: typeof candidate): Partial<OfferForm> => {
    const last = one?.offers[0]
    // Later entries win over earlier ones. A salary of 0 comes back as null, because saving writes
    // 0 for an empty one. A deadline that has passed is dropped, while one of today stays.
    return {
      ...(one && { candidate_name: candidateName(one), candidate_email: one.email ?? '' }),
      ...(last && {
        position: last.job_title ?? '',
        department: last.department ?? '',
        employment_type: last.employment_type ?? 'full_time',
        salary: last.salary || null,
        currency: last.salary_currency,
        salary_frequency: last.salary_frequency,
        manager_name: last.manager_name ?? '',
        start_date: last.start_date,
        response_deadline: last.expires_at && last.expires_at >= today ? last.expires_at : null,
      }),
    }
  }
  const form = useForm<OfferForm>(() => {
    const empty = { ...emptyOffer(currency), ...knownOf(candidate) }
    // The last argument is true here when the candidate has earlier offers, and in pickJob once
    // the user has changed the currency.
    return job ? { ...empty, ...fromRequisition(empty, job, Boolean(candidate?.offers.length)) } : empty
  })
  const pickJob = (next: string | null) => {
    setJobId(next)
    const picked = jobs.find((one) => one.id === next)
    // Clearing the job leaves the form as it is.
    if (!picked) return
    form.change((before) => fromRequisition(before, picked, hasOwnCurrency))
    if (picked.entity_id) setSelectedEntityId(picked.entity_id)
  }
  const pickCandidate = (next: string | null) => {
    setCandidateId(next)
    const picked = candidates.find((one) => one.id === next)
    if (!picked) return
    form.change(knownOf(picked))
    // Comes after the candidate's values, so the ad is laid over them. A job chosen before is not
    // replaced.
    if (!jobId) pickJob(picked.requisition_id)
  }
  return {
    id,
    form,
    job,
    candidate,
    /** The company of the job goes before the one that is chosen elsewhere. */
    company: selectedEntity,
    pickJob,
    pickCandidate,
    changeCurrency: (next: string) => {
      setOwnCurrency(true)
      form.change({ currency: next })
    },
  }
}
export type WrittenOffer = ReturnType<typeof useOfferForm>
