import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { errorMessageOf } from '~/packages/db/backendError'
import { Dialog } from '~/shared/ui/Dialog'
import { MoneyField } from '~/shared/ui/MoneyField'
import { writeCoins } from '~/shared/ui/money'
import { OneTimeCode } from '~/shared/ui/OneTimeCode'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { requestOf, type Counter } from './closeSale'
import { overrideWords, type OverrideAction, type OverrideActionName } from './overrides'
import { totalsOf, type Sale } from '~/modules/retail/services/sale/sale'

type Props = {
  action: OverrideActionName
  sale: Sale
  counter: Counter
  /** `taken` is what it takes off the sale. */
  onAction: (action: OverrideAction, taken: number) => void
  onClose: () => void
}

/** Comps, voids or re-prices a sale, or opens the drawer. Whoever may not do it asks for the PIN of somebody who may. */
export function ManagerOverrideDialog({ action, sale, counter, onAction, onClose }: Props) {
  const { t, i18n } = useTranslation('retail')
  const { label, reasons } = overrideWords[action]
  const { currency } = counter.venue
  const { subtotal, allowed } = totalsOf(sale, currency)
  const [id] = useState(() => crypto.randomUUID())
  const [reason, setReason] = useState(Object.keys(reasons)[0] ?? '')
  const [amount, setAmount] = useState<number | null>(null)
  const [pin, setPin] = useState('')
  const [isAsking, setAsking] = useState(false)
  const [problem, setProblem] = useState<string>()
  const [isBusy, setBusy] = useState(false)
  const words = reasons[reason]
  const reasonLabel = words ? t(words.key, words.english) : ''
  const money = (sum: number) => `${currency} ${writeCoins(sum, currency, i18n.language)}`

  const done = (taken: number) => {
    const told: Record<OverrideActionName, [OverrideAction, string, string]> = {
      comp: [
        { action: 'comp', amount: taken, reason },
        t('override.comped', 'Order Comped'),
        t('override.compedText', '{{amount}} comped - {{reason}}', { amount: money(taken), reason: reasonLabel }),
      ],
      void: [{ action: 'void', reason }, t('override.voided', 'Order Voided'), reasonLabel],
      price_override: [
        { action: 'price_override', newPrice: amount ?? 0, reason },
        t('override.priced', 'Price Override Applied'),
        t('override.pricedText', 'New price: {{amount}}', { amount: money(amount ?? 0) }),
      ],
      open_drawer: [
        { action: 'open_drawer' },
        t('override.opened', 'Cash Drawer Opened'),
        t('override.openedText', 'Manager override recorded'),
      ],
    }
    const [handed, title, text] = told[action]
    onAction(handed, taken)
    showToast({ title, text })
    onClose()
  }

  async function apply(code = pin) {
    if (isBusy) return
    setBusy(true)
    setProblem(undefined)
    try {
      const { data } = await backendClient
        .rpc('apply_override', {
          p_id: id,
          p_sale: requestOf(sale, counter),
          p_action: action,
          p_reason: reason || undefined,
          p_amount: action === 'comp' ? (amount ?? undefined) : undefined,
          p_new_price: action === 'price_override' ? (amount ?? undefined) : undefined,
          p_pin: code || undefined,
        })
        .single()
        .throwOnError()
      if (data.outcome === 'done') return done(Number(data.amount))
      setAsking(true)
      setPin('')
      if (data.outcome === 'refused') {
        const isWaiting = (data.wait_seconds ?? 0) > 0
        setProblem(
          isWaiting
            ? t('override.wait', 'Too many wrong PINs. Wait a few minutes')
            : t('override.refused', 'Nobody with this PIN may do that'),
        )
      }
    } catch (error) {
      setProblem(errorMessageOf(error))
    } finally {
      setBusy(false)
    }
  }

  return (
    <Dialog
      title={t(label.key, label.english)}
      size="sm"
      onClose={onClose}
      action={{
        label: t(label.key, label.english),
        onClick: () => void apply(),
        loading: isBusy,
        disabled: (isAsking && pin.length < 4) || (action === 'price_override' && amount === null),
        danger: action === 'void',
      }}
    >
      <div className="grid gap-4">
        {(action === 'comp' || action === 'price_override') && (
          <MoneyField
            label={
              action === 'comp' ? t('override.amount', 'Amount') : t('override.newPrice', 'New price of the order')
            }
            help={
              action === 'comp'
                ? t('override.amountHelp', 'Left empty, the whole order: {{amount}}', {
                    amount: money(subtotal - allowed),
                  })
                : undefined
            }
            currency={currency}
            value={amount}
            onChange={setAmount}
            min={0}
            max={subtotal - allowed}
          />
        )}
        {Object.keys(reasons).length > 0 && (
          <Select
            label={t('override.reason', 'Reason')}
            options={Object.entries(reasons).map(([value, { key, english }]) => ({ value, label: t(key, english) }))}
            value={reason}
            onChange={setReason}
          />
        )}
        {isAsking && (
          <OneTimeCode
            label={t('override.pin', 'PIN of somebody who may allow it')}
            length={4}
            isSecret
            value={pin}
            onChange={setPin}
            onComplete={(code) => void apply(code)}
            autoFocus
          />
        )}
        {problem && (
          <p role="alert" className="text-sm text-red-text">
            {problem}
          </p>
        )}
        {!isAsking && action === 'open_drawer' && (
          <p className="text-sm text-muted-foreground">{t('override.drawerText', 'It is noted who opened it')}</p>
        )}
      </div>
    </Dialog>
  )
}
