import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useHealthHistory } from '~/modules/growth/services/accountHealth'
import { RiskLevelBadge } from '~/modules/growth/services/RiskLevelBadge'
import { toneClasses, type Tone } from '~/shared/ui/tones'
import { TrendLine } from '~/shared/ui/TrendLine'

const toneOf = (score: number): Tone => (score >= 70 ? 'green' : score >= 40 ? 'amber' : 'red')

/** How well the customer is doing, as a small line. Without points there is nothing to show. */
export function AccountHealth({ companyId }: { companyId: string }) {
  const { t } = useTranslation('crm')
  const { data: points = [] } = useHealthHistory(companyId)
  const last = points.at(-1)
  if (!last) return null
  return (
    <div className="mb-3 flex items-center gap-3">
      <span className="heading tnum text-2xl">{Math.round(last.health_score)}</span>
      <span className="flex flex-1 flex-wrap items-center gap-x-2 gap-y-1 text-sm text-muted-foreground">
        {t('health', 'Account health')}
        <RiskLevelBadge level={last.risk_level} />
      </span>
      <TrendLine
        data={points.map((point) => point.health_score)}
        width={96}
        height={24}
        color="currentColor"
        className={toneClasses[toneOf(last.health_score)].text}
      />
    </div>
  )
}
