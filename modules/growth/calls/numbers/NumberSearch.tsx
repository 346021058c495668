import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { SearchX } from 'lucide-react'
import { useState } from 'react'
import { telephonyQuery } from '~/modules/growth/calls/softphone/telephonyQuery'
import { TelephonyNotConnected } from '~/modules/growth/services/calls/TelephonyNotConnected'
import { browserCountry, countryOptions } from '~/packages/core/countries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { Combobox } from '~/shared/ui/Combobox'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { showToast } from '~/shared/ui/showToast'
import { numberLists } from './numbersData'

type OwnedNumber = { phoneNumber: string; friendlyName: string; twilioSid: string }
type Kind = 'local' | 'mobile' | 'tollfree'

/** What the provider has in a country, by kind, and what it costs. */
export function NumberSearch({ onClose, onTaken }: { onClose: () => void; onTaken: (numberId: string) => void }) {
  const { t, i18n } = useTranslation('calls')
  const { data: telephony } = useQuery(telephonyQuery(useWorkspaceId()))
  return (
    <Dialog
      title={t('numbers.search', 'Search numbers')}
      text={t('numbers.searchText', 'See which numbers the provider has, and what they cost')}
      onClose={onClose}
    >
      {telephony && telephony !== 'provider' ? (
        <TelephonyNotConnected />
      ) : (
        <Search key={i18n.language} language={i18n.language} onTaken={onTaken} />
      )}
    </Dialog>
  )
}

function Search({ language, onTaken }: { language: string; onTaken: (numberId: string) => void }) {
  const { t } = useTranslation('calls')
  const workspaceId = useWorkspaceId()
  const [countryCode, setCountry] = useState(browserCountry() || 'GB')
  const [type, setType] = useState<Kind>('local')
  const query = useQuery({
    queryKey: ['numbers-for-sale', workspaceId, countryCode, type],
    queryFn: () => callFunction('telecom-search-numbers', { workspaceId, countryCode, type }),
    staleTime: 60_000,
    retry: false,
  })
  const queryClient = useQueryClient()
  const take = useMutation({
    mutationFn: ({ phoneNumber, friendlyName, twilioSid }: OwnedNumber) => {
      const number = { phoneNumber, friendlyName, twilioSid, countryCode }
      return callFunction('telecom-purchase-number', { workspaceId, skipPurchase: true, ...number })
    },
    onSuccess: async ({ phoneNumber, phoneNumberId, isTestNumber }) => {
      showToast({
        title: isTestNumber
          ? t('phone:platformNumbers.testNumberAddedTitle', 'Test number added!')
          : t('phone:platformNumbers.numberAddedTitle', 'Number added!'),
        text: t('phone:platformNumbers.numberAddedDesc', '{{phoneNumber}} has been added to your workspace.', {
          phoneNumber,
        }),
      })
      await Promise.all(numberLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
      onTaken(phoneNumberId)
    },
    meta: { failureTitle: t('phone:platformNumbers.failedToAddNumber', 'Failed to add number') },
  })
  const kinds: { value: Kind; label: string }[] = [
    { value: 'local', label: t('numbers.local', 'Local') },
    { value: 'mobile', label: t('numbers.mobile', 'Mobile') },
    { value: 'tollfree', label: t('numbers.tollfree', 'Toll-free') },
  ]
  const countries = countryOptions(language)
  const countryName = countries.find(({ value }) => value === countryCode)?.label ?? countryCode
  const searchType = kinds.find(({ value }) => value === type)?.label.toLocaleLowerCase(language) ?? type
  const write = (price: number, currency: string) =>
    new Intl.NumberFormat(language, { style: 'currency', currency }).format(price)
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
                  <Button
                    size="sm"
                    loading={take.isPending && take.variables.phoneNumber === owned.phoneNumber}
                    disabled={take.isPending}
                    onClick={() => take.mutate(owned)}
                  >
                    {t('numbers.take', 'Add')}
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
