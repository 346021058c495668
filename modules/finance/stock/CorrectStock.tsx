import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useRefreshStock } from '~/modules/finance/services/erp/useStockRights'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { TextField } from '~/shared/ui/TextField'
import { correctStock, type Item } from './stockData'

/** Puts right what was counted. */
export function CorrectStock({ item, onClose }: { item: Item; onClose: () => void }) {
  const { t } = useTranslation('erp')
  const refresh = useRefreshStock()
  const [quantity, setQuantity] = useState<number | null>(item.qty_on_hand)
  const [notes, setNotes] = useState('')
  const [isTried, setTried] = useState(false)
  const save = useMutation({
    mutationFn: correctStock,
    onSuccess: () => {
      refresh()
      onClose()
    },
    meta: { failureTitle: t('notCorrected', 'The stock could not be corrected') },
  })
  const submit = () => {
    setTried(true)
    if (quantity !== null) save.mutate({ itemId: item.id, quantity, notes })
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
          required
          label={t('counted', 'Counted')}
          unit={item.uom}
          min={0}
          decimals={4}
          value={quantity}
          onChange={setQuantity}
          problem={isTried && quantity === null ? t('noCount', 'Enter how many there are') : undefined}
        />
        <TextField label={t('reason', 'Reason')} autoComplete="off" value={notes} onChange={setNotes} />
      </div>
    </Dialog>
  )
}
