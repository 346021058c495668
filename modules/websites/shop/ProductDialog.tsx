import { useMutation, useQuery } from '@tanstack/react-query'
import { ImagePlus, X } from 'lucide-react'
import { useRef, useState } from 'react'
import { pictureKinds, uploadDocumentImage } from '~/shared/files/uploadDocumentImage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { IconButton } from '~/shared/ui/IconButton'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import {
  hasPrice,
  type StorefrontProduct,
  storefrontCategoriesQuery,
  useCreateStorefrontCategory,
  useCreateStorefrontProduct,
  useUpdateStorefrontProduct,
} from './storefrontData'

type Props = {
  storefront: { id: string; workspace_id: string; currency: string }
  product?: StorefrontProduct
  onClose: () => void
}

function PictureField({
  value,
  onChange,
  workspaceId,
}: {
  value: string | null
  onChange: (address: string | null) => void
  workspaceId: string
}) {
  const { t } = useTranslation('sites')
  const input = useRef<HTMLInputElement>(null)
  const store = useMutation({
    mutationFn: (file: File) => uploadDocumentImage(file, workspaceId),
    meta: { failureTitle: t('product.pictureFailed', 'The image could not be saved') },
    onSuccess: onChange,
  })
  return (
    <div className="flex items-center gap-3">
      <div className="flex size-20 shrink-0 items-center justify-center overflow-hidden rounded-md bg-muted">
        {value ? (
          <img src={resolveMediaSrc(value)} alt="" className="size-full object-cover" />
        ) : (
          <ImagePlus size={20} aria-hidden className="text-muted-foreground" />
        )}
      </div>
      <Button loading={store.isPending} onClick={() => input.current?.click()}>
        {value ? t('product.otherPicture', 'Replace image') : t('product.picture', 'Add an image')}
      </Button>
      {value && <IconButton icon={X} label={t('product.noPicture', 'Remove image')} onClick={() => onChange(null)} />}
      <input
        ref={input}
        type="file"
        hidden
        accept={Object.keys(pictureKinds).join()}
        onChange={({ target }) => {
          const [file] = target.files ?? []
          if (file) store.mutate(file)
          target.value = ''
        }}
      />
    </div>
  )
}

function CategoryField({
  storefront,
  value,
  onChange,
}: {
  storefront: Props['storefront']
  value: string | null
  onChange: (id: string | null) => void
}) {
  const { t } = useTranslation('sites')
  const { data: categories = [] } = useQuery(storefrontCategoriesQuery(storefront.id))
  const add = useCreateStorefrontCategory(storefront.workspace_id, storefront.id)
  const [name, setName] = useState<string>()
  const create = () => {
    const known = categories.find((one) => one.name.toLowerCase() === name?.trim().toLowerCase())
    if (known) onChange(known.id)
    if (!known && name?.trim()) add.mutate(name.trim(), { onSuccess: ({ id }) => onChange(id) })
    setName(undefined)
  }
  if (name !== undefined)
    return (
      <div className="flex items-end gap-2">
        <TextField
          autoFocus
          label={t('product.newCategory', 'New category')}
          maxLength={60}
          value={name}
          onChange={setName}
          onKeyDown={(event) => {
            if (event.key !== 'Enter') return
            // Enter would save the product.
            event.preventDefault()
            create()
          }}
        />
        <Button onClick={create}>{t('product.addCategory', 'Add')}</Button>
      </div>
    )
  return (
    <Select
      label={t('product.category', 'Category')}
      value={value ?? ''}
      onChange={(next) => (next === 'new' ? setName('') : onChange(next || null))}
      options={[
        { value: '', label: t('product.noCategory', 'None') },
        ...categories.map(({ id, name: label }) => ({ value: id, label })),
        { value: 'new', label: t('product.anotherCategory', 'New category…') },
      ]}
    />
  )
}

