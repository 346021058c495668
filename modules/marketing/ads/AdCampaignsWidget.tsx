import { BadgePercent } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PartProps } from '~/shared/nav/feature'
import { Card } from '~/shared/ui/Card'
import { CardRow } from '~/shared/ui/CardRow'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { adAddress, adMetrics, adStatusOf, formatAdMoney } from './ads'
import type { ListedAd } from './adsData'
import { useAdCampaigns } from './useAdCampaigns'

const cell = 'tnum w-24 shrink-0 text-end max-sm:hidden'
const inPercent = { style: 'percent', maximumFractionDigits: 2 } as const

/** The newest ad campaigns, and what their money has brought in. */
export function AdCampaignsWidget({ size = 'medium' }: PartProps) {
  const { t, i18n } = useTranslation('ads')
  const query = useAdCampaigns()
  const money = (amount: number, currency: string) => formatAdMoney(amount, { currency })
  /** As many as fit. */
  const figures = (
    [
      [t('widget.clicks', 'Clicks'), ({ clicks }) => clicks.toLocaleString(i18n.language)],
      [t('widget.ctr', 'CTR'), (ad) => (adMetrics(ad).ctr / 100).toLocaleString(i18n.language, inPercent)],
      [t('widget.cpc', 'Per click'), (ad) => money(adMetrics(ad).cpc, ad.currency)],
      [t('widget.cpm', 'Per 1,000 views'), (ad) => money(adMetrics(ad).cpm, ad.currency)],
    ] satisfies [label: string, figure: (ad: ListedAd) => string][]
  ).slice(0, { small: 0, medium: 3, large: 4 }[size])
  return (
    <Card
      title={t('widget.title', 'Ad campaigns')}
      open={{ href: '/marketing/ads', label: t('widget.open', 'Open ads') }}
    >
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('widget.failed', 'The campaigns could not be loaded')}
        skeleton={<Skeleton size="panel" rows={4} />}
        empty={<EmptyState icon={BadgePercent} size="panel" title={t('widget.empty', 'No ad campaigns yet')} />}
      >
        {(campaigns) => (
          <>
            {figures.length > 0 && (
              <p className="mx-2 flex gap-2.5 px-2 pb-1 text-xs text-muted-foreground" aria-hidden>
                <span className="flex-1" />
                {figures.map(([label]) => (
                  <span key={label} className={cell}>
                    {label}
                  </span>
                ))}
                <span className="w-24 shrink-0 text-end">{t('widget.spend', 'Spent')}</span>
              </p>
            )}
            <ul className="pb-2">
              {campaigns.slice(0, size === 'large' ? 8 : 5).map((campaign) => {
                const { id, name, status, spend, currency } = campaign
                const { label } = adStatusOf(status)
                return (
                  <CardRow key={id} href={adAddress(id)}>
                    <span className="min-w-0 flex-1 truncate">
                      {name}{' '}
                      <span className="text-xs text-muted-foreground">{t(label.key, label.english, { status })}</span>
                    </span>
                    {figures.map(([title, write]) => (
                      <span key={title} className={cell}>
                        <span className="sr-only">{title} </span>
                        {write(campaign)}
                      </span>
                    ))}
                    <span className="tnum w-24 shrink-0 text-end font-medium">
                      {formatAdMoney(spend, { currency })}
                    </span>
                  </CardRow>
                )
              })}
            </ul>
          </>
        )}
      </QueryView>
    </Card>
  )
}
