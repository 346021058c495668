import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBooksCurrency } from '~/modules/finance/services/useBooksCurrency'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useCaller } from '~/shared/records/useCaller'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { DatePicker } from '~/shared/ui/DatePicker'
import { FileDrop } from '~/shared/ui/FileDrop'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'
import { categories, methods } from './assets'
import { storeAssetFile } from './assetsData'
import { useAssetChanges } from './useAssets'
import { useTextOptions } from '~/shared/records/useTextOptions'

const emptyForm = (today: string) => ({
  asset_name: '',
  asset_code: '',
  location: '',
  serial_number: '',
  insurance_provider: '',
  insurance_policy_number: '',
  purchase_date: today as string | null,
  purchase_price: null as number | null,
  salvage_value: null as number | null,
  useful_life_months: 60 as number | null,
  insurance_expiry_date: null as string | null,
  assigned_to: null as string | null,
  category: 'equipment',
  depreciation_method: 'straight_line',
  photo: undefined as File | undefined,
  receipt: undefined as File | undefined,
})

export function NewAssetDialog({ onClose, onCreated }: { onClose: () => void; onCreated?: () => void }) {
  const { t } = useTranslation('equipment')
  const today = useToday()
  const currency = useBooksCurrency()
  const people = useWorkspacePeople()
  const { selectedEntityId } = useSelectedEntity()
  const { create } = useAssetChanges()
  const caller = useCaller()
  const form = useForm(
    () => emptyForm(today),
    ({ asset_name, purchase_date }) => ({
      asset_name: !asset_name.trim() && t('nameless', 'Give the asset a name'),
      purchase_date: !purchase_date && t('dayless', 'Say when it was bought'),
    }),
  )
  const { values, field } = form
  const { photo, receipt, ...facts } = values
  const store = useMutation({
    mutationFn: async (assetId: string) => {
      const { workspaceId } = caller()
      const keyOf = (file?: File) => file && storeAssetFile(workspaceId, assetId, file)
      const [image_url, receipt_url] = await Promise.all([keyOf(photo), keyOf(receipt)])
      return { image_url, receipt_url }
    },
    meta: { failureTitle: t('uploadFailed', 'Upload failed') },
  })
  const [categoryOptions, methodOptions] = [useTextOptions(categories), useTextOptions(methods)]
  const drop = (name: 'photo' | 'receipt', label: string, accept: string) => (
    <FileDrop
      label={label}
      accept={accept}
      maxBytes={50_000_000}
      onFiles={([file]) => file && form.change({ [name]: file })}
      uploads={values[name] ? [{ id: name, name: values[name].name }] : []}
      onRemove={() => form.change({ [name]: undefined })}
    />
  )
  const save = async (id: string) => {
    const keys = photo || receipt ? await store.mutateAsync(id) : {}
    await create.mutateAsync({
      ...writtenValues(facts),
      ...keys,
      id,
      asset_name: facts.asset_name.trim(),
      category: facts.category,
      depreciation_method: facts.depreciation_method,
      purchase_date: facts.purchase_date ?? today,
      entity_id: selectedEntityId,
      purchase_price: facts.purchase_price ?? 0,
      salvage_value: facts.salvage_value ?? 0,
      useful_life_months: facts.useful_life_months || 60,
      assigned_to_name: people.find((person) => person.id === facts.assigned_to)?.name ?? null,
    })
    onCreated?.()
  }
  return (
    <CreateDialog
      title={t('newTitle', 'New Asset')}
      action={t('create', 'Create asset')}
      form={form}
      onCreate={save}
      onClose={onClose}
    >
      <div className="sm:col-span-2">
        <TextField {...field('asset_name')} required label={t('name', 'Name')} />
      </div>
      <TextField {...field('asset_code')} label={t('code', 'Code')} placeholder="K-03" />
      <Select {...field('category')} label={t('category', 'Category')} options={categoryOptions} />
      <MoneyField {...field('purchase_price')} label={t('price', 'Price')} currency={currency} min={0} />
      <DatePicker {...field('purchase_date')} required label={t('bought', 'Bought')} />
      <NumberField
        {...field('useful_life_months')}
        label={t('life', 'Life in months')}
        decimals={0}
        min={1}
        max={1200}
      />
      <MoneyField {...field('salvage_value')} label={t('salvage', 'Worth at the end')} currency={currency} min={0} />
      <Select {...field('depreciation_method')} label={t('methodLabel', 'Depreciation')} options={methodOptions} />
      <PersonPicker {...field('assigned_to')} label={t('holder', 'Held by')} people={people} />
      <TextField {...field('location')} label={t('location', 'Place')} />
      <TextField {...field('serial_number')} label={t('serial', 'Serial number')} />
      <TextField {...field('insurance_provider')} label={t('insurer', 'Insured with')} />
      <TextField {...field('insurance_policy_number')} label={t('policy', 'Policy number')} />
      <DatePicker {...field('insurance_expiry_date')} label={t('insuranceEnds', 'Insurance ends')} />
      <div className="grid gap-4 sm:col-span-2 sm:grid-cols-2">
        {drop('photo', t('photo', 'Photo'), 'image/*')}
        {drop('receipt', t('receipt', 'Receipt'), 'application/pdf,image/*')}
      </div>
    </CreateDialog>
  )
}