/** What the shop sells: a new product, or one that is there. */
export function ProductDialog({ storefront, product, onClose }: Props) {
  const { t } = useTranslation('sites')
  const { id: storefrontId, workspace_id: workspaceId } = storefront
  const currency = product?.currency ?? storefront.currency
  const create = useCreateStorefrontProduct(workspaceId, storefrontId)
  const update = useUpdateStorefrontProduct(storefrontId)
  const [id] = useState(() => crypto.randomUUID())
  const { values, change, field, check } = useForm(
    {
      name: product?.name ?? '',
      price: product && hasPrice(product) ? product.price_cents / 100 : (null as number | null),
      before: product?.compare_at_price_cents ? product.compare_at_price_cents / 100 : (null as number | null),
      description: product?.description ?? '',
      stock: product?.inventory_count ?? (null as number | null),
      sku: product?.sku ?? '',
    },
    ({ name, price }) => ({
      name: !name.trim() && t('product.nameless', 'Enter a name'),
      price: price === null && t('product.noPrice', 'Enter a price'),
    }),
  )
  const [picture, setPicture] = useState(product?.primary_image_url ?? null)
  const [category, setCategory] = useState(product?.category_id ?? null)
  const [isCounted, setCounted] = useState(product?.track_inventory ?? false)
  const [isShown, setShown] = useState(product ? product.status === 'active' : true)
  const cents = (amount: number | null) => (amount === null ? null : Math.round(amount * 100))
  const submit = () => {
    if (!check()) return
    const { name, price, before, description, stock, sku } = values
    const fields = {
      name: name.trim(),
      price_cents: cents(price) ?? 0,
      compare_at_price_cents: cents(before),
      description: description.trim() || null,
      sku: sku.trim() || null,
      track_inventory: isCounted,
      primary_image_url: picture,
      category_id: category,
      status: isShown ? 'active' : 'draft',
    }
    // Sales go on while somebody writes here: the stock is only set where it was changed.
    const counted = stock === (product?.inventory_count ?? null) ? {} : { inventory_count: stock ?? 0 }
    const done = { onSuccess: onClose }
    if (product) update.mutate({ id: product.id, patch: { ...fields, ...counted } }, done)
    else create.mutate({ id, ...fields, currency, inventory_count: isCounted ? (stock ?? 0) : null }, done)
  }
  return (
    <Dialog
      title={product ? t('product.edit', 'Edit product') : t('product.new', 'New Product')}
      onClose={onClose}
      action={{
        label: product ? t('common:save', 'Save') : t('product.add', 'Add product'),
        onClick: submit,
        loading: create.isPending || update.isPending,
      }}
    >
      <div className="grid gap-4">
        <TextField {...field('name')} required maxLength={200} label={t('product.name', 'Name')} />
        <PictureField value={picture} onChange={setPicture} workspaceId={workspaceId} />
        <div className="grid gap-4 sm:grid-cols-2">
          <MoneyField
            {...field('price')}
            required
            min={0}
            currency={currency}
            label={t('product.priceWithTax', 'Price with tax')}
          />
          <MoneyField {...field('before')} min={0} currency={currency} label={t('product.before', 'Previous price')} />
          <CategoryField storefront={storefront} value={category} onChange={setCategory} />
          <TextField {...field('sku')} maxLength={60} label={t('product.sku', 'Item number')} />
        </div>
        <Textarea {...field('description')} maxLength={5000} label={t('product.description', 'Description')} />
        <Switch
          label={t('product.counted', 'Count the stock')}
          help={
            product?.product_id
              ? t(
                  'product.countedWithCatalogue',
                  'Counted together with the catalog. What is sold out cannot be ordered.',
                )
              : t('product.countedHelp', 'What is sold out cannot be ordered.')
          }
          value={isCounted}
          // The catalogue says whether a product is counted.
          disabled={Boolean(product?.product_id && product.track_inventory)}
          onChange={(isOn) => {
            setCounted(isOn)
            if (isOn && values.stock === null) change({ stock: 1 })
          }}
        />
        {isCounted && (
          <NumberField
            {...field('stock')}
            min={0}
            max={1_000_000}
            label={t('product.stock', 'In stock')}
            help={product && t('product.stockHelp', 'Not counting what is ordered and still to be sent')}
          />
        )}
        <Switch label={t('product.shown', 'Show in the shop')} value={isShown} onChange={setShown} />
      </div>
    </Dialog>
  )
}
