import { writePercent } from '~/packages/core/languages/writePercent'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Fragment, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { WholeInvoice } from '~/modules/finance/invoices/invoicesData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useRefreshStock, useStockRights } from '~/shared/stock/useStockRights'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { Problem } from '~/shared/ui/Problem'
import { writeExactly } from '~/shared/ui/money'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'
import { creditableLines, creditOfLines, creditOfSum, creditSums, ratesOf, type CreditableLine } from './creditLines'
import { earlierCreditsQuery, insertCredit, takeGoodsBack, type OpenCredit } from './creditsData'

type NewProps = {
  invoice: WholeInvoice
  onCreated: (credit: OpenCredit, isToSend: boolean) => void
  onClose: () => void
}

/** Credits lines of an invoice, or a mere sum of it. */
export function NewCredit({ invoice, onCreated, onClose }: NewProps) {
  const { t, i18n } = useTranslation('finance')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const [id] = useState(() => crypto.randomUUID())
  const { data: earlier } = useQuery(earlierCreditsQuery(invoice.id))
  const lines = creditableLines(invoice.items, earlier ?? [])
  const rates = ratesOf(invoice)
  const [way, setWay] = useState<'lines' | 'sum'>(lines.length > 0 ? 'lines' : 'sum')
  const [quantities, setQuantities] = useState<Record<number, number | null>>({})
  const [amount, setAmount] = useState<number | null>(null)
  const [rate, setRate] = useState(rates[0] ?? 0)
  const today = useToday()
  const [issued, setIssued] = useState<string | null>(today)
  const [reason, setReason] = useState('')
  const [notes, setNotes] = useState('')
  const [areGoodsBack, setGoodsBack] = useState(false)
  const refreshStock = useRefreshStock()
  const { canEdit: keepsStock } = useStockRights()
  const currency = invoice.currency ?? 'USD'
  const write = (sum: number) => writeExactly(sum, currency, i18n.language)

  const line = reason.trim() || t('creditNotes.defaultLineDescription', 'Credit note')
  const paper =
    way === 'lines' ? creditOfLines(invoice, lines, quantities) : creditOfSum(amount ?? 0, rate, line, currency)
  const sums = creditSums(paper, invoice, earlier ?? [])
  // Goods of an order left the stock; other invoices take nothing from there.
  const hasGoods = keepsStock && invoice.sales_order_id !== null && paper.items.some(({ item_id }) => item_id)
  const isTooMuch = sums.total > sums.open
  const isReady = Boolean(earlier) && sums.total > 0 && !isTooMuch
  const tooMuch = t('creditNotes.tooMuch', 'At most {{amount}} can be credited', { amount: write(sums.open) })
  const create = useMutation({
    mutationFn: async (_isToSend: boolean) => {
      const credit = await insertCredit(workspaceId, {
        id,
        invoiceId: invoice.id,
        paper,
        issued: issued ?? today,
        reason,
        notes,
      })
      if (hasGoods && areGoodsBack) await takeGoodsBack(id)
      return credit
    },
    onSuccess: (credit, isToSend) => {
      if (hasGoods && areGoodsBack) refreshStock()
      void queryClient.invalidateQueries({ queryKey: ['credit-notes'] })
      void queryClient.invalidateQueries({ queryKey: ['sales-tax'] })
      onCreated(credit, isToSend)
    },
    meta: { failureTitle: t('creditNotes.notCreated', 'The credit note could not be created') },
  })
  return (
    <Dialog
      size="lg"
      title={t('creditNotes.newTitle', 'Credit {{number}}', { number: invoice.invoice_number ?? '' })}
      action={{
        label: t('creditNotes.createAndSend', 'Create and send'),
        onClick: () => create.mutate(true),
        loading: create.isPending && create.variables,
        disabled: !isReady,
      }}
      footer={
        <Button
          disabled={!isReady}
          loading={create.isPending && !create.variables}
          onClick={() => create.mutate(false)}
        >
          {t('creditNotes.create', 'Create credit note')}
        </Button>
      }
      onClose={onClose}
    >
      <div className="grid gap-4">
        {lines.length > 0 && (
          <SegmentedRadioGroup
            hideLabel
            label={t('creditNotes.way', 'What is credited')}
            options={[
              { value: 'lines', label: t('creditNotes.byLines', 'Lines of the invoice') },
              { value: 'sum', label: t('creditNotes.bySum', 'An amount') },
            ]}
            value={way}
            onChange={setWay}
          />
        )}
        {way === 'lines' ? (
          <CreditedLines
            lines={lines}
            currency={currency}
            quantities={quantities}
            onChange={(place, quantity) => setQuantities((before) => ({ ...before, [place]: quantity }))}
          />
        ) : (
          <div className="grid gap-4 sm:grid-cols-[1fr_160px]">
            <MoneyField
              required
              min={0}
              label={t('amount', 'Amount')}
              help={t('creditNotes.atMost', 'With tax, at most {{amount}}', { amount: write(sums.open) })}
              problem={isTooMuch ? tooMuch : undefined}
              currency={currency}
              value={amount}
              onChange={setAmount}
            />
            {rates.length > 1 && (
              <Select
                label={t('creditNotes.rate', 'Tax in it')}
                options={rates.map((one) => ({ value: `${one}`, label: writePercent(one, i18n.language) }))}
                value={`${rate}`}
                onChange={(next) => setRate(Number(next))}
              />
            )}
          </div>
        )}
        {sums.total > 0 && <CreditedSums sums={sums} write={write} />}
        {way === 'lines' && isTooMuch && <Problem>{tooMuch}</Problem>}
        {hasGoods && (
          <Checkbox
            label={t('creditNotes.goodsBack', 'The goods are back. Put them into stock')}
            value={areGoodsBack}
            onChange={setGoodsBack}
          />
        )}
        <div className="grid gap-4 sm:grid-cols-[1fr_160px]">
          <TextField
            label={t('creditNotes.reason', 'Reason')}
            placeholder={t('creditNotes.reasonExample', 'Damaged on the way')}
            autoComplete="off"
            value={reason}
            onChange={setReason}
          />
          <DatePicker
            label={t('creditNotes.issued', 'Issued')}
            min={invoice.issue_date ?? undefined}
            value={issued}
            onChange={setIssued}
          />
        </div>
        <Textarea label={t('creditNotes.notes', 'Notes')} rows={2} value={notes} onChange={setNotes} />
      </div>
    </Dialog>
  )
}

