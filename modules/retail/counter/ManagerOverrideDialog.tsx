/*
 * Asks for the reason and the amount that an override needs, has the backend apply it and then
 * tells the counter. `run` from `useAllowance` starts the `apply_override` call, with a PIN where
 * one was asked for, and the answer's amount goes to `done`. `done` reports the action, shows a
 * toast and closes the dialog. One dialog serves all four actions, and `action` decides which
 * fields are shown and sent.
 */
import { useState } from 'react'
import { useAllowance } from '~/modules/retail/services/useAllowance'
import { writeExactly } from '~/shared/ui/money'
import { toCoins } from '~/packages/core/coins'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { Dialog } from '~/shared/ui/Dialog'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { requestOf, type Counter } from './closeSale'
import { overrideWords, type OverrideAction, type OverrideActionName } from '~/modules/retail/services/overrides'
import { totalsOf, type Sale } from '~/modules/retail/services/sale/sale'

type Props = {
  /**
   * Fixed by whoever opens the dialog; there is no way to switch to another action inside it.
   */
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
  // What the order costs after the allowed reductions. It is the upper limit of the money field
  // and the base for the percentage.
  const due = toCoins(subtotal - allowed, currency)
  // Stays the same while the dialog is open, so a call repeated with a PIN or after a failure
  // carries the same `p_id`.
  const [id] = useState(() => crypto.randomUUID())
  // The first reason is chosen from the start. An action without reasons gets an empty string,
  // which is sent as undefined, and its select isn't shown.
  const [reason, setReason] = useState(Object.keys(reasons)[0] ?? '')
  // Null means that nothing is entered, which differs from 0. A comp then covers the whole order,
  // while a price override can't be confirmed until there is a number; 0 is accepted as a price.
  const [amount, setAmount] = useState<number | null>(null)
  const words = reasons[reason]
  const reasonLabel = words ? t(words.key, words.english) : ''
  const money = (sum: number) => writeExactly(sum, currency, i18n.language)

  // Runs after the backend has answered. `taken` is the amount from that answer, so a comp with an
  // empty field is still reported with its real sum.
  const done = (taken: number) => {
    // Holds, for each action, what the counter is handed and the title and text of the toast. The
    // Record type makes a new action name fail to compile until it has its entry here. All entries
    // are built on each call, so they must not have effects of their own.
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
    // Only the entry of the current action is used.
    const [handed, title, text] = told[action]
    onAction(handed, taken)
    showToast({ title, text })
    onClose()
  }

  // The first function makes the call, the second handles its result. `p_amount` goes along only
  // for a comp and `p_new_price` only for a price override; an empty amount is sent as undefined
  // rather than 0, since 0 would be a real value. `throwOnError` turns a database error into a
  // rejection, so `done` isn't reached with a failed answer.
  const { run, isBusy, isAsking, isReady, question } = useAllowance(
    async (pin) =>
      (
        await backendClient
          .rpc('apply_override', {
            p_id: id,
            p_sale: requestOf(sale, counter),
            p_action: action,
            p_reason: reason || undefined,
            p_amount: action === 'comp' ? (amount ?? undefined) : undefined,
            p_new_price: action === 'price_override' ? (amount ?? undefined) : undefined,
            p_pin: pin,
          })
          .single()
          .throwOnError()
      ).data,
    ({ amount: taken }) => done(Number(taken)),
  )

  // Price and percentage are two views of `amount`, so changing one moves the other. With 40 due,
  // a price of 30 shows as (1 - 30 / 40) * 10,000 = 2,500, divided by 100: 25%. Typing 10% sets
  // the price to 40 * 0.9 = 36. The percentage has two decimals at most and stays empty when
  // nothing is due, because that would divide by zero.
  return (
    <Dialog
      title={t(label.key, label.english)}
      size="sm"
      onClose={onClose}
      action={{
        label: t(label.key, label.english),
        onClick: run,
        loading: isBusy,
        disabled: !isReady || (action === 'price_override' && amount === null),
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
                ? t('override.amountHelp', 'Leave it empty for the whole order: {{amount}}', {
                    amount: money(due),
                  })
                : undefined
            }
            currency={currency}
            value={amount}
            onChange={setAmount}
            min={0}
            max={due}
          />
        )}
        {action === 'price_override' && (
          <NumberField
            label={t('override.percent', 'Or a discount')}
            unit="%"
            min={0}
            max={100}
            value={amount === null || due === 0 ? null : Math.round((1 - amount / due) * 10_000) / 100}
            onChange={(percent) => setAmount(percent === null ? null : toCoins(due * (1 - percent / 100), currency))}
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
        {question}
        {!isAsking && action === 'open_drawer' && (
          <p className="text-sm text-muted-foreground">{t('override.drawerText', 'It is recorded who opened it')}</p>
        )}
      </div>
    </Dialog>
  )
}
