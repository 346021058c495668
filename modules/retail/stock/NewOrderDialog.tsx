import { useQuery } from '@tanstack/react-query'
import { X } from 'lucide-react'
import { useState } from 'react'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { Combobox } from '~/shared/ui/Combobox'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { IconButton } from '~/shared/ui/IconButton'
import { MoneyField } from '~/shared/ui/MoneyField'
import { writeExactly } from '~/shared/ui/money'
import { NumberField } from '~/shared/ui/NumberField'
import { Textarea } from '~/shared/ui/Textarea'
import { valueOf, type OrderLine } from './stock'
import { inventoryQuery, suppliersQuery } from './stockData'
import { usePurchasing } from './useStockActs'

const empty = {
  supplierId: null as string | null,
  expected: null as string | null,
  notes: '',
  lines: [] as OrderLine[],
}

/** Orders goods from a supplier. */
export function NewOrderDialog({ venue, onClose }: { venue: Venue; onClose: () => void }) {
  const { t, i18n } = useTranslation('shop')
  const { data: suppliers = [] } = useQuery(suppliersQuery(venue))
  const { createPurchaseOrder, addSupplier } = usePurchasing(venue)
  const [id] = useState(() => crypto.randomUUID())
  const form = useForm(empty, ({ lines }) => ({
    lines:
      (lines.length === 0 && t('orders.lineless', 'Choose what you order')) ||
      (lines.some(({ quantity }) => !quantity) && t('orders.countless', 'Enter how many of each')),
  }))
  const { lines, ...rest } = form.values
  const { problem } = form.field('lines')
  const create = () => {
    if (!form.check()) return
    const ordered = lines.map(({ item_id, quantity, unit_cost }) => ({
      item_id,
      quantity: quantity ?? 0,
      unit_cost: unit_cost ?? 0,
    }))
    createPurchaseOrder.mutate({ id, ...rest, lines: ordered }, { onSuccess: onClose })
  }
  const newSupplier = async (name: string) => {
    const added = crypto.randomUUID()
    await addSupplier.mutateAsync({ id: added, name }).then(
      () => form.change({ supplierId: added }),
      () => undefined,
    )
  }
  return (
    <Dialog
      title={t('orders.new', 'New order')}
      size="lg"
      onClose={onClose}
      isFilled={lines.length > 0}
      action={{
        label: t('orders.create', 'Create order'),
        onClick: create,
        loading: createPurchaseOrder.isPending,
      }}
      footer={
        <span className="text-sm">
          <span className="text-muted-foreground">{t('total', 'Total')}</span>{' '}
          <span className="tnum font-semibold">{writeExactly(valueOf(lines), venue.currency, i18n.language)}</span>
        </span>
      }
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <Combobox
          label={t('orders.supplier', 'Supplier')}
          options={suppliers.map(({ id: value, name, email }) => ({ value, label: name, note: email }))}
          onCreate={(name) => void newSupplier(name)}
          {...form.field('supplierId')}
        />
        <DatePicker label={t('orders.expected', 'Expected')} {...form.field('expected')} />
        <div className="sm:col-span-2">
          <OrderLines venue={venue} lines={lines} problem={problem} onChange={(next) => form.change({ lines: next })} />
        </div>
        <div className="sm:col-span-2">
          <Textarea label={t('notes', 'Notes')} rows={2} {...form.field('notes')} />
        </div>
      </div>
    </Dialog>
  )
}

type LinesProps = { venue: Venue; lines: OrderLine[]; problem?: string; onChange: (lines: OrderLine[]) => void }

function OrderLines({ venue, lines, problem, onChange }: LinesProps) {
  const { t } = useTranslation('shop')
  const { data: items = [] } = useQuery(inventoryQuery(venue))
  const taken = new Set(lines.map(({ item_id }) => item_id))
  const change = (id: string, changed: Partial<OrderLine>) =>
    onChange(lines.map((line) => (line.item_id === id ? { ...line, ...changed } : line)))
  return (
    <>
      {lines.length > 0 && (
        <p aria-hidden className="hidden gap-2 text-xs text-muted-foreground sm:flex">
          <span className="flex-1">{t('items', 'Items')}</span>
          <span className="w-24">{t('rentals.quantity', 'How many')}</span>
          <span className="w-32">{t('cost', 'Cost')}</span>
          <span className="w-8" />
        </p>
      )}
      <ul>
        {lines.map(({ item_id, name, quantity, unit_cost }) => (
          <li key={item_id} className="grid grid-cols-[1fr_auto] items-center gap-2 border-b py-2 sm:flex">
            <span className="min-w-0 flex-1 truncate text-sm font-medium">{name}</span>
            <span className="gap-2 max-sm:order-last max-sm:col-span-2 max-sm:grid max-sm:grid-cols-2 sm:flex">
              <span className="sm:w-24">
                <NumberField
                  hideLabel
                  label={t('orders.countOf', 'How many: {{name}}', { name })}
                  min={1}
                  max={100_000}
                  decimals={0}
                  value={quantity}
                  onChange={(next) => change(item_id, { quantity: next })}
                />
              </span>
              <span className="sm:w-32">
                <MoneyField
                  hideLabel
                  label={t('orders.costOf', 'Cost of one: {{name}}', { name })}
                  currency={venue.currency}
                  min={0}
                  value={unit_cost}
                  onChange={(next) => change(item_id, { unit_cost: next })}
                />
              </span>
            </span>
            <IconButton
              icon={X}
              label={t('takeOver.leaveOut', 'Leave out {{name}}', { name })}
              onClick={() => onChange(lines.filter((line) => line.item_id !== item_id))}
            />
          </li>
        ))}
      </ul>
      <div className="mt-3">
        <Combobox
          label={t('orders.addLine', 'Add an item')}
          placeholder={t('search', 'Search the stock')}
          problem={problem}
          options={items
            .filter(({ id }) => !taken.has(id))
            .map(({ id, name, sku, current_stock }) => ({
              value: id,
              label: name,
              keywords: sku,
              note: t('left', '{{count}} left', { count: current_stock }),
            }))}
          value={null}
          onChange={(picked) => {
            const item = items.find(({ id }) => id === picked)
            if (!item) return
            const line = { item_id: item.id, name: item.name, quantity: 1, unit_cost: item.cost_per_unit }
            onChange([...lines, line])
          }}
        />
      </div>
    </>
  )
}
