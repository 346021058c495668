import { useQuery } from '@tanstack/react-query'
import { useId, useState } from 'react'
import { Link } from 'react-router'
import { useStaffRights } from '~/modules/retail/services/useStaffRights'
import { menuAddress, type Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { QueryView } from '~/shared/ui/QueryView'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { Moment } from '~/shared/ui/Moment'
import { Sheet } from '~/shared/ui/Sheet'
import { TextField } from '~/shared/ui/TextField'
import type { InventoryItem } from './stock'
import { movementsQuery } from './stockData'
import { StockFields } from './StockFields'
import { useStockActs } from './useStockActs'

type Props = { venue: Venue; item: InventoryItem; onClose: () => void }

/** Corrects an item, and shows how its count came about. */
export function StockItemSheet({ venue, item, onClose }: Props) {
  const { t } = useTranslation('shop')
  const { may } = useStaffRights(venue)
  const { updateInventoryItem, untrackInventoryItem } = useStockActs(venue)
  const [shown] = useState(item)
  // `of` is the count that somebody began to correct: what is sold after that must not look like a part of it.
  const [counted, setCounted] = useState<{ value: number | null; of: number }>()
  const formId = useId()
  const [movement] = useState(() => crypto.randomUUID())
  const form = useForm({
    sku: shown.sku,
    min_stock_level: shown.min_stock_level as number | null,
    cost_per_unit: shown.cost_per_unit as number | null,
    note: '',
  })
  const isCorrected = counted !== undefined && counted.value !== null && counted.value !== counted.of
  const count = {
    value: counted ? counted.value : item.current_stock,
    onChange: (value: number | null) => setCounted((before) => ({ value, of: before?.of ?? item.current_stock })),
    // One's own correction comes back before the sheet has closed.
    help:
      !updateInventoryItem.isPending &&
      !updateInventoryItem.isSuccess &&
      counted &&
      counted.value !== null &&
      counted.of !== item.current_stock
        ? t('countMoved', 'It has changed in the meantime, and becomes {{count}}', {
            count: item.current_stock + counted.value - counted.of,
          })
        : undefined,
  }
  const save = () => {
    if (updateInventoryItem.isPending) return
    const { note, ...values } = form.values
    const corrected = { ...values, current_stock: counted?.value ?? null }
    updateInventoryItem.mutate(
      { shown: { ...shown, current_stock: counted?.of ?? item.current_stock }, form: corrected, movement, note },
      { onSuccess: onClose },
    )
  }
  const stop = async () => {
    const isSure = await askToConfirm({
      title: t('stopTitle', 'Stop counting {{name}}?', { name: item.name }),
      text: t('stopText', 'Its count is deleted. It stays on the menu'),
      action: t('stop', 'Stop counting'),
    })
    if (isSure) await untrackInventoryItem.mutateAsync(item).then(onClose, () => undefined)
  }
  return (
    <Sheet
      title={item.name}
      onClose={onClose}
      isFilled={isCorrected || form.isChanged()}
      footer={
        may('stock_edit') && (
          <>
            {may('stock_remove') && (
              <Button variant="ghost" loading={untrackInventoryItem.isPending} onClick={stop}>
                {t('stop', 'Stop counting')}
              </Button>
            )}
            <span className="flex-1" />
            <Button type="submit" form={formId} variant="primary" loading={updateInventoryItem.isPending}>
              {t('save', 'Save')}
            </Button>
          </>
        )
      }
    >
      {!item.isPriced && (
        <p className="mx-4 mt-4 rounded-md bg-amber-soft p-3 text-sm text-amber-text">
          {t('pricelessText', 'It is offered at the counter once it has a price.')}{' '}
          <Link to={`${menuAddress}?item=${item.id}`} className="font-medium underline">
            {t('toPrice', 'Set its price on the menu')}
          </Link>
        </p>
      )}
      {may('stock_edit') && (
        <form
          id={formId}
          className="grid gap-4 p-4 sm:grid-cols-2"
          onSubmit={(event) => {
            event.preventDefault()
            save()
          }}
        >
          <StockFields count={count} form={form} currency={venue.currency} />
          {isCorrected && (
            <div className="sm:col-span-2">
              <TextField
                label={t('reason.label', 'Reason')}
                placeholder={t('reason.example', 'Broken, spoiled, counted again')}
                maxLength={500}
                {...form.field('note')}
              />
            </div>
          )}
        </form>
      )}
      <Movements itemId={item.id} />
    </Sheet>
  )
}

function Movements({ itemId }: { itemId: string }) {
  const { t, i18n } = useTranslation('shop')
  const query = useQuery(movementsQuery(itemId))
  const words: Record<string, string> = {
    sale: t('reason.sale', 'Sold'),
    refund: t('reason.refund', 'Refunded'),
    manual_adjustment: t('reason.corrected', 'Corrected'),
    purchase_order_received: t('reason.received', 'Received'),
  }
  const signed = new Intl.NumberFormat(i18n.language, { signDisplay: 'always' })
  return (
    <section aria-label={t('movements', 'Movements')} className="border-t px-4 py-4">
      <h3 className="text-sm font-semibold">{t('movements', 'Movements')}</h3>
      <QueryView
        query={query}
        size="panel"
        empty={<p className="mt-2 text-sm text-muted-foreground">{t('noMovements', 'Nothing has changed yet')}</p>}
      >
        {(moved) => (
          <ul className="mt-1 divide-y text-sm">
            {moved.map(({ id, change_amount, new_stock, reason, note, created_at }) => (
              <li key={id} className="flex min-h-10 items-center gap-3 py-1.5">
                <span className="min-w-0 flex-1">
                  <span className="block truncate">
                    {words[reason] ?? reason}{' '}
                    <span className="text-muted-foreground">
                      <Moment value={created_at} />
                    </span>
                  </span>
                  {note && <span className="block text-xs break-words text-muted-foreground">{note}</span>}
                </span>
                <span className="tnum text-muted-foreground">{signed.format(change_amount)}</span>
                <span className="tnum w-12 text-end font-medium">{new_stock.toLocaleString(i18n.language)}</span>
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </section>
  )
}
