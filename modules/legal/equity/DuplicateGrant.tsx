import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import type { Option } from '~/shared/ui/options'
import type { ListedGrant } from './equityData'
import { HolderPicker, useHolderId } from './HolderPicker'
import { useEquityGrants } from './useEquityGrants'

type Props = { grant: ListedGrant; onClose: () => void; onMade: (id: string) => void }

/** The same terms for the next person, or once more for the same one. */
export function DuplicateGrant({ grant, onClose, onMade }: Props) {
  const { t } = useTranslation('equity')
  const { duplicateGrant } = useEquityGrants()
  const holderId = useHolderId()
  const [id] = useState(() => crypto.randomUUID())
  const [isBusy, setBusy] = useState(false)
  const [holder, setHolder] = useState<Option | null>({
    value: grant.stakeholder_id,
    label: grant.grantee_name ?? '',
    face: {},
  })
  const duplicate = async () => {
    if (!holder) return
    setBusy(true)
    try {
      await duplicateGrant.mutateAsync({ grantId: grant.id, id, holderId: await holderId(holder) })
      onMade(id)
    } catch {
      // The mutation has said so.
      setBusy(false)
    }
  }
  return (
    <Dialog
      title={t('grant.duplicateTitle', 'Duplicate Grant')}
      text={t('grant.duplicateText', 'The new grant has the same terms, and begins today.')}
      action={{
        label: t('grant.duplicate', 'Duplicate'),
        loading: isBusy,
        disabled: !holder,
        onClick: () => void duplicate(),
      }}
      onClose={onClose}
    >
      <HolderPicker required label={t('grant.for', 'For')} value={holder} onChange={setHolder} />
    </Dialog>
  )
}
