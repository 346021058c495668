import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PickedProduct } from '~/modules/growth/services/products/findProducts'
import { useUsualProductTax } from '~/modules/growth/services/products/useUsualProductTax'
import { useTypeOptions, useUnitOptions } from '~/modules/growth/services/products/useProductOptions'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { Button } from '~/shared/ui/Button'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  name: string
  currency: string
  onCreated: (product: PickedProduct) => void
  onCancel: () => void
}

/** Adds to the catalogue what is offered for the first time. All else is said on the page of the product. */
export function NewProduct({ name: typed, currency, onCreated, onCancel }: Props) {
  const { t } = useTranslation('products')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const [id] = useState(() => crypto.randomUUID())
  const [name, setName] = useState(typed)
  const [description, setDescription] = useState('')
  const [price, setPrice] = useState<number | null>(null)
  const usualTax = useUsualProductTax()
  const [typedTax, setTaxRate] = useState<number | null>()
  const taxRate = typedTax === undefined ? usualTax : typedTax
  const [type, setType] = useState('product')
  const [unit, setUnit] = useState('each')
  const [types, units] = [useTypeOptions(), useUnitOptions(unit)]
  const create = useMutation({
    mutationFn: async (): Promise<PickedProduct> => {
      const words = { name: name.trim(), description: description.trim() || null }
      const product = { ...words, price: price ?? 0, currency, type, unit, tax_rate: taxRate }
      const made = backendClient.from('products').upsert({ ...product, id, workspace_id: workspaceId, is_active: true })
      const picked = 'id, name, description, sku, price, currency, tax_rate, tax_inclusive, unit, image_url'
      return (await made.select(picked).single().throwOnError()).data
    },
    onSuccess: (product) => {
      void queryClient.invalidateQueries({ queryKey: ['products'] })
      onCreated(product)
    },
    meta: { failureTitle: t('notCreated', 'The product could not be added') },
  })
  return (
    <section aria-label={t('add', 'Add Product')} className="rounded-lg border bg-background p-4">
      <div className="grid gap-4 @md:grid-cols-[1fr_140px]">
        <TextField required label={t('name', 'Name')} autoComplete="off" value={name} onChange={setName} />
        <MoneyField isBare label={t('price', 'Price')} currency={currency} min={0} value={price} onChange={setPrice} />
        <div className="grid grid-cols-2 gap-4 @md:col-span-2 @md:grid-cols-3">
          <Select label={t('type', 'Type')} options={types} value={type} onChange={setType} />
          <Select label={t('unit', 'Unit')} options={units} value={unit} onChange={setUnit} />
          <NumberField label={t('tax', 'Tax')} unit="%" min={0} max={100} value={taxRate} onChange={setTaxRate} />
        </div>
        <div className="@md:col-span-2">
          <TextField
            label={t('description', 'Description')}
            autoComplete="off"
            value={description}
            onChange={setDescription}
          />
        </div>
      </div>
      <div className="mt-4 flex justify-end gap-2">
        <Button variant="ghost" onClick={onCancel}>
          {t('common:cancel', 'Cancel')}
        </Button>
        <Button loading={create.isPending} disabled={!name.trim()} onClick={() => create.mutate()}>
          {t('create', 'Add product')}
        </Button>
      </div>
    </section>
  )
}
