import { Copy, CreditCard, Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useSearchParams } from 'react-router'
import { useStripeKeyStatus } from '~/modules/growth/services/useStripeKeyStatus'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { writeExactly } from '~/shared/ui/money'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Switch } from '~/shared/ui/Switch'
import { NewPaymentLinkDialog } from './NewPaymentLinkDialog'
import { usePaymentLinkChanges, usePaymentLinks, type PaymentLink } from './paymentLinksData'

/** Addresses at which anybody can pay a fixed amount. */
export function PaymentLinksScreen() {
  const { t } = useTranslation('payLinks')
  const [params, setParams] = useSearchParams()
  const links = usePaymentLinks()
  const { isConnected, isLoading } = useStripeKeyStatus()
  const { canAccess } = useModuleAccess()
  const canEdit = canAccess('sales', 'contribute')
  const setNew = (isNew: boolean) => setParams(isNew ? { new: '' } : {}, { replace: true })
  const add = canEdit && isConnected && (
    <Button variant="primary" icon={Plus} onClick={() => setNew(true)}>
      {t('new', 'New Payment Link')}
    </Button>
  )
  return (
    <Page title={t('title', 'Payment Links')} ground="sheet" scrolls={false} actions={add}>
      <div className="scroll-region border-t">
        {!isLoading && !isConnected && links.data?.length !== 0 && <NotConnected />}
        <QueryView query={links} errorTitle={t('failed', 'Failed to fetch payment links')}>
          {(rows) =>
            rows.length > 0 ? (
              <ul className="divide-y border-b">
                {rows.map((link) => (
                  <LinkRow key={link.id} link={link} canEdit={canEdit} isConnected={isConnected || isLoading} />
                ))}
              </ul>
            ) : isConnected || isLoading ? (
              <EmptyState
                icon={CreditCard}
                title={t('empty', 'No payment links yet')}
                text={t('use', 'Send an address at which people pay by card, without an invoice')}
                actions={add}
              />
            ) : (
              <NotConnected isWhole />
            )
          }
        </QueryView>
      </div>
      {params.has('new') && canEdit && isConnected && <NewPaymentLinkDialog onClose={() => setNew(false)} />}
    </Page>
  )
}

function NotConnected({ isWhole = false }: { isWhole?: boolean }) {
  const { t } = useTranslation('payLinks')
  const navigate = useNavigate()
  const title = t('notConnected', 'Not connected')
  const text = t('notConnectedText', 'Connect Stripe to take payments by card. Invoices go out all the same')
  const open = (
    <Button onClick={() => void navigate('/settings/connections')}>{t('connect', 'Open connections')}</Button>
  )
  if (isWhole) return <EmptyState icon={CreditCard} title={title} text={text} actions={open} />
  return (
    <div className="flex flex-wrap items-center gap-3 border-b bg-amber-soft px-4 py-2.5 text-sm text-amber-text md:px-6">
      <p className="min-w-0 flex-1">
        <strong className="font-semibold">{title}</strong> · {text}
      </p>
      {open}
    </div>
  )
}

function LinkRow({ link, canEdit, isConnected }: { link: PaymentLink; canEdit: boolean; isConnected: boolean }) {
  const { t, i18n } = useTranslation('payLinks')
  const { setPaymentLinkActive: change } = usePaymentLinkChanges()
  const { id, name, description, amount, currency, is_active, url, created_at } = link
  // Without the provider nobody can pay by it.
  const isActive = is_active && isConnected
  const copy = async () => {
    await copyTextToClipboard(url)
    showToast({ title: t('copied', 'Link copied') })
  }
  return (
    <li className="flex flex-wrap items-center gap-x-4 gap-y-2 px-4 py-3 text-sm md:px-6">
      <div className={classes('min-w-0 flex-1', !isActive && 'text-muted-foreground')}>
        <p className="truncate font-medium">
          <a href={url} target="_blank" rel="noreferrer" className="hover:underline">
            {name}
          </a>
        </p>
        <p className="truncate text-xs text-muted-foreground">
          {description || (
            <>
              {t('made', 'Made')} <Day value={created_at} />
            </>
          )}
        </p>
      </div>
      <bdi className="tnum min-w-20 text-end font-medium">{writeExactly(amount, currency, i18n.language)}</bdi>
      <span className="max-md:hidden">
        <StatusBadge
          status={isActive ? 'active' : 'inactive'}
          label={isActive ? t('on', 'Takes payments') : t('off', 'Off')}
        />
      </span>
      <IconButton icon={Copy} label={t('copy', 'Copy link')} disabled={!isActive} onClick={() => void copy()} />
      {canEdit && isConnected && (
        <Switch
          hideLabel
          label={t('switch', '{{name}} takes payments', { name })}
          value={isActive}
          disabled={change.isPending}
          onChange={(next) => change.mutate({ id, isActive: next })}
        />
      )}
    </li>
  )
}
