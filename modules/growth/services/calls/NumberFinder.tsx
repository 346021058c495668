import { useQuery } from '@tanstack/react-query'
import { SearchX } from 'lucide-react'
import { useState } from 'react'
import { browserCountry, countryOptions } from '~/packages/core/countries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { Combobox } from '~/shared/ui/Combobox'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { TelephonyNotConnected } from './TelephonyNotConnected'

/** A number that the account of this copy holds already. */
export type OwnedNumber = { phoneNumber: string; friendlyName: string; twilioSid: string }
type Kind = 'local' | 'mobile' | 'tollfree'

type Props = {
  /** Without it whoever runs the platform looks for its own numbers. */
  workspaceId?: string
  /** What happens with a number that is chosen. */
  action: string
  onChoose: (owned: OwnedNumber, country: { code: string; name: string }) => Promise<unknown>
}

/** What the provider has in a country, by kind, and what it costs. What the account holds already can be chosen. */
export function NumberFinder({ workspaceId, action, onChoose }: Props) {
  const { t, i18n } = useTranslation('calls')
  const [countryCode, setCountry] = useState(browserCountry() || 'GB')
  const [type, setType] = useState<Kind>('local')
  const query = useQuery({
    queryKey: ['numbers-for-sale', workspaceId, countryCode, type],
    queryFn: () => callFunction('telecom-search-numbers', { workspaceId, countryCode, type }),
    staleTime: 60_000,
    retry: false,
  })
  const kinds: { value: Kind; label: string }[] = [
    { value: 'local', label: t('numbers.local', 'Local') },
    { value: 'mobile', label: t('numbers.mobile', 'Mobile') },
    { value: 'tollfree', label: t('numbers.tollfree', 'Toll-free') },
  ]
  const countries = countryOptions(i18n.language)
  const countryName = countries.find(({ value }) => value === countryCode)?.label ?? countryCode
  const searchType = kinds.find(({ value }) => value === type)?.label.toLocaleLowerCase(i18n.language) ?? type
  const write = (price: number, currency: string) =>
    new Intl.NumberFormat(i18n.language, { style: 'currency', currency }).format(price)
  if (query.data?.isConnected === false) return <TelephonyNotConnected />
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
            />
          ) : (
            <ul className="divide-y text-sm">
              {ownedNumbers.map((owned) => (
                <li key={owned.phoneNumber} className="flex items-center gap-3 py-2">
                  <bdi className="tnum font-medium">{owned.phoneNumber}</bdi>
                  <span className="min-w-0 flex-1 truncate text-muted-foreground">
                    {t('numbers.held', 'In the account already')}
                  </span>
                  <Button size="sm" onClick={() => onChoose(owned, { code: countryCode, name: countryName })}>
                    {action}
                  </Button>
                </li>
              ))}
              {numbers.map(({ phoneNumber, place, monthlyPrice, currency }) => (
                <li key={phoneNumber} className="flex items-center gap-3 py-2.5">
                  <bdi className="tnum font-medium">{phoneNumber}</bdi>
                  <span className="min-w-0 flex-1 truncate text-muted-foreground">{place}</span>
                  {monthlyPrice !== null && currency && (
                    <span className="tnum">
                      {t('numbers.aMonth', '{{price}} a month', { price: write(monthlyPrice, currency) })}
                    </span>
                  )}
                </li>
              ))}
            </ul>
          )
        }
      </QueryView>
    </div>
  )
}
