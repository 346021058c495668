import { comma } from '~/packages/core/languages/comma'
import { KeyRound, ListChecks, Plus, Unplug } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useAllFeatures } from '~/shared/nav/featureContext'
import { AppIconTile } from '~/shared/ui/AppIconTile'
import { Button } from '~/shared/ui/Button'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Tag } from '~/shared/ui/Tag'
import { Tooltip } from '~/shared/ui/Tooltip'
import { AccessQuestion } from './AccessQuestion'
import { ConnectionSteps } from './ConnectionSteps'
import { ConnectionStatusBadge, MyConnectionStatusBadge } from './ConnectionStatusBadge'
import type { Owner } from './connectionsData'
import { KeyForm } from './KeyForm'
import { MissingSettings } from './MissingSettings'
import { useAccountLine } from './useAccountLine'
import { useConnection } from './useConnection'
import { useOmnarConnections } from './useOmnarConnections'

type Props = {
  /** The name of a file in `backend/connections/`. */
  service: string
  owner: Owner
  /** Where rows stand together, one at a time is open. */
  isOpen?: boolean
  onOpen?: (isOpen: boolean) => void
  /** Off for people who may not connect it themselves. */
  canChange?: boolean
  /** The workspace has its own connection beside the person's. */
  isWorkspaceToo?: boolean
  /** Says of a connected one, too, what it is for and what may be seen there. */
  showsAccess?: boolean
}

/**
 * An outside service with its state and account, and all that can be done about it, wherever a module needs it. One that is
 * connected with several accounts has a row for each.
 */
export function ConnectionRow(props: Props) {
  const { service, owner, isOpen: _, onOpen: __, ...others } = props
  const accounts = useOmnarConnections().data?.oauth.filter((one) => one.provider === service && one.owner === owner)
  if (!accounts || accounts.length < 2) return <AccountOfService {...props} />
  return accounts.map(({ id }) => <AccountOfService key={id} {...others} service={service} owner={owner} id={id} />)
}

function AccountOfService({
  service,
  owner,
  id,
  isOpen,
  onOpen,
  canChange = true,
  isWorkspaceToo,
  showsAccess,
}: Props & { id?: string }) {
  const { t, i18n } = useTranslation('ui-settings')
  const offers = useAllFeatures().connections.filter((offer) => offer.service === service)
  const connection = useConnection(service, owner, id)
  const { state, service: offered, connect, disconnect, worksByKey } = connection
  const accountLine = useAccountLine(connection)
  const [isOpenHere, openHere] = useState(false)
  const [isAsking, ask] = useState(false)
  const open = (next: boolean) => {
    connect.reset()
    disconnect.reset()
    openHere(next)
    onOpen?.(next)
  }
  if (!offered) return null

  const { title } = offered
  const { account } = connection
  const name = id && account ? `${title}, ${account.account_name ?? account.account_email}` : title
  const things = offers.map(({ serves }) => t(serves.key, serves.english))
  const serves = new Intl.ListFormat(i18n.language, { type: 'unit' }).format(things)
  const access = offers.flatMap((offer) => (offer.access ? [t(offer.access.key, offer.access.english)] : []))
  const canConnect = canChange && (offered.is_set_up || worksByKey)
  const isConnected = state === 'connected' || state === 'expired'
  const isUnfolded =
    (isOpen ?? isOpenHere) && canConnect && (state !== 'connected' || worksByKey || offered.takes_several)
  const Badge = owner === 'person' ? MyConnectionStatusBadge : ConnectionStatusBadge
  const pages = offers.flatMap(({ page }) => page ?? [])
  const entries: MenuEntry[] = [
    ...pages.map(({ label, href }) => ({ label: t(label.key, label.english), icon: ListChecks, href })),
    canChange &&
      isConnected &&
      worksByKey && {
        label: t('integrations.replaceKey', 'Replace key'),
        icon: KeyRound,
        onSelect: () => open(true),
      },
    canConnect &&
      state === 'connected' &&
      offered.takes_several && {
        label: t('integrations.addAccount', 'Connect another account'),
        icon: Plus,
        onSelect: () => open(true),
      },
    canChange &&
      isConnected && {
        label: t('integrations.disconnect', 'Disconnect'),
        icon: Unplug,
        danger: true,
        onSelect: () => ask(true),
      },
  ]
  const done = () => open(false)

  return (
    <li className="py-3" aria-label={name}>
      <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
        <AppIconTile name={title} logoUrl={offers.find(({ logo }) => logo)?.logo} size={36} />
        <span className="min-w-0 flex-1">
          <span className="flex flex-wrap items-center gap-x-2">
            <span className="text-sm font-medium whitespace-nowrap">{title}</span>
            {state !== 'loading' && <Badge status={state} />}
            {isWorkspaceToo && (
              <Tooltip text={t('integrations.workspaceAlsoHas', 'Your workspace also has this connected')}>
                <span>
                  <Tag>{t('integrations.workspaceBadgeLabel', 'Workspace')}</Tag>
                </span>
              </Tooltip>
            )}
          </span>
          <span className="mt-0.5 block text-xs wrap-anywhere text-muted-foreground">{accountLine ?? serves}</span>
          {offered.description && <span className="block text-xs text-muted-foreground">{offered.description}</span>}
          {showsAccess && (
            <span className="block text-xs text-muted-foreground">
              {[
                accountLine && serves,
                access.length > 0 && t('integrations.maySee', 'May see: {{things}}', { things: access.join(comma()) }),
              ]
                .filter(Boolean)
                .join(' · ')}
            </span>
          )}
        </span>
        {canConnect && !isUnfolded && (state === 'not connected' || state === 'expired') && (
          <Button loading={connect.isPending} onClick={() => open(true)}>
            {state === 'expired' ? t('integrations.reconnect', 'Reconnect') : t('integrations.connect', 'Connect')}
          </Button>
        )}
        {entries.some(Boolean) && <MoreMenu name={name} loading={disconnect.isPending} entries={entries} />}
      </div>
      <div className="ms-12">
        {state === 'not set up' && (
          <MissingSettings isSaid settings={offered.missing_settings} returnAddress={offered.return_address} />
        )}
        {isUnfolded && <ConnectionSteps steps={offered.steps ?? []} docs={offered.docs_url} />}
        {isUnfolded &&
          (worksByKey ? (
            <KeyForm service={offered} connect={connect} onDone={done} />
          ) : (
            <AccessQuestion service={offered} offers={offers} connect={connect} onDone={done} />
          ))}
        {disconnect.data?.isWithdrawn === false && (
          <output className="mt-2 block text-sm">
            {t(
              'integrations.withdrawByHand',
              'Zorvex no longer uses this account, but could not tell {{service}}. Remove Zorvex there too.',
              {
                service: title,
              },
            )}{' '}
            <a
              href={disconnect.data.withdrawPlace}
              target="_blank"
              rel="noreferrer"
              className="font-medium text-primary-text"
            >
              {t('integrations.withdrawPlace', 'Open {{service}}', { service: title })}
            </a>
          </output>
        )}
      </div>
      {isAsking && (
        <ConfirmDialog
          title={t('integrations.disconnectTitle', 'Disconnect {{service}}?', { service: title })}
          text={t('integrations.disconnectText', 'Zorvex can no longer use: {{things}}. What came in before stays.', {
            things: serves,
          })}
          action={t('integrations.disconnect', 'Disconnect')}
          loading={disconnect.isPending}
          onConfirm={() => disconnect.mutate(undefined, { onSettled: () => ask(false) })}
          onClose={() => ask(false)}
        />
      )}
    </li>
  )
}
