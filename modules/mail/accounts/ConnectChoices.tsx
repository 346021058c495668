import { useTranslation } from '~/packages/core/languages/useTranslation'
import { MissingSettings } from '~/shared/connections/MissingSettings'
import { useOmnarConnections } from '~/shared/connections/useOmnarConnections'
import { Button } from '~/shared/ui/Button'
import { isSendOnly, mailProviders } from './outsideAccounts'
import { useConnectMailAccount } from './useConnectMailAccount'
import { useExternalAccountGate } from '~/modules/mail/services/useExternalAccountGate'

type Props = {
  /** The providers at which the person has one already. */
  connected?: string[]
  /** What stands above it where it is only offered: then nothing is said where it is not possible. */
  offer?: string
  onConnected?: () => void
}

/** The providers whose accounts can be connected, or why none can. */
export function ConnectChoices({ connected = [], offer, onConnected }: Props) {
  const { t } = useTranslation('comms')
  const { canConnect, blockedReason } = useExternalAccountGate()
  const { connect, connectingFn } = useConnectMailAccount()
  const { data } = useOmnarConnections()
  if (!canConnect) {
    if (offer) return null
    const reasons = {
      feature: t('connectAccount.featureOff', 'Outside accounts are switched off.'),
      workspace: t('connectAccount.workspaceOff', 'This workspace does not allow outside accounts.'),
      permission: t('connectAccount.notYou', 'You may not connect outside accounts. Ask an administrator.'),
    }
    return <p className="text-sm text-muted-foreground">{blockedReason && reasons[blockedReason]}</p>
  }
  if (!data) return null
  const isSetUp = (service: string) => data.services.some(({ id, is_set_up }) => id === service && is_set_up)
  const offered = mailProviders.filter(
    ({ service }) =>
      isSetUp(service) && !connected.some((provider) => isSendOnly(provider) === (service === 'google-mail')),
  )
  if (!mailProviders.some(({ service }) => isSetUp(service))) {
    if (offer) return null
    const missing = data.services.filter(({ id }) => mailProviders.some(({ service }) => service === id))
    return <MissingSettings settings={[...new Set(missing.flatMap((service) => service.missing_settings))]} />
  }
  return (
    <div className="flex flex-wrap gap-2">
      {offer && <p className="w-full text-sm text-muted-foreground">{offer}</p>}
      {offered.map(({ service, name }) => (
        <Button
          key={service}
          loading={connectingFn === service}
          disabled={connectingFn !== null}
          onClick={async () => {
            if (await connect(service)) onConnected?.()
          }}
        >
          {service === 'google-mail'
            ? t('connectAccount.connectToSend', 'Connect {{name}}, only to send', { name })
            : t('connectAccount.connect', 'Connect {{name}}', { name })}
        </Button>
      ))}
    </div>
  )
}
