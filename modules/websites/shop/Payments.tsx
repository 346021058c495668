import { CreditCard } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useConnection } from '~/shared/connections/useConnection'
import { Button } from '~/shared/ui/Button'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { StripeKeyForm } from './StripeKeyForm'

/** Whether the shop can be paid, and by which account. */
export function Payments({ workspaceId }: { workspaceId: string }) {
  const { t } = useTranslation('sites')
  const { state, key } = useConnection('stripe', 'workspace')
  const { canAccess } = useModuleAccess()
  const [isOpen, setOpen] = useState(false)
  const isConnected = state === 'connected'
  const mayConnect = canAccess('admin', 'manage')
  if (state === 'loading') return null
  return (
    <section className="grid gap-4 rounded-lg border bg-card p-4">
      <div className="flex flex-wrap items-center gap-3">
        <CreditCard size={20} aria-hidden className="text-muted-foreground" />
        <div className="min-w-40 flex-1">
          <h2 className="flex items-center gap-2 text-sm font-semibold">
            Stripe{' '}
            {isConnected && <StatusBadge status="connected" variant="green" label={t('payments.on', 'Connected')} />}
          </h2>
          <p className="text-xs text-muted-foreground">
            {isConnected
              ? (key?.account_name ?? t('payments.onText', 'Visitors pay by card on a page of Stripe.'))
              : t('payments.offText', 'Without it visitors can fill their cart, but not pay.')}
          </p>
        </div>
        {mayConnect && !isOpen && (
          <Button variant={isConnected ? 'secondary' : 'primary'} onClick={() => setOpen(true)}>
            {isConnected ? t('payments.replace', 'Replace key') : t('payments.connect', 'Connect Stripe')}
          </Button>
        )}
      </div>
      {isOpen && <StripeKeyForm workspaceId={workspaceId} onDone={() => setOpen(false)} />}
      {!mayConnect && !isConnected && (
        <p className="text-sm text-muted-foreground">
          {t('payments.askAdmin', 'Ask an administrator of your workspace to connect Stripe.')}
        </p>
      )}
    </section>
  )
}
