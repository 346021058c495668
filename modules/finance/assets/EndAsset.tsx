import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Amount } from '~/modules/finance/services/cells'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { MoneyField } from '~/shared/ui/MoneyField'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { useToday } from '~/shared/ui/useToday'
import type { Asset } from './assetsData'
import { useAssetChanges, useAssetSteps } from './useAssets'

type Props = { asset: Asset; onClose: () => void }

export function BreakAsset({ asset, onClose }: Props) {
  const { t } = useTranslation('equipment')
  const { update } = useAssetChanges()
  const [notes, setNotes] = useState('')
  const close = () => {
    showToast({ title: t('nowBroken', 'Asset marked as broken') })
    onClose()
  }
  const save = () =>
    update.mutate({ id: asset.id, status: 'broken', status_note: notes.trim() || null }, { onSuccess: close })
  return (
    <Dialog
      title={t('brokenTitle', 'Mark {{name}} as broken?', { name: asset.asset_name })}
      text={t('brokenText', 'It loses no more value until it is active again.')}
      action={{ label: t('markBroken', 'Mark as broken'), onClick: save, loading: update.isPending }}
      onClose={onClose}
    >
      <Textarea label={t('brokenNotes', 'What is broken')} rows={2} value={notes} onChange={setNotes} />
    </Dialog>
  )
}

type EndProps = { asset: Asset; end: End; onChange: (end: End) => void; dateLabel: string }
type End = { date: string | null; amount: number | null; notes: string }

function EndFields({ asset, end, onChange, dateLabel }: EndProps) {
  const { t } = useTranslation('equipment')
  const currency = asset.currency ?? 'USD'
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <DatePicker required label={dateLabel} value={end.date} onChange={(date) => onChange({ ...end, date })} />
      <MoneyField
        label={t('proceeds', 'Money received')}
        currency={currency}
        min={0}
        value={end.amount}
        onChange={(amount) => onChange({ ...end, amount })}
      />
      <div className="sm:col-span-2">
        <Textarea
          label={t('notes', 'Notes')}
          rows={2}
          value={end.notes}
          onChange={(notes) => onChange({ ...end, notes })}
        />
      </div>
    </div>
  )
}

export function SellAsset({ asset, onClose }: Props) {
  const { t } = useTranslation('equipment')
  const { update } = useAssetChanges()
  const [end, setEnd] = useState<End>({ date: useToday(), amount: null, notes: '' })
  const save = () =>
    update.mutate(
      {
        id: asset.id,
        status: 'sold',
        disposal_date: end.date,
        disposal_amount: end.amount ?? 0,
        disposal_notes: end.notes.trim() || null,
      },
      {
        onSuccess: () => {
          showToast({ title: t('nowSold', 'Asset marked as sold') })
          onClose()
        },
      },
    )
  return (
    <Dialog
      title={t('sellTitle', 'Mark {{name}} as sold?', { name: asset.asset_name })}
      text={t('sellText', 'This changes nothing in the ledger. To take the asset out of the books, choose Dispose.')}
      action={{ label: t('sell', 'Mark as sold'), onClick: save, loading: update.isPending, disabled: !end.date }}
      onClose={onClose}
    >
      <EndFields asset={asset} end={end} onChange={setEnd} dateLabel={t('soldOn', 'Sold on')} />
    </Dialog>
  )
}

export function DisposeAsset({ asset, onClose }: Props) {
  const { t } = useTranslation('equipment')
  const currency = asset.currency ?? 'USD'
  const { dispose } = useAssetSteps()
  const today = useToday()
  const [end, setEnd] = useState<End>({
    date: asset.disposal_date ?? today,
    amount: asset.disposal_amount,
    notes: '',
  })
  const { date, amount, notes } = end
  const gain = (amount ?? 0) - asset.current_value
  const save = () => date && dispose.mutate({ id: asset.id, date, amount: amount ?? 0, notes }, { onSuccess: onClose })
  return (
    <Dialog
      title={t('disposeTitle', 'Dispose of {{name}}?', { name: asset.asset_name })}
      text={t('disposeText', 'The asset leaves the books with one entry, and is closed for good.')}
      action={{
        label: t('dispose', 'Dispose'),
        danger: true,
        onClick: save,
        loading: dispose.isPending,
        disabled: !date,
      }}
      onClose={onClose}
    >
      <EndFields asset={asset} end={end} onChange={setEnd} dateLabel={t('disposedOn', 'Disposed on')} />
      <dl className="mt-4 grid grid-cols-[1fr_auto] gap-y-1 text-sm">
        <dt className="text-muted-foreground">{t('bookValue', 'Value in the books')}</dt>
        <dd className="text-end">
          <Amount value={asset.current_value} currency={currency} />
        </dd>
        <dt className="text-muted-foreground">{gain < 0 ? t('loss', 'Loss') : t('gain', 'Gain')}</dt>
        <dd className="text-end font-medium">
          <Amount value={Math.abs(gain)} currency={currency} />
        </dd>
      </dl>
    </Dialog>
  )
}
