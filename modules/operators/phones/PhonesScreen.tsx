/*
 * Divides the administration of telephone numbers into three tabs and keeps the open one in the
 * address, so that a reload or a shared address leads to the same tab. A tab's content is mounted
 * only while it is open. The senders tab puts together the regions that have a platform number, a
 * search through the account's numbers, and a comparison of accounts. Adopting a number from the
 * search invalidates the shared queries, and no state is passed between these sections.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useSearchParams } from 'react-router'
import { NumberFinder, type OwnedNumber } from '~/modules/phones/services/calls/NumberFinder'
import { useTelecomRegions } from '~/packages/core/phones/useTelecomRegions'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { FormSection } from '~/shared/ui/FormSection'
import { Page } from '~/shared/ui/Page'
import { showToast } from '~/shared/ui/showToast'
import { Tabs } from '~/shared/ui/Tabs'
import { AccountComparison } from './AccountComparison'
import { CountriesTab } from './CountriesTab'
import { NumbersTab } from './NumbersTab'

/**
 * What the adoption needs in one object: the number from the finder together with the code and
 * name of the country it was searched in.
 */
type Adopted = OwnedNumber & { code: string; name: string }

/** The telephone numbers of all workspaces, the countries that have them, and those from which the platform itself writes. */
export function PhonesScreen() {
  const { t } = useTranslation('admin')
  const [params, setParams] = useSearchParams()
  // The values double as what stands in the address, so renaming one breaks addresses that people
  // have kept.
  const tabs = [
    { value: 'numbers', label: t('twilioNumbers.title', 'Numbers') },
    { value: 'countries', label: t('telecomManager.title', 'Countries') },
    { value: 'senders', label: t('phones.senders', 'Senders') },
  ]
  // Looks the parameter up among the tabs, so an absent or unknown value falls back to 'numbers'.
  // With ?tab=senders the third tab opens, with ?tab=other the first. Choosing 'numbers' clears
  // the parameters, and a change replaces the history entry, so the back button leaves the screen
  // instead of walking through the tabs.
  const tab = tabs.find(({ value }) => value === params.get('tab'))?.value ?? 'numbers'
  return (
    <Page title={t('nav:platformPhones', 'Phones')} width="page">
      <Tabs
        label={t('nav:platformPhones', 'Phones')}
        tabs={tabs}
        value={tab}
        onChange={(next) => setParams(next === 'numbers' ? {} : { tab: next }, { replace: true })}
      />
      <div className="pt-6">
        {tab === 'numbers' && <NumbersTab />}
        {tab === 'countries' && <CountriesTab />}
        {tab === 'senders' && (
          <div className="max-w-form">
            <Senders />
            <SenderSearch />
            <AccountComparison />
          </div>
        )}
      </div>
    </Page>
  )
}

function Senders() {
  const { t } = useTranslation('admin')
  const { regions } = useTelecomRegions()
  // A region counts as a sender once it has a platform number; null and an empty text both leave
  // it out.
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
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  const adopt = useMutation({
    // Asks the backend to take over a number the account already has, hence skipPurchase. For the
    // code NO the number gets the name 'Platform NO Number'.
    mutationFn: ({ phoneNumber, twilioSid, code }: Adopted) =>
      callFunction('admin-phone-reconcile', {
        action: 'adopt',
        phoneNumber,
        twilioSid,
        countryCode: code,
        friendlyName: `Platform ${code} Number`,
        skipPurchase: true,
      }),
    // Refreshes both lists before the message appears: the telecom data, and the numbers on sale,
    // which are kept under a key of their own. The phone number and country come from the
    // variables of the call, not from its answer.
    onSuccess: async (_, { phoneNumber, name: countryName }) => {
      await Promise.all(
        ['telecom', 'numbers-for-sale'].map((list) => queryClient.invalidateQueries({ queryKey: [list] })),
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
  return (
    <FormSection columns={1} title={t('phones.search', 'Numbers in the account')}>
      <NumberFinder
        action={t('phones.adopt', 'Use as sender')}
        onChoose={async (owned, country) => {
          // Adopting changes the sender for a whole country, so nothing is sent before the
          // operator agrees.
          const isSure = await askToConfirm({
            title: t('phones.adoptTitle', 'Send SMS from {{number}}?', { number: owned.phoneNumber }),
            text: t('phones.adoptText', 'The platform then uses it for everybody in {{countryName}}.', {
              countryName: country.name,
            }),
            action: t('phones.adopt', 'Use as sender'),
            danger: false,
          })
          // Merges number and country into one Adopted object. The caught failure lets the promise
          // given to the finder resolve either way; the mutation still has the error and its
          // failure title.
          if (isSure) await adopt.mutateAsync({ ...owned, ...country }).catch(() => undefined)
        }}
      />
    </FormSection>
  )
}
