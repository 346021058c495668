import { useState } from 'react'
import { PhotosField, useIsStoringPhotos } from '~/modules/people/safety/PhotosField'
import { readPhotos } from '~/modules/people/safety/safety'
import type { SafetyAction } from '~/modules/people/safety/safetyData'
import { useRows } from '~/modules/people/services/useRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'

type Props = { action: Pick<SafetyAction, 'id' | 'title' | 'completion_photos'>; onClose: () => void }

/** Says that something is put right, with photos that show it. */
export function FinishAction({ action: { id, title, completion_photos }, onClose }: Props) {
  const { t } = useTranslation('safety')
  const [photos, setPhotos] = useState(() => readPhotos(completion_photos))
  const { change } = useRows('plotvex_actions')
  const isStoring = useIsStoringPhotos(id)
  return (
    <Dialog
      size="sm"
      title={title}
      text={t('action.proof', 'Photos show others how it looks now. You can leave them out.')}
      onClose={onClose}
      action={{
        label: t('action.finish', 'Mark as done'),
        loading: change.isPending || isStoring,
        onClick: () =>
          change.mutate({ id, changes: { status: 'done', completion_photos: photos } }, { onSuccess: onClose }),
      }}
    >
      <PhotosField place={{ table: 'plotvex_actions', id }} photos={photos} onChange={setPhotos} />
    </Dialog>
  )
}
