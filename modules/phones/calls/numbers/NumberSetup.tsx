/*
 * Shows what still stands between one number and its callers. Missing settings are listed while
 * telephony runs on something other than the provider. An external number has to be verified
 * first, and only then does the forwarding switch take the place of the verification. A number
 * with a provider_sid also gets a button that sets up its webhooks again. Both actions are
 * mutations that report success in a toast, and a change of forwarding also invalidates the number
 * lists, since the switch reads its position from the number itself.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { telephonyQuery } from '~/modules/phones/calls/softphone/telephonyQuery'
import { telephonySettings, voiceSettings } from '~/modules/phones/services/calls/telephonySettings'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { MissingSettings } from '~/shared/connections/MissingSettings'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { Switch } from '~/shared/ui/Switch'
import { CapabilityBadges } from './CapabilityBadges'
import { type ManagedNumber, numberLists, useForwardingNumbers } from './numbersData'
import { VerifyNumber } from './VerifyNumber'

/** What a number needs before anybody reaches the workspace by it. */
export function NumberSetup({ number }: { number: ManagedNumber }) {
  const { t } = useTranslation('phone')
  const { provider, verification_status, provider_sid } = number
  // The empty default keeps the destructuring from failing before the query has data. Until then
  // `telephony` is undefined, so no notice appears, and `isOpen !== false` below counts as open:
  // an explicit false is what closes forwarding.
  const { data: { telephony, isOpen } = {} } = useQuery(telephonyQuery(useWorkspaceId()))
  return (
    <div className="grid gap-4">
      <CapabilityBadges number={number} />
      {telephony && telephony !== 'provider' && (
        <div>
          <p className="text-sm">
            {t('phoneConfig.onlyHere', 'Nobody outside can call this number yet. Colleagues can try it.')}
          </p>
          <MissingSettings settings={[...telephonySettings, ...voiceSettings]} />
        </div>
      )}
      {provider === 'external' &&
        (verification_status === 'verified' ? (
          <Forwarding number={number} isOpen={isOpen !== false} />
        ) : (
          <VerifyNumber number={number} />
        ))}
      {provider_sid && <Webhooks numberId={number.id} />}
    </div>
  )
}

/**
 * Has no local on/off state. The switch shows what number_mode says, so it moves once a reloaded
 * number comes in as a prop.
 */
function Forwarding({ number, isOpen }: { number: ManagedNumber; isOpen: boolean }) {
  const { t } = useTranslation('phone')
  const queryClient = useQueryClient()
  const { id, country_code, number_mode } = number
  // Undefined if there is no entry for the number's country. The text below then speaks of
  // forwarding to a number that the workspace has bought.
  const target = useForwardingNumbers().get(country_code ?? '')
  const isOn = number_mode === 'external_forwarding'
  const forward = useMutation({
    mutationFn: async (p_is_on: boolean) => {
      // A failure comes back as `error` and has to be thrown for the mutation to count as failed.
      // 23505 is the Postgres code for a unique violation; it is checked ahead of the general case
      // so that people read about the other forwarding number in that country instead of a
      // database message.
      const { error } = await backendClient.rpc('set_number_forwarding', { p_phone_number_id: id, p_is_on })
      if (error?.code === '23505')
        throw new Error(
          t(
            'phoneConfig.forwardingConflict',
            'Another number in your workspace is already using forwarding mode for this country. Disable it first before enabling forwarding on this number.',
          ),
        )
      // Without this, other failures would run on into onSuccess and be announced as a success.
      if (error) throw error
    },
    // The mutation stays pending until this promise is done, so the switch stays disabled while
    // the lists reload. `turnedOn` is the value that was asked for; the toast goes by it and not
    // by `isOn`, which belongs to the number as rendered.
    onSuccess: async (_, turnedOn) => {
      await Promise.all(numberLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
      showToast({
        title: turnedOn
          ? t('phoneConfig.forwardingEnabled', 'Forwarding mode enabled')
          : t('phoneConfig.forwardingDisabled', 'Forwarding mode disabled'),
      })
    },
    meta: {
      failureTitle: isOn
        ? t('phoneConfig.forwardingDisableFailed', 'Failed to disable forwarding mode')
        : t('phoneConfig.forwardingEnableFailed', 'Failed to enable forwarding mode'),
    },
  })
  // While telephony is closed, forwarding can be turned off but not on. With isOpen false and isOn
  // true the switch still works; with both false it is disabled.
  return (
    <div className="grid gap-2 text-sm">
      <Switch
        label={t('phoneConfig.forwards', 'Forwards its calls to us')}
        value={isOn}
        disabled={forward.isPending || (!isOpen && !isOn)}
        onChange={(next) => forward.mutate(next)}
      />
      {!isOpen && (
        <p className="text-muted-foreground">{t('calls:phone.notOpen', 'Telephony isn’t open yet for your company')}</p>
      )}
      {isOn && (
        <p className="text-muted-foreground">
          {target
            ? t('phoneConfig.forwardTo', 'At your phone company, forward its calls to {{number}}', {
                number: target,
              })
            : t(
                'phoneConfig.noForwarding',
                'The platform has no number in this country yet. Forward its calls to a number that you have bought',
              )}
        </p>
      )}
    </div>
  )
}

/**
 * Drawn for numbers with a provider_sid. It can be pressed again later, and the button shows its
 * loading state while a call is under way.
 */
function Webhooks({ numberId }: { numberId: string }) {
  const { t } = useTranslation('phone')
  const configure = useMutation({
    mutationFn: () => callFunction('configure-phone-webhooks', { phoneId: numberId }),
    onSuccess: () => showToast({ title: t('phoneConfig.webhooksConfigured', 'Webhooks configured successfully') }),
    meta: { failureTitle: t('phoneConfig.webhooksFailed', 'Failed to configure webhooks') },
  })
  return (
    <div>
      <Button size="sm" loading={configure.isPending} onClick={() => configure.mutate()}>
        {t('phoneConfig.webhooks', 'Route calls and SMS here again')}
      </Button>
    </div>
  )
}
