import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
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
  const [name, setName] = useState('')
  const [description, setDescription] = useState('')
  const [amount, setAmount] = useState<number | null>(null)
  const [chosen, setCurrency] = useState<string>()
  // The usual one may still be on its way.
  const currency = chosen ?? usual
  const [isTried, setTried] = useState(false)
  const submit = () => {
    setTried(true)
    if (!name.trim() || !amount) return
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
        <TextField
          required
          label={t('name', 'What is paid for')}
          autoComplete="off"
          value={name}
          onChange={setName}
          problem={isTried && !name.trim() ? t('nameless', 'Say what is paid for') : undefined}
        />
        <MoneyField
          required
          label={t('amount', 'Amount')}
          min={0}
          value={amount}
          onChange={setAmount}
          currency={currency}
          currencies={currenciesWith(currency, usual)}
          onCurrencyChange={setCurrency}
          problem={isTried && !amount ? t('noAmount', 'Enter an amount') : undefined}
        />
        <TextField
          label={t('description', 'Description')}
          autoComplete="off"
          value={description}
          onChange={setDescription}
        />
      </div>
    </Dialog>
  )
}