type SumsProps = { sums: ReturnType<typeof creditSums>; write: (sum: number) => string }

function CreditedSums({ sums, write }: SumsProps) {
  const { t, i18n } = useTranslation('finance')
  return (
    <dl className="tnum grid grid-cols-[1fr_auto] gap-y-1 text-sm">
      {sums.taxes.map((one) => (
        <Fragment key={one.rate}>
          <dt className="text-muted-foreground">
            {t('creditNotes.taxOf', 'Tax, {{rate}}%', { rate: one.rate.toLocaleString(i18n.language) })}
          </dt>
          <dd className="text-end">{write(one.tax)}</dd>
        </Fragment>
      ))}
      <dt className="font-semibold">{t('creditNotes.total', 'Credited in all')}</dt>
      <dd className="text-end font-semibold">{write(sums.total)}</dd>
    </dl>
  )
}

type LinesProps = {
  lines: CreditableLine[]
  currency: string
  quantities: Record<number, number | null>
  onChange: (place: number, quantity: number | null) => void
}

/** The lines of the invoice, with how many of each come back. */
function CreditedLines({ lines, currency, quantities, onChange }: LinesProps) {
  const { t, i18n } = useTranslation('finance')
  return (
    <ul className="divide-y border-y">
      {lines.map(({ place, description, price, most }) => (
        <li key={place} className="grid grid-cols-[1fr_112px] items-center gap-3 py-2.5">
          <div className="min-w-0 text-sm">
            <p className="truncate font-medium">{description}</p>
            <p className="tnum text-xs text-muted-foreground">
              {most > 0
                ? t('creditNotes.ofLine', '{{count}} at {{price}} each', {
                    count: most,
                    price: writeExactly(price, currency, i18n.language),
                  })
                : t('creditNotes.lineCredited', 'Credited already')}
            </p>
          </div>
          <NumberField
            hideLabel
            label={t('creditNotes.quantity', 'Quantity of {{line}} to credit', { line: description })}
            placeholder="0"
            min={0}
            max={most}
            decimals={4}
            disabled={most <= 0}
            value={quantities[place] ?? null}
            onChange={(quantity) => onChange(place, quantity)}
          />
        </li>
      ))}
    </ul>
  )
}
