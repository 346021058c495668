import { useQuery } from '@tanstack/react-query'
import { contactQuery } from '~/modules/growth/contacts/contactsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { PartProps } from '~/shared/nav/feature'
import { SideCard } from '~/shared/records/SideCard'
import { Moment } from '~/shared/ui/Moment'
import { Tag } from '~/shared/ui/Tag'
import { useContactLoyalty } from './useContactLoyalty'

const titled = (words: string) => words.charAt(0).toUpperCase() + words.slice(1).replaceAll('_', ' ')

/** Points, tier and last purchases of a contact who also buys in the shop. */
export function ContactLoyaltyCard({ recordId }: PartProps) {
  const { t, i18n } = useTranslation('crm')
  const { data: contact } = useQuery(contactQuery(useWorkspaceId(), recordId))
  const { data: loyalty } = useContactLoyalty(contact?.id === recordId ? contact : undefined)
  if (!loyalty) return null
  const tiers: Record<string, string> = {
    bronze: t('loyalty.bronze', 'Bronze'),
    silver: t('loyalty.silver', 'Silver'),
    gold: t('loyalty.gold', 'Gold'),
    platinum: t('loyalty.platinum', 'Platinum'),
  }
  const kinds: Record<string, string> = {
    reward_sent: t('loyalty.gift', 'Gift'),
    purchase: t('loyalty.purchase', 'Purchase'),
    redeemed: t('loyalty.redeemed', 'Paid with points'),
    signup: t('loyalty.signup', 'Signed up'),
    visit: t('loyalty.visit', 'Visit'),
    refund: t('common:status.refunded', 'Refunded'),
  }
  const { loyaltyPoints, loyaltyTier, visitCount, transactions } = loyalty
  return (
    <SideCard title={t('loyalty.title', 'In the shop')}>
      <p className="mt-1 flex flex-wrap items-baseline gap-x-2 text-sm text-muted-foreground">
        <span className="heading tnum text-xl text-foreground">{loyaltyPoints.toLocaleString(i18n.language)}</span>
        {t('loyalty.points', 'points')}
        {loyaltyTier && <Tag color="amber">{tiers[loyaltyTier] ?? titled(loyaltyTier)}</Tag>}
        {visitCount !== null && (
          <span className="ms-auto text-xs">
            {t('loyalty.visits', {
              defaultValue_one: '1 visit',
              defaultValue_other: '{{count}} visits',
              count: visitCount,
            })}
          </span>
        )}
      </p>
      {transactions.length > 0 && (
        <ul className="mt-2 text-sm">
          {transactions.slice(0, 5).map(({ id, type, points, description, created_at }) => (
            <li key={id} className="flex min-h-8 items-center gap-2">
              <span className="min-w-0 flex-1 truncate" title={description ?? undefined}>
                {kinds[type ?? ''] ?? titled(type ?? '')}
              </span>
              <span className="text-xs text-subtle-foreground">
                <Moment value={created_at} />
              </span>
              <span className={`tnum w-12 text-end font-medium ${points < 0 ? 'text-orange-text' : 'text-green-text'}`}>
                {points.toLocaleString(i18n.language, { signDisplay: 'always' })}
              </span>
            </li>
          ))}
        </ul>
      )}
    </SideCard>
  )
}
