import { useTranslation } from 'react-i18next'
import { useHealthHistory } from '~/modules/growth/services/accountHealth'
import { toneClasses, type Tone } from '~/shared/ui/tones'

const size = { width: 96, height: 24 }

const toneOf = (score: number): Tone => (score >= 70 ? 'green' : score >= 40 ? 'amber' : 'red')

/** How well the customer is doing, as a small line. Without points there is nothing to show. */
export function AccountHealth({ companyId }: { companyId: string }) {
  const { t } = useTranslation('crm')
  const { data: points = [] } = useHealthHistory(companyId)
  const last = points.at(-1)
  if (!last) return null
  const step = size.width / Math.max(1, points.length - 1)
  const line = points.map(({ health_score }, index) => `${index * step},${size.height * (1 - health_score / 100)}`)
  return (
    <div className="mb-3 flex items-center gap-3">
      <span className="heading tnum text-2xl">{Math.round(last.health_score)}</span>
      <span className="flex-1 text-sm text-muted-foreground">{t('health', 'Account health')}</span>
      <svg
        {...size}
        viewBox={`0 -2 ${size.width} ${size.height + 4}`}
        aria-hidden
        className={toneClasses[toneOf(last.health_score)].text}
      >
        <polyline points={line.join(' ')} fill="none" stroke="currentColor" strokeWidth="1.5" strokeLinejoin="round" />
      </svg>
    </div>
  )
}
