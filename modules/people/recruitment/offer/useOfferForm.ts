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

export type Known = {
  jobs: Requisition[]
  candidates: AnswerOf<typeof activeCandidatesQuery>
  currency: string
}

/** What an offer says, begun with what the ad and the candidate tell. */
export function useOfferForm({ jobs, candidates, currency }: Known, firstJob: string | null, first: string | null) {
  const { setSelectedEntityId, selectedEntity } = useSelectedEntity()
  const [id] = useState(() => crypto.randomUUID())
  const [jobId, setJobId] = useState(firstJob)
  const [candidateId, setCandidateId] = useState(first)
  const [hasOwnCurrency, setOwnCurrency] = useState(false)
  const job = jobs.find((one) => one.id === jobId)
  const candidate = candidates.find((one) => one.id === candidateId)
  const nameOf = (one: typeof candidate) =>
    one ? { candidate_name: candidateName(one), candidate_email: one.email ?? '' } : {}
  const form = useForm<OfferForm>(() => {
    const empty = { ...emptyOffer(currency), ...nameOf(candidate) }
    return job ? { ...empty, ...fromRequisition(empty, job, false) } : empty
  })
  const pickJob = (next: string | null) => {
    setJobId(next)
    const picked = jobs.find((one) => one.id === next)
    if (!picked) return
    form.change((before) => fromRequisition(before, picked, hasOwnCurrency))
    if (picked.entity_id) setSelectedEntityId(picked.entity_id)
  }
  const pickCandidate = (next: string | null) => {
    setCandidateId(next)
    const picked = candidates.find((one) => one.id === next)
    if (!picked) return
    form.change(nameOf(picked))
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
