import { useMemberView } from '~/shared/people/memberView'
import { percentOf } from '~/modules/legal/equity/shares'
import { useSharePriceOf, useShareFormat } from '~/modules/legal/equity/useEquity'
import { usePriceNoteOf } from '~/modules/legal/equity/usePriceNote'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { LegalEntity } from '~/shared/companies/companies'
import { Card } from '~/shared/ui/Card'
import { writeDay } from '~/shared/ui/days'
import type { MyHolding } from './mySharesData'

type Props = { company: LegalEntity | undefined; holdings: MyHolding[] }

/** What the person holds of one company, class by class. */
export function HeldShares({ company, holdings }: Props) {
  const { t, i18n } = useTranslation('equity')
  const { count } = useShareFormat()
  // A founder may open the register. To others the company tells neither its worth nor how many shares there are.
  const isPreview = useMemberView()
  const seesRegister = useModuleAccess().canAccess('finance', 'view') && !isPreview
  const shares = holdings.reduce((sum, { shares_owned }) => sum + shares_owned, 0)
  return (
    <Card title={company?.entity_name ?? t('shares', 'Shares')}>
      {seesRegister && company && <Worth company={company} shares={shares} />}
      <ul className="divide-y border-t px-4">
        {holdings.map(({ id, share_class, shares_owned, since }) => (
          <li key={id} className="flex items-baseline gap-3 py-3 text-sm">
            <span className="min-w-0 flex-1">
              <span className="font-medium">{share_class}</span>
              {since && (
                <span className="block text-xs text-muted-foreground">
                  {t('mine.since', 'Since {{day}}', { day: writeDay(since, i18n.language) })}
                </span>
              )}
            </span>
            <span className="tnum text-base font-semibold">{count(shares_owned)}</span>
          </li>
        ))}
      </ul>
    </Card>
  )
}

function Worth({ company, shares }: { company: LegalEntity; shares: number }) {
  const { t } = useTranslation('equity')
  const { money, percent } = useShareFormat()
  const known = useSharePriceOf(company)
  const { price, note } = usePriceNoteOf(known)
  const figures = [
    {
      label: t('mine.worth', 'Worth now'),
      value: price === undefined ? undefined : price > 0 ? money(price * shares, company.currency || 'EUR') : '—',
      note,
    },
    {
      label: t('mine.part', 'Your part of the company'),
      value: known.issued === undefined ? undefined : percent(percentOf(shares, known.issued)),
      note: t('mine.partOf', 'Of all issued shares'),
    },
  ]
  return (
    <dl className="grid gap-4 border-t px-4 py-4 sm:grid-cols-2">
      {figures.map(({ label, value, note: source }) => (
        <div key={label}>
          <dt className="text-xs text-muted-foreground">{label}</dt>
          <dd className="heading tnum min-h-8 text-2xl">{value}</dd>
          <dd className="text-xs text-muted-foreground">{source}</dd>
        </div>
      ))}
    </dl>
  )
}
