import { sources, type Candidate } from '~/modules/people/recruitment/recruitment'
import { candidateName } from '~/modules/people/recruitment/recruitment'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Day } from '~/shared/ui/Day'

/** What the board shows of a candidate. */
export function CandidateCard({ candidate }: { candidate: Candidate }) {
  const { t } = useTranslation('recruitment')
  const { email, source, applied_at, rejection_reason, status } = candidate
  const known = sources[source ?? '']
  return (
    <>
      <span className="block truncate text-sm font-medium">{candidateName(candidate)}</span>
      <span className="mt-0.5 block h-4 truncate text-xs text-muted-foreground">
        {status === 'rejected' ? rejection_reason : email}
      </span>
      <span className="mt-3 flex h-5 items-center gap-1.5 text-xs text-muted-foreground">
        <span className="min-w-0 flex-1 truncate">{known ? t(known.key, known.english) : source}</span>
        <Day value={applied_at} />
      </span>
    </>
  )
}
