import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ConnectionRow } from '~/shared/connections/ConnectionRow'
import { useConnection } from '~/shared/connections/useConnection'
import { Button } from '~/shared/ui/Button'
import { useXeroBankSync } from './useXeroBankSync'

/** The way to the accounts that a company has at Xero. */
export function XeroAccounts({ onStarted }: { onStarted: () => void }) {
  const { t } = useTranslation('bank')
  const { state } = useConnection('xero', 'workspace')
  const { sync, isSyncing } = useXeroBankSync()
  return (
    <div className="grid gap-3">
      <p className="text-sm text-muted-foreground">
        {t('xero.text', 'All bank accounts of your books at Xero come over, with their lines. Nothing changes there.')}
      </p>
      <ul>
        <ConnectionRow service="xero" owner="workspace" />
      </ul>
      {state === 'connected' && (
        <div>
          <Button variant="primary" loading={isSyncing} onClick={() => sync().then(onStarted, () => undefined)}>
            {t('xero.bring', 'Bring accounts over')}
          </Button>
        </div>
      )}
    </div>
  )
}
