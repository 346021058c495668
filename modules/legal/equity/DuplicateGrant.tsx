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
  const [holder, setHolder] = useState<Option | null>(null)
  const duplicate = async () => {
    setBusy(true)
    try {
      await duplicateGrant.mutateAsync({
        grantId: grant.id,
        id,
        holderId: holder ? await holderId(holder) : grant.stakeholder_id,
      })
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
        onClick: () => void duplicate(),
      }}
      onClose={onClose}
    >
      <HolderPicker
        label={t('grant.for', 'For')}
        help={t('grant.forSame', 'Left empty it is for {{name}} again', { name: grant.grantee_name ?? '' })}
        value={holder}
        onChange={setHolder}
      />
    </Dialog>
  )
}
