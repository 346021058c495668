/*
 * Turns the words that Google uses for ratings, levels and states into badges with a label and a
 * color. Upper and lower case make no difference to which badge is chosen. What happens with a
 * missing or unknown word differs from badge to badge.
 */
import { ArrowDown, ArrowUp } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'

/** How something does beside the same of others, as Google rates it. */
export function QualityBadge({ rating }: { rating: string | undefined }) {
  const { t } = useTranslation('ads')
  const value = rating?.toUpperCase() ?? ''
  // Looks for a part of the word, so 'ABOVE_AVERAGE' and 'above' both count.
  if (value.includes('ABOVE')) {
    return <StatusBadge status="above" label={t('i18n.aboveAvg', 'Above Avg')} variant="green" icon={ArrowUp} />
  }
  if (value.includes('BELOW')) {
    return <StatusBadge status="below" label={t('i18n.belowAvg', 'Below Avg')} variant="red" icon={ArrowDown} />
  }
  // A missing rating ends up here too and reads as average, so callers should first make sure that
  // there is one, as `KeywordDialog` does by the score.
  return <StatusBadge status="average" label={t('i18n.average', 'Average')} variant="neutral" showDot={false} />
}

/** How hard a keyword is fought for. */
export function LevelBadge({ level }: { level: string | undefined }) {
  const { t } = useTranslation('ads')
  const value = level?.toUpperCase()
  // Unlike the ratings above, the whole word has to match; anything else is shown as unknown.
  if (value === 'LOW') return <StatusBadge status="low" label={t('priority.low', 'Low')} variant="green" />
  if (value === 'MEDIUM') return <StatusBadge status="medium" label={t('priority.medium', 'Medium')} variant="amber" />
  if (value === 'HIGH') return <StatusBadge status="high" label={t('priority.high', 'High')} variant="red" />
  return <StatusBadge status="unknown" label={t('i18n.unknown', 'Unknown')} variant="neutral" />
}

/**
 * The names have to be in lower case, as the strength is lowered before it is compared with them.
 */
const strengths = { excellent: 'green', good: 'blue', average: 'amber', poor: 'orange' } as const

/** How much a search ad gives Google to choose from, in its own word. */
export function AdStrengthBadge({ strength }: { strength: string | undefined }) {
  // Without a strength there is no badge at all, where the other badges show a neutral one.
  if (!strength) return null
  const value = strength.toLowerCase()
  const variant = Object.entries(strengths).find(([name]) => name === value)?.[1] ?? 'neutral'
  return <StatusBadge status={value} label={strength} variant={variant} />
}

export function KeywordStatusBadge({ status }: { status: string | undefined }) {
  const { t } = useTranslation('ads')
  const value = status?.toLowerCase()
  if (value === 'enabled') return <StatusBadge status="enabled" label={t('i18n.enabled', 'Enabled')} variant="green" />
  if (value === 'paused') return <StatusBadge status="paused" label={t('status.paused', 'Paused')} variant="neutral" />
  if (value === 'removed') return <StatusBadge status="removed" label={t('i18n.removed', 'Removed')} variant="red" />
  // A status not listed above is shown in its own word, and “Unknown” stands in only for a missing
  // or empty one.
  return <StatusBadge status="unknown" label={status || t('i18n.unknown', 'Unknown')} variant="neutral" />
}
