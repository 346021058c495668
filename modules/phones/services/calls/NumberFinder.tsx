/*
 * Lets somebody pick a country and a kind of number, and lists what the backend finds: numbers the
 * account holds, which can be chosen, and numbers for sale, which can be bought if the caller
 * allows it. Country and wanted kind are local state; the kind that is really searched is derived
 * from them and from what the region supports. Both go into the query key, so changing either
 * starts another search or shows a cached one. Choosing and buying are left to the caller's
 * functions.
 */
import { inSentence } from '~/packages/core/languages/inSentence'
import { queryOptions, useQuery } from '@tanstack/react-query'
import { SearchX } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { browserCountry, countryOptions } from '~/packages/core/countries'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { useTelecomRegions } from '~/packages/core/phones/useTelecomRegions'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { Combobox } from '~/shared/ui/Combobox'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { TelephonyNotConnected } from './TelephonyNotConnected'
import { TelephonyNotOpen } from './TelephonyNotOpen'

/** A number that the account of this copy holds already. */
export type OwnedNumber = { phoneNumber: string; friendlyName: string; twilioSid: string }
/** One that can be bought, with what it costs a month. */
export type NumberForSale = {
  phoneNumber: string
  place: string | null
  monthlyPrice: number | null
  currency: string | null
}
export type NumberKind = 'local' | 'mobile' | 'tollfree'
type Country = { code: string; name: string }

type Props = {
  /** Without it whoever runs the platform looks for its own numbers. */
  workspaceId?: string
  start?: { country: string; type: NumberKind }
  /** What happens with a number that the account holds. */
  action: string
  onChoose: (owned: OwnedNumber, country: Country) => unknown
  /** Without it numbers for sale are only listed. */
  onBuy?: (number: NumberForSale, country: Country, type: NumberKind) => void
  /** What somebody can do where there are none. */
  whenNone?: (country: Country) => ReactNode
}

/** What a number costs a month, in the words of the reader. */
export const writePrice = (language: string, { monthlyPrice, currency }: NumberForSale): string | undefined =>
  monthlyPrice !== null && currency
    ? new Intl.NumberFormat(language, { style: 'currency', currency }).format(monthlyPrice)
    : undefined

/**
 * The key holds everything the request depends on, so answers for different countries or kinds
 * never mix. Going back to a pair within a minute shows the cached answer without asking again. A
 * failed search is not repeated, so the error appears at once.
 */
export const numbersForSaleQuery = (workspaceId: string | undefined, countryCode: string, type: NumberKind) =>
  queryOptions({
    queryKey: ['numbers-for-sale', workspaceId, countryCode, type],
    queryFn: () => callFunction('telecom-search-numbers', { workspaceId, countryCode, type }),
    staleTime: 60_000,
    retry: false,
  })

/** What the provider has in a country, by kind, and what it costs. What the account holds already can be chosen. */
export function NumberFinder({ workspaceId, start, action, onChoose, onBuy, whenNone }: Props) {
  const { t, i18n } = useTranslation('calls')
  // An empty country in start falls through as well, first to that of the browser and then to GB.
  // Like the kind below, start is read on the first render only; a later change of it has no
  // effect.
  const [countryCode, setCountry] = useState(start?.country || browserCountry() || 'GB')
  const [wanted, setType] = useState<NumberKind>(start?.type ?? 'local')
  const region = useTelecomRegions().regions.find(({ country_code }) => country_code === countryCode)
  // Operators look at all that there is, and say what of it workspaces get.
  const isOffered = { local: region?.supports_landline, mobile: region?.supports_mobile, tollfree: true }
  const all: { value: NumberKind; label: string }[] = [
    { value: 'local', label: t('numbers.local', 'Local') },
    { value: 'mobile', label: t('numbers.mobile', 'Mobile') },
    { value: 'tollfree', label: t('numbers.tollfree', 'Toll-free') },
  ]
  // Only an explicit false hides a kind. While regions are loading, or for a country without an
  // entry, the flags are undefined and every kind stays. A workspace in a region with landlines
  // but no mobiles gets local and tollfree; without a workspaceId all three remain.
  const kinds = all.filter(({ value }) => !workspaceId || isOffered[value] !== false)
  // The wish is kept apart from what is searched. Somebody who wants mobile and moves to a country
  // without it searches local there, and gets mobile again on moving back, because wanted was
  // never overwritten. Toll-free is never filtered out, so kinds always has an entry.
  const type = kinds.find(({ value }) => value === wanted)?.value ?? kinds[0]?.value ?? 'tollfree'
  const query = useQuery(numbersForSaleQuery(workspaceId, countryCode, type))
  const countries = countryOptions(i18n.language)
  const countryName = countries.find(({ value }) => value === countryCode)?.label ?? countryCode
  const searchType = inSentence(kinds.find(({ value }) => value === type)?.label ?? type)
  const country = { code: countryCode, name: countryName }
  // Compared with false because data is undefined until the first answer, and loading must not
  // look like a missing connection. Both returns replace the country picker too, and stand after
  // all hooks so that these run in the same order on every render.
  if (query.data?.isConnected === false) return <TelephonyNotConnected />
  if (query.data?.isOpen === false) return <TelephonyNotOpen />
  return (
    <div className="grid gap-4">
      <Combobox
        label={t('numbers.country', 'Country')}
        options={countries}
        value={countryCode}
        onChange={(code) => code && setCountry(code)}
      />
      <SegmentedRadioGroup isWide label={t('numbers.kind', 'Kind')} options={kinds} value={type} onChange={setType} />
      <QueryView query={query} size="panel" errorTitle={t('numbers.searchFailed', 'Search failed')}>
        {({ numbers, ownedNumbers }) =>
          numbers.length + ownedNumbers.length === 0 ? (
            <EmptyState
              icon={SearchX}
              size="panel"
              title={t('numbers.noneFound', 'No numbers available')}
              text={t(
                'numbers.noneFoundText',
                'No {{searchType}} numbers found for {{countryName}}. Try a different type.',
                { searchType, countryName },
              )}
              actions={whenNone?.(country)}
            />
          ) : (
            <ul className="divide-y text-sm">
              {ownedNumbers.map((owned) => (
                <li key={owned.phoneNumber} className="flex items-center gap-3 py-2">
                  <bdi className="tnum font-medium">{formatPhoneForDisplay(owned.phoneNumber)}</bdi>
                  <span className="min-w-0 flex-1 truncate text-muted-foreground">
                    {t('numbers.held', 'In the account already')}
                  </span>
                  <Button size="sm" onClick={() => onChoose(owned, country)}>
                    {action}
                  </Button>
                </li>
              ))}
              {numbers.map((number) => {
                // Undefined when the amount or the currency is null; the number is then listed
                // without price or button. An amount of 0 with a currency still gives text, so it
                // counts as a price.
                const price = writePrice(i18n.language, number)
                return (
                  <li key={number.phoneNumber} className="flex items-center gap-3 py-2">
                    <bdi className="tnum font-medium">{formatPhoneForDisplay(number.phoneNumber)}</bdi>
                    <span className="min-w-0 flex-1 truncate text-muted-foreground">{number.place}</span>
                    {price && <span className="tnum">{t('numbers.aMonth', '{{price}} a month', { price })}</span>}
                    {/* Nothing is bought whose price nobody has read. */}
                    {price && onBuy && (
                      <Button size="sm" onClick={() => onBuy(number, country, type)}>
                        {t('numbers.buy', 'Buy')}
                      </Button>
                    )}
                  </li>
                )
              })}
            </ul>
          )
        }
      </QueryView>
    </div>
  )
}
