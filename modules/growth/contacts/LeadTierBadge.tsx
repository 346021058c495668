import { Flame, Snowflake, Sun, type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { leadPoints, type LeadScore, type LeadTier } from '~/modules/growth/services/leadScore'
import { classes } from '~/shared/ui/classes'
import { toneClasses, type Tone } from '~/shared/ui/tones'
import { Tooltip } from '~/shared/ui/Tooltip'

const looks: Record<LeadTier, [LucideIcon, Tone]> = {
  hot: [Flame, 'red'],
  warm: [Sun, 'amber'],
  cold: [Snowflake, 'blue'],
}

/** How likely somebody buys. Pointed at, it says what speaks for that and what is missing. */
export function LeadTierBadge({ lead: { score, tier, suggestedTier, factors } }: { lead: LeadScore }) {
  const { t, i18n } = useTranslation('crm')
  const shown = tier ?? suggestedTier
  const [Icon, tone] = looks[shown]
  const names: Record<keyof typeof leadPoints, string> = {
    hasEmail: t('leads.email', 'email'),
    hasPhone: t('leads.phone', 'phone number'),
    hasCompany: t('leads.company', 'company'),
    hasDeal: t('leads.deal', 'deal'),
    recentActivity: t('leads.recent', 'activity within a week'),
  }
  const list = new Intl.ListFormat(i18n.language, { type: 'conjunction' })
  const namesOf = (isThere: boolean) =>
    list.format(
      Object.entries(names).flatMap(([name, word]) => (factors[name as keyof typeof names] === isThere ? word : [])),
    )
  const reason = [
    t('leads.points', '{{score}} of 100 points', { score }),
    namesOf(true) && t('leads.there', 'There: {{names}}', { names: namesOf(true) }),
    namesOf(false) && t('leads.missing', 'Missing: {{names}}', { names: namesOf(false) }),
  ]
  const labels = { hot: t('leads.hot', 'Hot'), warm: t('leads.warm', 'Warm'), cold: t('leads.cold', 'Cold') }
  return (
    <Tooltip text={reason.filter(Boolean).join('. ')}>
      <button
        type="button"
        className={classes(
          'inline-flex h-5 cursor-default items-center gap-1 rounded-full ps-1.5 pe-2 text-xs font-medium',
          toneClasses[tone].soft,
        )}
      >
        <Icon size={12} aria-hidden />
        {labels[shown]}
      </button>
    </Tooltip>
  )
}
