import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PickedProduct } from '~/modules/growth/services/products/findProducts'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { Button } from '~/shared/ui/Button'
import { MoneyField } from '~/shared/ui/MoneyField'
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
  const create = useMutation({
    mutationFn: async (): Promise<PickedProduct> => {
      const product = { name: name.trim(), description: description.trim() || null, price: price ?? 0, currency }
      const made = backendClient
        .from('products')
        .upsert({ ...product, id, workspace_id: workspaceId, type: 'product', unit: 'each', is_active: true })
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
