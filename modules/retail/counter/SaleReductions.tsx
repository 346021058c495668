import { toCoins } from '~/packages/core/coins'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { totalsOf, type Sale } from '~/modules/retail/services/sale/sale'
import { writeExactly } from '~/shared/ui/money'

/** What makes the total less than the lines above it, as rows of a description list. */
export function SaleReductions({ sale, currency }: { sale: Sale; currency: string }) {
  const { t, i18n } = useTranslation('retail')
  const { allowed, free, redeemed } = totalsOf(sale, currency)
  return [
    { label: t('promised', 'Discount'), sum: toCoins(allowed - free, currency) },
    { label: t('allowed', 'Given for free'), sum: free },
    { label: t('ptsRedeemed', '{{count}} pts redeemed', { count: redeemed.points }), sum: redeemed.value },
  ]
    .filter(({ sum }) => sum > 0)
    .map(({ label, sum }) => (
      <div key={label} className="flex justify-between text-base text-muted-foreground">
        <dt>{label}</dt>
        <dd className="tnum">{writeExactly(-sum, currency, i18n.language)}</dd>
      </div>
    ))
}
