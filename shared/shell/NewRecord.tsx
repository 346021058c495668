import { Suspense } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { closeNewRecord, useNewRecord } from '~/shared/nav/newRecord'
import { showToast } from '~/shared/ui/showToast'

/** The dialog behind "+", over whatever page one is on. */
export function NewRecord() {
  const { t } = useTranslation('common')
  const navigate = useNavigate()
  const entry = useNewRecord()
  if (!entry?.Dialog) return null
  const { Dialog, label, href } = entry
  const tell = () =>
    showToast({
      id: 'new-record',
      title: t('recordCreated', '{{kind}} created', { kind: t(label.key, label.english) }),
      action: {
        label: t('show', 'Show'),
        onClick: () => void navigate(`${href.split('?')[0]}?sort=-created_at`),
      },
    })
  return (
    <Suspense>
      <Dialog onClose={closeNewRecord} onCreated={tell} />
    </Suspense>
  )
}
