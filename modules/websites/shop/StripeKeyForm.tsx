import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { reasonOf } from '~/shared/notices/reasonOf'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'

const prefix = 'rk_'

/** What the key may write, in the words of the page on which it is made. */
const rights = [
  'Charges and Refunds',
  'Checkout Sessions',
  'Customers',
  'Invoices',
  'Payment Links',
  'Prices',
  'Products',
  'Webhook Endpoints',
]

/** Takes the key with which the shop is paid. It goes to the server and is never shown again. */
export function StripeKeyForm({ workspaceId, onDone }: { workspaceId: string; onDone: () => void }) {
  const { t } = useTranslation('sites')
  const queryClient = useQueryClient()
  const [key, setKey] = useState('')
  const fail = (title: string) => showToast({ id: 'stripe-key', kind: 'error', title })
  const save = useMutation({
    mutationFn: () =>
      callFunction('stripe-connection', { action: 'save-key', workspace_id: workspaceId, api_key: key }),
    meta: { tellsFailure: true },
    onSuccess: () => {
      showToast({ id: 'stripe-key', title: t('ecommercePanel.stripeConnected', 'Stripe connected') })
      setKey('')
      onDone()
    },
    onError: (error) => fail(reasonOf(error, t('ecommercePanel.failedToConnectStripe', 'Failed to connect Stripe'))),
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['omnar-connections'] }),
  })
  const connectStripeRestrictedKey = () => {
    if (!key.trim()) return fail(t('ecommercePanel.apiKeyRequired', 'API key required'))
    if (!key.startsWith(prefix)) {
      return fail(
        t('ecommercePanel.stripeRestrictedApiKeysStartWith', 'Stripe restricted API keys start with {{prefix}}', {
          prefix,
        }),
      )
    }
    if (!workspaceId) return fail(t('ecommercePanel.noActiveWorkspace', 'No active workspace'))
    return save.mutate()
  }
  return (
    <form
      className="flex max-w-form flex-wrap items-end gap-2"
      onSubmit={(event) => {
        event.preventDefault()
        connectStripeRestrictedKey()
      }}
    >
      <div className="min-w-60 flex-1">
        <TextField
          type="password"
          autoComplete="off"
          label={t('ecommercePanel.key', 'Restricted key')}
          placeholder="rk_live_…"
          value={key}
          onChange={setKey}
        />
      </div>
      <Button type="submit" variant="primary" loading={save.isPending}>
        {t('ecommercePanel.connect', 'Connect')}
      </Button>
      <p className="basis-full text-xs text-muted-foreground">
        {t('ecommercePanel.keyRights', 'It needs the right to write {{rights}}.', { rights: rights.join(', ') })}{' '}
        <a
          href="https://dashboard.stripe.com/apikeys"
          target="_blank"
          rel="noreferrer"
          className="text-primary-text hover:underline"
        >
          {t('ecommercePanel.makeKey', 'Make a restricted key at Stripe')}
        </a>
      </p>
    </form>
  )
}
