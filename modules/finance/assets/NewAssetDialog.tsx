import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBaseCurrency } from '~/modules/finance/services/useBaseCurrency'
import { useSelectedEntity } from '~/modules/legal/services/useSelectedEntity'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useCaller } from '~/shared/records/useCaller'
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
import { useTextOptions } from './useTextOptions'

const emptyTexts = {
  asset_name: '',
  asset_code: '',
  location: '',
  serial_number: '',
  insurance_provider: '',
  insurance_policy_number: '',
}
const emptyFacts = (today: string) => ({
  purchase_date: today as string | null,
  purchase_price: null as number | null,
  salvage_value: null as number | null,
  useful_life_months: 60 as number | null,
  insurance_expiry_date: null as string | null,
  assigned_to: null as string | null,
  category: 'equipment' as string | null,
  depreciation_method: 'straight_line' as string | null,
})

export function NewAssetDialog({ onClose, onCreated }: { onClose: () => void; onCreated?: () => void }) {
  const { t } = useTranslation('equipment')
  const today = useToday()
  const currency = useBaseCurrency()
  const people = useWorkspacePeople()
  const { selectedEntityId } = useSelectedEntity()
  const { create } = useAssetChanges()
  const caller = useCaller()
  const [texts, setTexts] = useState(emptyTexts)
  const [facts, setFacts] = useState(() => emptyFacts(today))
  const [files, setFiles] = useState<{ photo?: File; receipt?: File }>({})
  const [isTried, setTried] = useState(false)
  const store = useMutation({
    mutationFn: async (assetId: string) => {
      const { workspaceId } = caller()
      const keyOf = (file?: File) => file && storeAssetFile(workspaceId, assetId, file)
      const [image_url, receipt_url] = await Promise.all([keyOf(files.photo), keyOf(files.receipt)])
      return { image_url, receipt_url }
    },
    meta: { failureTitle: t('uploadFailed', 'Upload failed') },
  })
  const field = (name: keyof typeof emptyTexts) => ({
    value: texts[name],
    onChange: (value: string) => setTexts((before) => ({ ...before, [name]: value })),
    autoComplete: 'off',
  })
  type Facts = typeof facts
  const fact = <Name extends keyof Facts>(name: Name) => ({
    value: facts[name],
    onChange: (value: Facts[Name]) => setFacts((before) => ({ ...before, [name]: value })),
  })
  const [categoryOptions, methodOptions] = [useTextOptions(categories), useTextOptions(methods)]
  const drop = (name: keyof typeof files, label: string, accept: string) => (
    <FileDrop
      label={label}
      accept={accept}
      maxBytes={50_000_000}
      onFiles={([file]) => file && setFiles((before) => ({ ...before, [name]: file }))}
      uploads={files[name] ? [{ id: name, name: files[name].name }] : []}
      onRemove={() => setFiles((before) => ({ ...before, [name]: undefined }))}
    />
  )
  return (
    <CreateDialog
      title={t('newTitle', 'New Asset')}
      action={t('create', 'Create asset')}
      onCreate={(id) => {
        setTried(true)
        const { purchase_date } = facts
        if (!texts.asset_name.trim() || !purchase_date) return undefined
        const written = Object.fromEntries(Object.entries(texts).map(([name, value]) => [name, value.trim() || null]))
        const stored = files.photo || files.receipt ? store.mutateAsync(id) : Promise.resolve({})
        return stored
          .then((keys) =>
            create.mutateAsync({
              ...written,
              ...keys,
              id,
              asset_name: texts.asset_name.trim(),
              purchase_date,
              entity_id: selectedEntityId,
              purchase_price: facts.purchase_price ?? 0,
              salvage_value: facts.salvage_value ?? 0,
              useful_life_months: facts.useful_life_months || 60,
              category: facts.category ?? 'equipment',
              depreciation_method: facts.depreciation_method ?? 'straight_line',
              insurance_expiry_date: facts.insurance_expiry_date,
              assigned_to: facts.assigned_to,
              assigned_to_name: people.find((person) => person.id === facts.assigned_to)?.name ?? null,
            }),
          )
          .then(onCreated)
      }}
      onAnother={() => {
        setTexts(emptyTexts)
        setFacts(emptyFacts(today))
        setFiles({})
        setTried(false)
      }}
      onClose={onClose}
    >
      <div className="sm:col-span-2">
        <TextField
          {...field('asset_name')}
          required
          label={t('name', 'Name')}
          problem={isTried && !texts.asset_name.trim() ? t('nameless', 'Give the asset a name') : undefined}
        />
      </div>
      <TextField {...field('asset_code')} label={t('code', 'Code')} placeholder="K-03" />
      <Select {...fact('category')} label={t('category', 'Category')} options={categoryOptions} />
      <MoneyField {...fact('purchase_price')} label={t('price', 'Price')} currency={currency} min={0} />
      <DatePicker
        {...fact('purchase_date')}
        required
        label={t('bought', 'Bought')}
        problem={isTried && !facts.purchase_date ? t('dayless', 'Say when it was bought') : undefined}
      />
      <NumberField {...fact('useful_life_months')} label={t('life', 'Life in months')} min={1} max={1200} />
      <MoneyField {...fact('salvage_value')} label={t('salvage', 'Worth at the end')} currency={currency} min={0} />
      <Select {...fact('depreciation_method')} label={t('methodLabel', 'Depreciation')} options={methodOptions} />
      <PersonPicker {...fact('assigned_to')} label={t('holder', 'Held by')} people={people} />
      <TextField {...field('location')} label={t('location', 'Place')} />
      <TextField {...field('serial_number')} label={t('serial', 'Serial number')} />
      <TextField {...field('insurance_provider')} label={t('insurer', 'Insured with')} />
      <TextField {...field('insurance_policy_number')} label={t('policy', 'Policy number')} />
      <DatePicker {...fact('insurance_expiry_date')} label={t('insuranceEnds', 'Insurance ends')} />
      <div className="grid gap-4 sm:col-span-2 sm:grid-cols-2">
        {drop('photo', t('photo', 'Photo'), 'image/*')}
        {drop('receipt', t('receipt', 'Receipt'), 'application/pdf,image/*')}
      </div>
    </CreateDialog>
  )
}
