import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { TelephonyNotConnected } from '~/modules/growth/services/calls/TelephonyNotConnected'
import { useTelecomRegions } from '~/modules/meetings/services/useTelecomRegions'
import { browserCountry, countryOptions } from '~/packages/core/countries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { Combobox } from '~/shared/ui/Combobox'
import { FormSection } from '~/shared/ui/FormSection'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { showToast } from '~/shared/ui/showToast'
import { Tabs } from '~/shared/ui/Tabs'
import { AccountComparison } from './AccountComparison'

type OwnedNumber = { phoneNumber: string; friendlyName: string; twilioSid: string }

/** The numbers from which the platform itself writes and calls. */
export function PhonesScreen() {
  const { t } = useTranslation('admin')
  return (
    <Page title={t('nav:platformPhones', 'Phones')} width="form">
      <Tabs
        label={t('nav:platformPhones', 'Phones')}
        tabs={[{ value: 'senders', label: t('phones.senders', 'Senders') }]}
        value="senders"
        onChange={() => undefined}
      />
      <div className="pt-6">
        <Senders />
        <SenderSearch />
        <AccountComparison />
      </div>
    </Page>
  )
}

function Senders() {
  const { t } = useTranslation('admin')
  const { regions } = useTelecomRegions()
  const senders = regions.filter(({ platform_inbound_number }) => platform_inbound_number)
  return (
    <FormSection columns={1} title={t('phones.senders', 'Senders')}>
      {senders.length === 0 && <p className="text-sm text-muted-foreground">{t('phones.none', 'None yet')}</p>}
      {senders.length > 0 && (
        <ul className="divide-y border-y text-sm">
          {senders.map(({ id, country_name, country_code, platform_inbound_number }) => (
            <li key={id} className="flex items-center gap-3 py-2.5">
              <span className="min-w-0 flex-1 truncate">{country_name ?? country_code}</span>
              <bdi className="tnum font-medium">{platform_inbound_number}</bdi>
            </li>
          ))}
        </ul>
      )}
    </FormSection>
  )
}

function SenderSearch() {
  const { t, i18n } = useTranslation('admin')
  const queryClient = useQueryClient()
  const [countryCode, setCountry] = useState(browserCountry() || 'GB')
  const [type, setType] = useState('local')
  const query = useQuery({
    queryKey: ['platform-numbers', countryCode, type],
    queryFn: () => callFunction('telecom-search-numbers', { countryCode, type }),
    retry: false,
  })
  const countries = countryOptions(i18n.language)
  const countryName = countries.find(({ value }) => value === countryCode)?.label ?? countryCode
  const adopt = useMutation({
    mutationFn: ({ phoneNumber, twilioSid }: OwnedNumber) =>
      callFunction('admin-phone-reconcile', {
        action: 'adopt',
        phoneNumber,
        twilioSid,
        countryCode,
        friendlyName: `Platform ${countryCode} Number`,
        skipPurchase: true,
      }),
    onSuccess: async (_, { phoneNumber }) => {
      await Promise.all(
        [['telecom'], ['platform-numbers']].map((queryKey) => queryClient.invalidateQueries({ queryKey })),
      )
      showToast({
        title: t('phone:platformNumbers.adoptedTitle', 'Number adopted!'),
        text: t(
          'phone:platformNumbers.purchasedRegionLiveDesc',
          '{{phoneNumber}} is now the {{countryName}} platform sender — the region is live for system SMS.',
          { phoneNumber, countryName },
        ),
      })
    },
    meta: { failureTitle: t('phone:platformNumbers.adoptFailed', 'Failed to adopt number') },
  })
  const askToAdopt = async (owned: OwnedNumber) => {
    const isSure = await askToConfirm({
      title: t('phones.adoptTitle', 'Write from {{number}}?', { number: owned.phoneNumber }),
      text: t('phones.adoptText', 'The platform then uses it for everybody in {{countryName}}.', { countryName }),
      action: t('phones.adopt', 'Make sender'),
      danger: false,
    })
    if (isSure) await adopt.mutateAsync(owned).catch(() => undefined)
  }
  return (
    <FormSection columns={1} title={t('phones.search', 'Numbers of the account')}>
      <Combobox
        label={t('phones.country', 'Country')}
        options={countries}
        value={countryCode}
        onChange={(code) => code && setCountry(code)}
      />
      <SegmentedRadioGroup
        isWide
        label={t('calls:numbers.kind', 'Kind')}
        value={type}
        onChange={setType}
        options={[
          { value: 'local', label: t('calls:numbers.local', 'Local') },
          { value: 'mobile', label: t('calls:numbers.mobile', 'Mobile') },
          { value: 'tollfree', label: t('calls:numbers.tollfree', 'Toll-free') },
        ]}
      />
      <QueryView query={query} size="panel" errorTitle={t('phone:platformNumbers.searchFailed', 'Search failed')}>
        {({ isConnected, ownedNumbers }) =>
          !isConnected ? (
            <TelephonyNotConnected />
          ) : ownedNumbers.length === 0 ? (
            <p className="text-sm text-muted-foreground">
              {t('phones.noneHeld', 'The account holds no free numbers of this kind there')}
            </p>
          ) : (
            <ul className="divide-y border-y text-sm">
              {ownedNumbers.map((owned) => (
                <li key={owned.phoneNumber} className="flex items-center gap-3 py-2">
                  <bdi className="tnum min-w-0 flex-1 font-medium">{owned.phoneNumber}</bdi>
                  <Button size="sm" onClick={() => askToAdopt(owned)}>
                    {t('phones.adopt', 'Make sender')}
                  </Button>
                </li>
              ))}
            </ul>
          )
        }
      </QueryView>
    </FormSection>
  )
}
