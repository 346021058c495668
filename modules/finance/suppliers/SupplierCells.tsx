import { Star } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Text } from '~/packages/core/text'
import { classes } from '~/shared/ui/classes'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { Tone } from '~/shared/ui/tones'

/** Of five. */
export function Stars({ rating }: { rating: number | null }) {
  const { t } = useTranslation('bills')
  if (!rating) return <span className="text-subtle-foreground">—</span>
  return (
    <span className="inline-flex gap-0.5">
      <span className="sr-only">{t('suppliers.stars', '{{rating}} of 5 stars', { rating })}</span>
      {[1, 2, 3, 4, 5].map((star) => (
        <Star
          key={star}
          size={14}
          aria-hidden
          className={classes(star <= rating ? 'fill-amber text-amber' : 'text-border')}
        />
      ))}
    </span>
  )
}

type Choices = Record<string, { label: Text; tone: Tone }>

export function ChoiceBadge({ choices, value }: { choices: Choices; value: string | null }) {
  const { t } = useTranslation()
  const chosen = value ? choices[value] : undefined
  if (!value) return null
  return (
    <StatusBadge status={value} label={chosen && t(chosen.label.key, chosen.label.english)} variant={chosen?.tone} />
  )
}

export function useChoiceOptions(choices: Choices) {
  const { t } = useTranslation()
  return Object.entries(choices).map(([value, { label, tone }]) => ({
    value,
    label: t(label.key, label.english),
    tone,
  }))
}
