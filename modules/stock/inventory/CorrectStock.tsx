import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useRefreshStock } from '~/shared/stock/useStockRights'
import { unitName } from '~/shared/products/unitName'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { TextField } from '~/shared/ui/TextField'
import { correctStock, type Item } from './stockData'

/** Puts right what was counted. */
export function CorrectStock({ item, onClose }: { item: Item; onClose: () => void }) {
  const { t } = useTranslation('erp')
  const refresh = useRefreshStock()
  const [id] = useState(() => crypto.randomUUID())
  const { values, first, field, check } = useForm(
    { quantity: item.qty_on_hand as number | null, notes: '' },
    (typed) => ({
      quantity: typed.quantity === null && t('noCount', 'Enter how many there are'),
    }),
  )
  const save = useMutation({
    mutationFn: correctStock,
    onSuccess: () => {
      refresh()
      onClose()
    },
    meta: { failureTitle: t('notCorrected', 'The stock could not be corrected') },
  })
  const submit = () => {
    const { quantity, notes } = values
    if (check() && quantity !== null) save.mutate({ id, itemId: item.id, quantity, before: first.quantity ?? 0, notes })
  }
  return (
    <Dialog
      size="sm"
      title={t('correct', 'Correct stock')}
      text={t('correctText', 'Enter what you counted. The difference becomes a movement.')}
      action={{ label: t('correct', 'Correct stock'), onClick: submit, loading: save.isPending }}
      onClose={onClose}
    >
      <div className="grid gap-4">
        <NumberField
          {...field('quantity')}
          required
          label={t('counted', 'Counted')}
          unit={unitName(item.uom)}
          min={0}
          decimals={4}
        />
        <TextField {...field('notes')} label={t('reason', 'Reason')} />
      </div>
    </Dialog>
  )
}
