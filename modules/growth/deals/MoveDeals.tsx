import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import type { ListedDeal } from '~/modules/growth/services/deals/dealsData'
import { useDealChanges } from '~/modules/growth/services/deals/useDealChanges'
import { useStageOptions } from './useDealStages'

type Props = { deals: ListedDeal[]; onClose: () => void }

/** Moves several deals to one stage. */
export function MoveDeals({ deals, onClose }: Props) {
  const { t } = useTranslation('crm')
  const { moveStage } = useDealChanges()
  const stages = useStageOptions()
  const [stage, setStage] = useState<string>()
  const [reason, setReason] = useState('')
  return (
    <Dialog
      size="sm"
      title={t('deals.moveMany', {
        defaultValue_one: 'Move 1 deal',
        defaultValue_other: 'Move {{count}} deals',
        count: deals.length,
      })}
      onClose={onClose}
      action={{
        label: t('deals.move', 'Move'),
        disabled: !stage,
        onClick: () => {
          if (!stage) return
          const lost_reason = stage === 'lost' ? reason.trim() || null : undefined
          moveStage({ ids: deals.map(({ id }) => id), stage, lost_reason })
          onClose()
        },
      }}
    >
      <div className="grid gap-4">
        <Select label={t('stageLabel', 'Stage')} options={stages} value={stage} onChange={setStage} />
        {stage === 'lost' && (
          <TextField label={t('lostReason', 'Lost reason')} value={reason} onChange={setReason} autoComplete="off" />
        )}
      </div>
    </Dialog>
  )
}
