import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useAllowance } from '~/modules/retail/services/useAllowance'
import { useTillOfDevice } from '~/modules/retail/services/useTillOfDevice'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useForm } from '~/shared/records/useForm'
import { classes } from '~/shared/ui/classes'
import { Dialog } from '~/shared/ui/Dialog'
import { MoneyField } from '~/shared/ui/MoneyField'
import { writeExactly } from '~/shared/ui/money'
import { TextField } from '~/shared/ui/TextField'
import { tillSumsQuery, type Till } from './tillData'

type Closes = { onClose: () => void }

/** Does something with a till once, and closes the dialog. The id stays until it worked. */
function useTillAct(act: (id: string) => PromiseLike<unknown>, onClose: () => void) {
  const refresh = useTableRefresh()
  const [id] = useState(() => crypto.randomUUID())
  const { mutate, isPending, error } = useMutation({
    mutationFn: async () => act(id),
    onSuccess: async () => {
      await refresh('epos_till_shifts')
      onClose()
    },
    meta: { tellsFailure: true },
  })
  return { run: () => mutate(), isBusy: isPending, problem: error ? reasonOf(error) : undefined }
}

export function OpenTillDialog({ venue, onClose }: { venue: Venue } & Closes) {
  const { t } = useTranslation('retail')
  const [float, setFloat] = useState<number | null>(null)
  const [, setTill] = useTillOfDevice(venue.id)
  const { run, isBusy, problem } = useTillAct(async (id) => {
    await backendClient.rpc('open_till', { p_id: id, p_venue_id: venue.id, p_float: float ?? 0 }).throwOnError()
    setTill(id)
  }, onClose)
  return (
    <Dialog
      title={t('till.open', 'Open till')}
      text={t('till.openText', 'Cash sales at this device go into it until it is closed')}
      size="sm"
      onClose={onClose}
      action={{ label: t('till.open', 'Open till'), onClick: run, loading: isBusy }}
    >
      <MoneyField
        label={t('till.float', 'Float')}
        help={t('till.floatHelp', 'The money that is in it at the start')}
        currency={venue.currency}
        min={0}
        value={float}
        onChange={setFloat}
        problem={problem}
      />
    </Dialog>
  )
}

export function MoveCashDialog({ till, type, onClose }: { till: Till; type: 'pay_in' | 'pay_out' } & Closes) {
  const { t } = useTranslation('retail')
  const refresh = useTableRefresh()
  const [id] = useState(() => crypto.randomUUID())
  const form = useForm({ amount: null as number | null, reason: '' }, ({ amount }) => ({
    amount: !amount && t('till.amountless', 'Enter an amount'),
  }))
  const { amount, reason } = form.values
  const wish = { p_id: id, p_till_shift_id: till.id, p_type: type, p_amount: amount ?? 0, p_reason: reason }
  const { run, isBusy, isReady, question } = useAllowance(
    async (p_pin) =>
      (
        await backendClient
          .rpc('move_cash', { ...wish, p_pin })
          .single()
          .throwOnError()
      ).data,
    async () => {
      await refresh('epos_till_shifts')
      onClose()
    },
  )
  const title = type === 'pay_in' ? t('till.payIn', 'Put money in') : t('till.payOut', 'Take money out')
  return (
    <Dialog
      title={title}
      size="sm"
      onClose={onClose}
      action={{ label: title, onClick: () => form.check() && run(), loading: isBusy, disabled: !isReady }}
    >
      <div className="grid gap-4">
        <MoneyField
          label={t('till.amount', 'Amount')}
          required
          currency={till.currency}
          min={0}
          {...form.field('amount')}
        />
        <TextField label={t('till.reason', 'What for')} {...form.field('reason')} />
        {question}
      </div>
    </Dialog>
  )
}

export function CloseTillDialog({ till, onClose }: { till: Till } & Closes) {
  const { t, i18n } = useTranslation('retail')
  const { data: sums } = useQuery(tillSumsQuery(till.id))
  const [counted, setCounted] = useState<number | null>(null)
  const { run, isBusy, problem } = useTillAct(
    () => backendClient.rpc('close_till', { p_till_shift_id: till.id, p_counted: counted ?? 0 }).throwOnError(),
    onClose,
  )
  const money = (sum: number) => writeExactly(sum, till.currency, i18n.language)
  const difference = counted === null || !sums ? undefined : Math.round((counted - sums.expected) * 1000) / 1000
  return (
    <Dialog
      title={t('till.close', 'Close till')}
      text={t('till.closeText', 'Count the money in it, the float included')}
      size="sm"
      onClose={onClose}
      action={{ label: t('till.close', 'Close till'), onClick: run, loading: isBusy, disabled: counted === null }}
    >
      <div className="grid gap-4">
        {sums && <TillSumList till={till} sums={sums} />}
        <MoneyField
          label={t('till.counted', 'Counted')}
          required
          currency={till.currency}
          min={0}
          value={counted}
          onChange={setCounted}
          problem={problem}
        />
        {difference !== undefined && (
          <p className="flex justify-between text-sm font-medium">
            <span>{t('till.difference', 'Difference')}</span>
            <span className={classes('tnum', difference === 0 ? 'text-green-text' : 'text-amber-text')}>
              {money(difference)}
            </span>
          </p>
        )}
      </div>
    </Dialog>
  )
}

type Sums = { cash_sales: number; paid_in: number; paid_out: number; expected: number }

/** How the expected sum comes about. */
export function TillSumList({ till, sums }: { till: Till; sums: Sums }) {
  const { t, i18n } = useTranslation('retail')
  const money = (sum: number) => writeExactly(sum, till.currency, i18n.language)
  const rows = [
    [t('till.float', 'Float'), till.opening_float],
    [t('till.cashSales', 'Cash sales'), sums.cash_sales],
    [t('till.in', 'Money in'), sums.paid_in],
    [t('till.out', 'Money out'), 0 - sums.paid_out],
  ] as const
  return (
    <dl className="text-sm">
      {rows.map(([label, sum]) => (
        <div key={label} className="flex h-8 items-center justify-between">
          <dt className="text-muted-foreground">{label}</dt>
          <dd className="tnum">{money(sum)}</dd>
        </div>
      ))}
      <div className="flex h-9 items-center justify-between border-t font-semibold">
        <dt>{t('till.expected', 'Expected')}</dt>
        <dd className="tnum">{money(sums.expected)}</dd>
      </div>
    </dl>
  )
}
