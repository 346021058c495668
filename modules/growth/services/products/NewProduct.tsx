import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'

import { TextField } from '~/shared/ui/TextField'
import { createProduct, type PickedProduct } from './productsData'

type Props = {
  name: string
  currency: string
  onCreated: (product: PickedProduct) => void
  onCancel: () => void
}

/** Adds what is not in the catalogue yet, in the place where it is needed. */
export function NewProduct({ name: typed, currency, onCreated, onCancel }: Props) {
  const { t } = useTranslation('proposals')
  const workspaceId = useWorkspaceId()
  const [id] = useState(() => crypto.randomUUID())
  const [texts, setTexts] = useState({
    name: typed,
    description: '',
    unit: '',
    category: '',
    brand: '',
    sku: '',
    barcode: '',
  })
  const [numbers, setNumbers] = useState<
    Record<'price' | 'cost' | 'tax_rate' | 'stock_quantity' | 'low_stock_threshold' | 'weight', number | null>
  >({ price: null, cost: null, tax_rate: null, stock_quantity: null, low_stock_threshold: null, weight: null })
  const [type, setType] = useState<'product' | 'service'>('product')
  const [track_stock, setTracked] = useState(false)
  const [is_active, setActive] = useState(true)
  const create = useMutation({
    mutationFn: () => {
      const { name, ...others } = texts
      const written = Object.fromEntries(Object.entries(others).map(([field, text]) => [field, text.trim() || null]))
      const product = { ...written, ...numbers, price: numbers.price ?? 0, type, currency, track_stock, is_active }
      return createProduct(workspaceId, id, { ...product, name: name.trim(), weight_unit: 'kg' })
    },
    onSuccess: onCreated,
    meta: { failureTitle: t('products.notCreated', 'The product could not be added') },
  })
  const text = (name: keyof typeof texts) => ({
    autoComplete: 'off',
    value: texts[name],
    onChange: (value: string) => setTexts((before) => ({ ...before, [name]: value })),
  })
  const number = (name: keyof typeof numbers) => ({
    min: 0,
    value: numbers[name],
    onChange: (value: number | null) => setNumbers((before) => ({ ...before, [name]: value })),
  })
  return (
    <section aria-label={t('products.new', 'New product')} className="rounded-lg border bg-background p-4">
      <div className="grid grid-cols-2 gap-4">
        <div className="col-span-2">
          <TextField required label={t('products.name', 'Name')} {...text('name')} />
        </div>
        <MoneyField isBare label={t('products.price', 'Price')} currency={currency} {...number('price')} />
        <TextField
          label={t('products.unit', 'Unit')}
          placeholder={t('products.piece', 'Piece, hour, kg')}
          {...text('unit')}
        />
        <div className="col-span-2">
          <TextField label={t('products.description', 'Description')} {...text('description')} />
        </div>
      </div>
      <details className="mt-4">
        <summary className="cursor-default text-sm text-muted-foreground hover:text-foreground">
          {t('products.more', 'More details')}
        </summary>
        <div className="mt-4 grid grid-cols-2 gap-4">
          <Select
            label={t('products.type', 'Type')}
            options={[
              { value: 'product', label: t('products.goods', 'Product') },
              { value: 'service', label: t('products.service', 'Service') },
            ]}
            value={type}
            onChange={setType}
          />
          <TextField label={t('products.category', 'Category')} {...text('category')} />
          <TextField label={t('products.brand', 'Brand')} {...text('brand')} />
          <TextField label={t('products.sku', 'Article number')} {...text('sku')} />
          <TextField label={t('products.barcode', 'Barcode')} {...text('barcode')} />
          <NumberField label={t('products.taxRate', 'Tax rate')} unit="%" max={100} {...number('tax_rate')} />
          <MoneyField isBare label={t('products.cost', 'Cost')} currency={currency} {...number('cost')} />
          <NumberField label={t('products.weight', 'Weight')} unit="kg" {...number('weight')} />
          <div className="col-span-2 grid gap-3">
            <Checkbox label={t('products.isActive', 'For sale')} value={is_active} onChange={setActive} />
            <Checkbox label={t('products.tracksStock', 'Count the stock')} value={track_stock} onChange={setTracked} />
          </div>
          {track_stock && (
            <>
              <NumberField label={t('products.stock', 'In stock')} decimals={0} {...number('stock_quantity')} />
              <NumberField label={t('products.low', 'Low from')} decimals={0} {...number('low_stock_threshold')} />
            </>
          )}
        </div>
      </details>
      <div className="mt-3 flex justify-end gap-2">
        <Button variant="ghost" onClick={onCancel}>
          {t('common:cancel', 'Cancel')}
        </Button>
        <Button
          variant="primary"
          loading={create.isPending}
          disabled={!texts.name.trim()}
          onClick={() => create.mutate()}
        >
          {t('products.add', 'Add product')}
        </Button>
      </div>
    </section>
  )
}
