/*
 * Shows the conversions of one Google ad account and lets editors add to them. `Conversions`
 * settles which account is meant and hands it to `OfAccount`, which loads the list and holds
 * whether the dialog for a new conversion is open. Each `Row` then offers the code to copy. The
 * dialog reports back only that it closes; a new conversion reaches the list because the dialog
 * invalidates the query that `OfAccount` reads.
 */
import { useQuery } from '@tanstack/react-query'
import { Copy, Plus } from 'lucide-react'
import { useState } from 'react'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useConnection } from '~/shared/connections/useConnection'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { formatAdMoney } from '~/modules/marketing/ads/ads'
import { adAccountsQuery, type AdAccount } from '~/modules/marketing/ads/adsData'
import { GoogleAnswer } from '~/modules/marketing/ads/keywords/GoogleAnswer'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import { ConversionActionForm } from './ConversionActionForm'
import { conversionsQuery, type AdConversion } from './conversionsData'
import { useConversionCategories } from './useConversionCategories'

/** What counts as brought in by ads at Google, which is asked for it. Nothing unless it is connected. */
export function Conversions() {
  const { t } = useTranslation('ads')
  const { data = [] } = useQuery(adAccountsQuery(useWorkspaceId()))
  // Accounts of other platforms are dropped here, so the choice, the default and the fallback
  // below can only be Google accounts.
  const accounts = data.filter(({ platform }) => platform === 'google')
  const [chosen, setChosen] = useState('')
  // The account chosen by hand wins, then the default one, then the first. An account that is
  // chosen but no longer in the list falls back in the same way. With no accounts at all this is
  // undefined, which the return below catches.
  const account =
    accounts.find((one) => one.account_id === chosen) ?? accounts.find((one) => one.is_default) ?? accounts[0]
  const { state } = useConnection('google-ads', 'workspace')
  // This has to stay below all hooks, as React needs the same hooks in the same order each time
  // the component renders.
  if (!account || state !== 'connected') return null
  return (
    <FormSection
      title={t('conversion.title', 'Conversions at Google')}
      text={t('conversion.text', 'What your ads should bring in, such as an order, and what it is worth.')}
      columns={1}
    >
      {accounts.length > 1 && (
        <Select
          label={t('i18n.account', 'Account')}
          value={account.account_id}
          onChange={setChosen}
          options={accounts.map((one) => ({ value: one.account_id, label: one.account_name ?? one.account_id }))}
        />
      )}
      <OfAccount key={account.id} account={account} />
    </FormSection>
  )
}

/**
 * The caller keys this by the id of the account, so choosing another account mounts it anew. An
 * open dialog is thereby closed instead of carrying its input over to an account it was not meant
 * for.
 */
function OfAccount({ account }: { account: AdAccount }) {
  const { t } = useTranslation('ads')
  const { isAdEditor } = useAdPermissions()
  const query = useQuery(conversionsQuery(useWorkspaceId(), account.account_id))
  const [isAdding, setAdding] = useState(false)
  // The button for a new conversion waits for the list to load, so it does not appear while Google
  // refuses to answer for the account.
  return (
    <>
      <GoogleAnswer
        query={query}
        errorTitle={t('conversion.failed', 'The conversions could not be loaded')}
        empty={<p className="text-sm text-muted-foreground">{t('conversion.none', 'None yet')}</p>}
      >
        {(conversions) => (
          <ul className="divide-y border-y">
            {conversions.map((one) => (
              <Row key={one.id} conversion={one} currency={account.currency} />
            ))}
          </ul>
        )}
      </GoogleAnswer>
      {isAdEditor && query.isSuccess && (
        <div>
          <Button icon={Plus} onClick={() => setAdding(true)}>
            {t('conversion.new', 'New conversion')}
          </Button>
        </div>
      )}
      {isAdding && <ConversionActionForm account={account} onClose={() => setAdding(false)} />}
    </>
  )
}

/**
 * A category that has no label is shown by its code, and a value of 0 is left out along with the
 * dot before it. LEAD with 0 reads “Sent a form”, while with 25 the dot and the amount follow.
 * Without a code there is no button.
 */
function Row({
  conversion: { name, category, value, code },
  currency,
}: {
  conversion: AdConversion
  currency: string
}) {
  const { t } = useTranslation('ads')
  const categories = useConversionCategories()
  // Whether copying worked comes back as a value, so both outcomes end in a toast here.
  const copy = async () => {
    const isCopied = await copyTextToClipboard(code)
    showToast(
      isCopied
        ? {
            title: t('conversion.copied', 'Code copied'),
            text: t('conversion.paste', 'Put it on the page that people see afterwards, such as a thank-you page.'),
          }
        : { kind: 'error', title: t('conversion.notCopied', 'The code could not be copied') },
    )
  }
  return (
    <li className="flex items-center gap-3 py-2 text-sm">
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium">{name}</span>
        <span className="block truncate text-xs text-muted-foreground">
          {[categories[category] ?? category, value > 0 && formatAdMoney(value, { currency })]
            .filter(Boolean)
            .join(' · ')}
        </span>
      </span>
      {code && (
        <Button size="sm" icon={Copy} onClick={() => void copy()}>
          {t('conversion.copy', 'Copy code')}
        </Button>
      )}
    </li>
  )
}
