import { Clock, Flame } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Tag } from '~/shared/ui/Tag'
import type { Tone } from '~/shared/ui/tones'
import { useNow } from '~/shared/ui/useNow'

const [minute, hour, day] = [60_000, 3_600_000, 86_400_000]

type Props = { dueAt: string | null; breached?: boolean; label?: string; compact?: boolean }

/** How long there is still time for an answer. It follows the clock. */
export function SlaBadge({ dueAt, breached = false, label = 'SLA', compact = false }: Props) {
  const { t, i18n } = useTranslation('work')
  const now = useNow()
  if (!dueAt) return null
  const left = Date.parse(dueAt) - now.getTime()
  const isOverdue = breached || left < 0
  const isUrgent = isOverdue || left < 2 * hour
  const tone: Tone = isOverdue ? 'red' : isUrgent ? 'orange' : left < 8 * hour ? 'amber' : 'green'
  const time = distance(left, i18n.language)
  const Icon = isUrgent ? Flame : Clock
  return (
    <Tag color={tone}>
      <span className="tnum inline-flex items-center gap-1">
        <Icon size={12} aria-hidden />
        {!compact && `${label}: `}
        {isOverdue ? t('requests.overdue', 'Overdue {{time}}', { time }) : time}
      </span>
    </Tag>
  )
}

/** "45m", "7h", "3 days". */
function distance(milliseconds: number, language: string): string {
  const length = Math.abs(milliseconds)
  const [unit, size] =
    length < hour ? (['minute', minute] as const) : length < day ? (['hour', hour] as const) : (['day', day] as const)
  const unitDisplay = unit === 'day' ? 'long' : 'narrow'
  return new Intl.NumberFormat(language, { style: 'unit', unit, unitDisplay }).format(Math.floor(length / size))
}

type PairProps = {
  responseDueAt: string | null
  resolutionDueAt: string | null
  responseBreached?: boolean
  resolutionBreached?: boolean
}

/** Until when a request wants its first answer, and its end. */
export function RequestSlaBadges({ responseDueAt, resolutionDueAt, responseBreached, resolutionBreached }: PairProps) {
  const { t } = useTranslation('common')
  if (!responseDueAt && !resolutionDueAt) return null
  return (
    <span className="flex flex-wrap gap-1">
      <SlaBadge dueAt={responseDueAt} breached={responseBreached} label={t('i18n.response', 'Response')} />
      <SlaBadge dueAt={resolutionDueAt} breached={resolutionBreached} label={t('i18n.resolution', 'Resolution')} />
    </span>
  )
}
