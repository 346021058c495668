import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import type { PointMovement } from './loyaltyData'

const titled = (type: string) => type.replaceAll('_', ' ').replaceAll(/\b\p{L}/gu, (letter) => letter.toUpperCase())

/** Points that came or went. */
export function LoyaltyTimelineEntry({ movement }: { movement: PointMovement }) {
  const { t, i18n } = useTranslation('retail')
  const { points, type, description, created_at } = movement
  const isGain = points > 0
  const color = isGain ? 'bg-green-soft text-green-text' : 'bg-orange-soft text-orange-text'
  const words: Record<string, string> = {
    reward_sent: t('movement.gift', 'Reward Sent'),
    purchase: t('movement.purchase', 'Purchase'),
    redeemed: t('movement.redeemed', 'Redeemed'),
    signup: t('movement.signup', 'Signup'),
    visit: t('movement.visit', 'Visit'),
    refund: t('common:status.refunded', 'Refunded'),
  }
  const at = new Date(created_at)
  const [day, time] = [
    at.toLocaleDateString(i18n.language, { dateStyle: 'medium' }),
    at.toLocaleTimeString(i18n.language, { timeStyle: 'short' }),
  ]
  const sum = points.toLocaleString(i18n.language)
  return (
    <li className="flex items-start gap-3 py-3">
      <span
        aria-hidden
        className={classes(
          'flex size-7 shrink-0 items-center justify-center rounded-full text-base font-semibold',
          color,
        )}
      >
        {isGain ? '+' : '−'}
      </span>
      <span className="min-w-0 flex-1 text-sm">
        <span className="block font-medium">{words[type ?? ''] ?? titled(type ?? '')}</span>
        {description && <span className="block wrap-break-word text-muted-foreground">{description}</span>}
        <span className="tnum block text-xs text-subtle-foreground">{`${day} • ${time}`}</span>
      </span>
      <span className={classes('tnum shrink-0 text-sm font-medium', isGain ? 'text-green-text' : 'text-orange-text')}>
        {t('pts', '{{sum}} pts', { sum: isGain ? `+${sum}` : sum })}
      </span>
    </li>
  )
}
