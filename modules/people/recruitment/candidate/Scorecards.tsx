import { ClipboardCheck, Plus } from 'lucide-react'
import { useState } from 'react'
import {
  recommendations,
  scorecardTemplates,
  type Recommendation,
  type Scorecard,
} from '~/modules/people/recruitment/recruitment'
import type { WholeCandidate } from '~/modules/people/recruitment/recruitmentData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jsonObject } from '~/packages/db/jsonObject'
import { Person } from '~/shared/people/Person'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { ScorecardDialog } from './ScorecardDialog'

/** What colleagues think after talking to a candidate, the newest first. */
export function Scorecards({ candidate }: { candidate: WholeCandidate }) {
  const { t } = useTranslation('recruitment')
  const [isOpen, setOpen] = useState(false)
  const scorecards = candidate.scorecards.toSorted((a, b) => b.created_at.localeCompare(a.created_at))
  const add = (
    <Button size="sm" icon={Plus} onClick={() => setOpen(true)}>
      {t('scorecard.add', 'Fill in a scorecard')}
    </Button>
  )
  return (
    <Card
      title={t('scorecard.title', 'Scorecards')}
      count={scorecards.length || undefined}
      actions={scorecards.length > 0 && add}
    >
      {scorecards.length === 0 ? (
        <EmptyState
          icon={ClipboardCheck}
          size="panel"
          title={t('scorecard.empty', 'No scorecards yet')}
          text={t('scorecard.use', 'Everybody who talks to this person can say what they think')}
          actions={add}
        />
      ) : (
        <ul className="divide-y border-t">
          {scorecards.map((one) => (
            <ScorecardRow key={one.id} scorecard={one} />
          ))}
        </ul>
      )}
      {isOpen && <ScorecardDialog candidate={candidate} onClose={() => setOpen(false)} />}
    </Card>
  )
}

export function RecommendationBadge({ value }: { value: string }) {
  const { t } = useTranslation('recruitment')
  const { label, tone } = recommendations[value as Recommendation] ?? recommendations.neutral
  return <StatusBadge status={value} variant={tone} label={t(label.key, label.english)} />
}

function ScorecardRow({ scorecard }: { scorecard: Scorecard }) {
  const { t } = useTranslation('recruitment')
  const { template_id, created_by, created_at, notes, recommendation } = scorecard
  const template = scorecardTemplates[template_id]
  const scores = Object.entries(jsonObject(scorecard.scores))
  return (
    <li className="px-4 py-3 text-sm">
      <p className="flex items-center gap-3">
        <span className="min-w-0 flex-1 font-medium">
          <Person id={created_by} />
        </span>
        <span className="text-xs text-muted-foreground">
          <Day value={created_at} />
        </span>
        <RecommendationBadge value={recommendation} />
      </p>
      {notes && <p className="mt-2 whitespace-pre-line">{notes}</p>}
      <dl className="mt-2 flex flex-wrap gap-x-5 gap-y-1 text-xs text-muted-foreground">
        {scores.map(([name, score]) => {
          const criterion = template?.criteria[name]
          return (
            <div key={name} className="flex gap-1.5">
              <dt>{criterion ? t(criterion.key, criterion.english) : name}</dt>
              <dd className="tnum font-medium text-foreground">{Number(score)}/5</dd>
            </div>
          )
        })}
      </dl>
    </li>
  )
}
