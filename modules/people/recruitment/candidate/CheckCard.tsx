import {
  backgroundCheckOf,
  checkPackages,
  checkProviders,
  tickPart,
} from '~/modules/people/recruitment/backgroundCheck'
import type { WholeCandidate } from '~/modules/people/recruitment/recruitmentData'
import { useCandidateChanges } from '~/modules/people/recruitment/useRecruitment'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Card } from '~/shared/ui/Card'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Day } from '~/shared/ui/Day'
import { Progress } from '~/shared/ui/Progress'
import { StatusBadge } from '~/shared/ui/StatusBadge'

/** How far the look into a candidate's background is. HR ticks what has come back. */
export function CheckCard({ candidate }: { candidate: WholeCandidate }) {
  const { t } = useTranslation('recruitment')
  const { change } = useCandidateChanges()
  const check = backgroundCheckOf(candidate)
  if (!check) return null
  const provider = checkProviders[check.provider]
  const parts = Object.entries(checkPackages[check.package]?.parts ?? {})
  return (
    <Card title={t('check.card', 'Background check')} actions={<StatusBadge status={check.status} />}>
      <div className="grid gap-3 px-4 pb-4">
        <p className="text-xs text-muted-foreground">
          {provider ? t(provider.key, provider.english) : check.provider} · <Day value={check.initiated_at} />
        </p>
        <Progress value={check.progress / 100} label={t('check.card', 'Background check')} />
        {parts.map(([part, { key, english }]) => (
          <Checkbox
            key={part}
            label={t(key, english)}
            value={check.done.includes(part)}
            onChange={(isDone) =>
              change.mutate({ id: candidate.id, changes: { metadata: tickPart(candidate.metadata, part, isDone) } })
            }
          />
        ))}
      </div>
    </Card>
  )
}
