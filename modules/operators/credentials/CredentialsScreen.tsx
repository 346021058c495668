import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { Button } from '~/shared/ui/Button'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { KeyDialog } from './KeyDialog'
import { KeysTab } from './KeysTab'
import { PrintTab } from './PrintTab'
import { useCredentialActions } from './useCredentialActions'
import { WalletTab } from './WalletTab'

/** The platform's own keys to outside services. Nobody reads one again, here or anywhere. */
export function CredentialsScreen() {
  const { t } = useTranslation('admin')
  const [params, setParams] = useSearchParams()
  const [isAdding, setAdding] = useState(false)
  const { validateAll } = useCredentialActions()
  const print = { value: 'print', label: t('credentials.print', 'Print') }
  const mayChange = opensArea(useOperatorAreas(), 'credentials')
  const tabs = mayChange
    ? [
        { value: 'keys', label: t('credentials.keys', 'Keys') },
        print,
        { value: 'wallet', label: t('credentials.wallet', 'Wallet') },
      ]
    : [print]
  const tab = tabs.find(({ value }) => value === params.get('tab'))?.value ?? tabs[0]?.value ?? 'print'
  const title = t('nav:platformKeys', 'Service Keys')
  return (
    <Page
      title={title}
      width="page"
      actions={
        tab === 'keys' && (
          <>
            <Button onClick={() => setAdding(true)}>{t('credentials.add', 'Add key')}</Button>
            <Button variant="primary" loading={validateAll.isPending} onClick={() => validateAll.mutate()}>
              {t('credentials.check', 'Check all')}
            </Button>
          </>
        )
      }
    >
      <Tabs
        label={title}
        tabs={tabs}
        value={tab}
        onChange={(next) => setParams(next === 'keys' ? {} : { tab: next }, { replace: true })}
      />
      <div className="pt-5">
        {tab === 'keys' && <KeysTab />}
        {tab === 'print' && <PrintTab />}
        {tab === 'wallet' && <WalletTab />}
      </div>
      {isAdding && <KeyDialog onClose={() => setAdding(false)} />}
    </Page>
  )
}
