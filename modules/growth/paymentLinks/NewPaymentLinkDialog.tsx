import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { useForm } from '~/shared/records/useForm'
import { currenciesWith } from '~/shared/ui/currencies'
import { Dialog } from '~/shared/ui/Dialog'
import { MoneyField } from '~/shared/ui/MoneyField'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { usePaymentLinkChanges } from './paymentLinksData'

export function NewPaymentLinkDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('payLinks')
  const usual = useWorkspaceCurrency() ?? 'USD'
  const { createPaymentLink } = usePaymentLinkChanges()
  const [id] = useState(() => crypto.randomUUID())
  const { values, change, field, check } = useForm(
    { name: '', description: '', amount: null as number | null, currency: '' },
    ({ name, amount }) => ({
      name: !name.trim() && t('nameless', 'Say what is paid for'),
      amount: !amount && t('noAmount', 'Enter an amount'),
    }),
  )
  // The usual one may still be on its way.
  const currency = values.currency || usual
  const submit = () => {
    const { name, description, amount } = values
    if (!check() || !amount) return
    const link = { id, name: name.trim(), description: description.trim() || null, amount, currency }
    createPaymentLink.mutate(link, {
      onSuccess: ({ url }) => {
        onClose()
        showToast({
          title: t('i18n.paymentLinkCreated', 'Payment link created!'),
          action: { label: t('copy', 'Copy link'), onClick: () => void copyTextToClipboard(url) },
        })
      },
    })
  }
  return (
    <Dialog
      title={t('new', 'New Payment Link')}
      action={{ label: t('create', 'Create payment link'), onClick: submit, loading: createPaymentLink.isPending }}
      onClose={onClose}
    >
      <div className="grid gap-4">
        <TextField {...field('name')} required label={t('name', 'What is paid for')} />
        <MoneyField
          {...field('amount')}
          required
          label={t('amount', 'Amount')}
          min={0}
          currency={currency}
          currencies={currenciesWith(currency, usual)}
          onCurrencyChange={(code) => change({ currency: code })}
        />
        <TextField {...field('description')} label={t('description', 'Description')} />
      </div>
    </Dialog>
  )
}
