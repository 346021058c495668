import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { FileDrop } from '~/shared/ui/FileDrop'
import { MoneyField } from '~/shared/ui/MoneyField'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'
import { storeAssetFile, type Asset } from './assetsData'
import { useAssetSteps } from './useAssets'
import { useTextOptions } from '~/shared/records/useTextOptions'

const kinds = {
  service: text('equipment:service.service', 'Service'),
  repair: text('equipment:service.repair', 'Repair'),
  inspection: text('equipment:service.inspection', 'Inspection'),
}

/** What was done to an asset, by whom and for how much. */
export function NewMaintenance({ asset, onClose }: { asset: Asset; onClose: () => void }) {
  const { t } = useTranslation('equipment')
  const today = useToday()
  const currency = asset.currency ?? 'USD'
  const { service } = useAssetSteps()
  const [id] = useState(() => crypto.randomUUID())
  const [texts, setTexts] = useState({ description: '', vendor: '', notes: '' })
  const [day, setDay] = useState<string | null>(today)
  const [next, setNext] = useState<string | null>(null)
  const [cost, setCost] = useState<number | null>(null)
  const [type, setType] = useState<string | null>('service')
  const [receipt, setReceipt] = useState<File>()
  const [isStoring, setStoring] = useState(false)
  const [problem, setProblem] = useState<string>()
  const field = (name: keyof typeof texts) => ({
    value: texts[name],
    onChange: (value: string) => setTexts((before) => ({ ...before, [name]: value })),
  })
  const save = async () => {
    if (!day) return
    setStoring(true)
    setProblem(undefined)
    try {
      const receipt_url = receipt ? await storeAssetFile(asset.workspace_id, asset.id, receipt) : null
      await service.mutateAsync(
        {
          id,
          workspace_id: asset.workspace_id,
          asset_id: asset.id,
          maintenance_date: day,
          type: type ?? 'service',
          description: texts.description.trim(),
          vendor: texts.vendor.trim() || null,
          notes: texts.notes.trim() || null,
          cost: cost ?? 0,
          next_due: next,
          receipt_url,
        },
        { onSuccess: onClose },
      )
    } catch {
      setProblem(t('service.notRecorded', 'The maintenance could not be recorded'))
    } finally {
      setStoring(false)
    }
  }
  return (
    <Dialog
      title={t('service.record', 'Record maintenance')}
      action={{ label: t('service.save', 'Record'), onClick: () => void save(), loading: isStoring, disabled: !day }}
      onClose={onClose}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <div className="sm:col-span-2">
          <TextField {...field('description')} label={t('service.what', 'What was done')} autoComplete="off" />
        </div>
        <Select label={t('service.kind', 'Kind')} options={useTextOptions(kinds)} value={type} onChange={setType} />
        <TextField {...field('vendor')} label={t('service.by', 'Done by')} autoComplete="off" />
        <DatePicker required label={t('service.on', 'Done on')} value={day} onChange={setDay} />
        <MoneyField label={t('service.cost', 'Cost')} currency={currency} min={0} value={cost} onChange={setCost} />
        <DatePicker label={t('service.due', 'Next time')} value={next} onChange={setNext} />
        <FileDrop
          label={t('receipt', 'Receipt')}
          accept="application/pdf,image/*"
          maxBytes={50_000_000}
          onFiles={([file]) => setReceipt(file)}
          uploads={receipt ? [{ id: 'receipt', name: receipt.name }] : []}
          onRemove={() => setReceipt(undefined)}
        />
        <div className="sm:col-span-2">
          <Textarea {...field('notes')} label={t('notes', 'Notes')} rows={2} />
        </div>
      </div>
      {problem && (
        <p role="alert" className="pt-3 text-sm text-red-text">
          {problem}
        </p>
      )}
    </Dialog>
  )
}
