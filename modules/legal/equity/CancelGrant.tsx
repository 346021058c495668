import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { Textarea } from '~/shared/ui/Textarea'
import type { ListedGrant } from './equityData'
import { useShareFormat } from './useEquity'
import { useEquityGrants } from './useEquityGrants'
import { wholeShares } from './vesting'

export function CancelGrant({ grant, onClose }: { grant: ListedGrant; onClose: () => void }) {
  const { t } = useTranslation('equity')
  const { whole } = useShareFormat()
  const { cancelGrant } = useEquityGrants()
  const [reason, setReason] = useState('')
  return (
    <Dialog
      title={t('grant.cancelTitle', 'Cancel the grant of {{name}}?', { name: grant.grantee_name ?? '' })}
      text={t('grant.cancelText', '{{shares}} shares have not vested and return to the pool. This cannot be undone.', {
        shares: whole(grant.shares_granted - wholeShares(grant.shares_vested)),
      })}
      action={{
        label: t('grant.cancel', 'Cancel grant'),
        danger: true,
        loading: cancelGrant.isPending,
        onClick: () => cancelGrant.mutate({ grantId: grant.id, reason }, { onSettled: onClose }),
      }}
      onClose={onClose}
    >
      <Textarea label={t('reason', 'Reason')} rows={2} value={reason} onChange={setReason} />
    </Dialog>
  )
}
