import { useTranslation } from '~/packages/core/languages/useTranslation'
import { PageSection } from '~/modules/finance/services/PageSection'
import { writeMonth } from '~/shared/ui/days'
import { writeMoney } from '~/shared/ui/money'
import { useToday } from '~/shared/ui/useToday'
import { isInUse } from './assets'
import type { Asset } from './assetsData'
import { monthLater, worthOverLife } from './depreciation'
import { MarkedText } from '~/shared/ui/MarkedText'

/** What an asset is worth from its purchase to the end of its life, with today marked. */
export function AssetWorth({ asset }: { asset: Asset }) {
  const { t, i18n } = useTranslation('equipment')
  const currency = asset.currency ?? 'USD'
  const { life, lived, points } = worthOverLife(asset, useToday())
  const price = asset.purchase_price
  if (!isInUse(asset.status) || price <= 0) return null
  const write = (amount: number) => writeMoney(amount, currency, i18n.language)
  const now = points.find(({ place }) => place === lived)?.value ?? 0
  const at = ({ place, value }: { place: number; value: number }) => ({
    x: (place / life) * 100,
    y: 100 - (value / price) * 100,
  })
  const path = (from: number, to: number) =>
    points
      .filter(({ place }) => place >= from && place <= to)
      .map((point) => Object.values(at(point)).join(' '))
      .join('L')
  const today = at({ place: lived, value: now })
  const line = { fill: 'none', strokeWidth: 2, vectorEffect: 'non-scaling-stroke' as const }
  const month = (place: number) => writeMonth(monthLater(asset.purchase_date, place), i18n.language)
  return (
    <PageSection title={t('worth.title', 'Value over time')}>
      <p className="mb-4 text-sm text-muted-foreground">
        <MarkedText
          text={t('worth.now', '<b>{{worth}}</b> today, bought for {{price}}')}
          values={{ worth: write(now), price: write(price) }}
          marks={{ b: <bdi className="heading tnum me-1 text-2xl text-foreground" /> }}
        />
      </p>
      <div dir="ltr" aria-hidden className="tnum grid grid-cols-[auto_minmax(0,1fr)] gap-x-3 text-2xs">
        <div className="flex flex-col justify-between text-end text-subtle-foreground">
          {[price, price / 2, 0].map((amount) => (
            <span key={amount} className="-my-2">
              {write(amount)}
            </span>
          ))}
        </div>
        <div className="relative h-32">
          {[0, 50, 100].map((place) => (
            <span key={place} className="absolute inset-x-0 border-t" style={{ top: `${place}%` }} />
          ))}
          <svg viewBox="0 0 100 100" preserveAspectRatio="none" className="absolute inset-0 size-full overflow-visible">
            <path d={`M0 100L${path(0, lived)}L${today.x} 100Z`} className="fill-chart-1/10" />
            <path {...line} d={`M${path(lived, life)}`} className="stroke-chart-1/30" />
            <path {...line} d={`M${path(0, lived)}`} className="stroke-chart-1" />
          </svg>
          <span
            className="absolute size-2 -translate-1/2 rounded-full bg-chart-1"
            style={{ left: `${today.x}%`, top: `${today.y}%` }}
          />
        </div>
        <span />
        <div className="flex justify-between pt-2 text-subtle-foreground">
          <span>{month(0)}</span>
          <span>{month(life)}</span>
        </div>
      </div>
    </PageSection>
  )
}
