import { Copy, CreditCard, Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useSearchParams } from 'react-router'
import { useStripeKeyStatus } from '~/shared/connections/useStripeKeyStatus'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { openExternal } from '~/packages/core/hosts/openExternal'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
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
      {!isLoading && !isConnected && links.data?.length !== 0 && <NotConnected />}
      <QueryView query={links} errorTitle={t('failed', 'Failed to fetch payment links')}>
        {(rows) =>
          rows.length > 0 ? (
            <LinkTable links={rows} canEdit={canEdit} isConnected={isConnected || isLoading} />
          ) : isConnected || isLoading ? (
            <EmptyState
              icon={CreditCard}
              title={t('empty', 'No payment links yet')}
              text={t('use', 'Send a link by which people pay by card, without an invoice')}
              actions={add}
            />
          ) : (
            <NotConnected isWhole />
          )
        }
      </QueryView>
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

type Props = { links: PaymentLink[]; canEdit: boolean; isConnected: boolean }

/** What each link asks for, and whether it takes money now. */
function LinkTable({ links, canEdit, isConnected }: Props) {
  const { t, i18n } = useTranslation('payLinks')
  const { setPaymentLinkActive: change } = usePaymentLinkChanges()
  // Without the provider nobody can pay by it.
  const isActive = ({ is_active }: PaymentLink) => is_active && isConnected
  const copy = async (url: string) => {
    await copyTextToClipboard(url)
    showToast({ title: t('copied', 'Link copied') })
  }
  const amount = ({ amount: sum, currency }: PaymentLink) => <bdi>{writeExactly(sum, currency, i18n.language)}</bdi>
  const badge = (link: PaymentLink) => (
    <StatusBadge
      status={isActive(link) ? 'active' : 'inactive'}
      label={isActive(link) ? t('on', 'Takes payments') : t('off', 'Off')}
    />
  )
  const buttons = (link: PaymentLink) => (
    <span className="inline-flex items-center gap-2 align-middle">
      <IconButton
        size="sm"
        icon={Copy}
        label={t('copy', 'Copy link')}
        disabled={!isActive(link)}
        onClick={() => void copy(link.url)}
      />
      {canEdit && isConnected && (
        <Switch
          hideLabel
          label={t('switch', '{{name}} takes payments', { name: link.name })}
          value={isActive(link)}
          disabled={change.isPending}
          onChange={(next) => change.mutate({ id: link.id, isActive: next })}
        />
      )}
    </span>
  )
  return (
    <DataTable
      label={t('title', 'Payment Links')}
      rows={links}
      nameOf={({ name }) => name}
      columns={[
        {
          id: 'name',
          label: t('name', 'What is paid for'),
          width: 200,
          grow: 2,
          sortBy: ({ name }) => name,
          cell: ({ name, url }) => (
            <a href={url} target="_blank" rel="noreferrer" className="ring-inset-focus font-medium">
              {name}
            </a>
          ),
        },
        {
          id: 'amount',
          label: t('amount', 'Amount'),
          width: 120,
          isEnd: true,
          stays: true,
          sortBy: (link) => link.amount,
          cell: amount,
        },
        {
          id: 'status',
          label: t('common:column.status', 'Status'),
          width: 140,
          sortBy: (link) => Number(!isActive(link)),
          cell: badge,
        },
        {
          id: 'made',
          label: t('made', 'Created'),
          width: 118,
          sortBy: ({ created_at }) => created_at,
          cell: ({ created_at }) => <Day value={created_at} />,
        },
        {
          id: 'description',
          label: t('description', 'Description'),
          width: 200,
          grow: 2,
          cell: ({ description }) => description,
        },
        { id: 'actions', label: '', width: 110, grow: 0, stays: true, isEnd: true, cell: buttons },
      ]}
      listRow={(link) => ({
        onOpen: () => void openExternal(link.url),
        title: link.name,
        end: amount(link),
        detail: link.description,
        badge: badge(link),
        menu: buttons(link),
      })}
    />
  )
}
