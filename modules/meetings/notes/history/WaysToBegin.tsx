import { Mic, Upload } from 'lucide-react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { notesAddress } from '~/modules/meetings/services/recordingAddress'

/** The first recording: made here, or brought along. */
export function WaysToBegin({ onUpload }: { onUpload: () => void }) {
  const { t } = useTranslation('notes')
  const navigate = useNavigate()
  const record = () => void navigate(`${notesAddress}?record`)
  return (
    <EmptyState
      icon={Mic}
      title={t('none', 'No recordings yet')}
      text={t('noneText', 'Record a talk or your screen, and read afterwards what was said and promised')}
      actions={
        <>
          <Button icon={Upload} onClick={onUpload}>
            {t('uploadFile', 'Upload')}
          </Button>
          <Button variant="primary" icon={Mic} onClick={record}>
            {t('record', 'Record')}
          </Button>
        </>
      }
    />
  )
}
