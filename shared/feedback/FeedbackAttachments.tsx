import { Camera, Paperclip, Video, X } from 'lucide-react'
import { useMemo, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { blobOfDataUrl } from '~/packages/core/files/blobOfDataUrl'
import { canRecordFilm } from '~/shared/recording/recordFilm'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import { AttachmentChip } from './AttachmentChip'
import type { FeedbackCapture } from './feedbackConfig'
import { takePagePicture } from './pagePicture'
import { RecordingPreview } from './RecordingPreview'
import { useFileSource } from './useFileSource'
import type { FeedbackValues } from './useFeedbackForm'

type Props = {
  values: FeedbackValues
  capture: FeedbackCapture
  onChange: (part: Partial<FeedbackValues>) => void
  onFiles: (files: File[]) => void
  onRecord: () => void
}

/** A picture of the page, a film of the screen and files, as far as the workspace wants them. */
export function FeedbackAttachments({ values, capture, onChange, onFiles, onRecord }: Props) {
  const { t } = useTranslation('feedback')
  const fileField = useRef<HTMLInputElement>(null)
  return (
    <>
      <div className="flex flex-wrap gap-2">
        {capture.screenshot && <PictureButton onPicture={(screenshotDataUrl) => onChange({ screenshotDataUrl })} />}
        {capture.screenRecording && canRecordFilm() && (
          <Button size="sm" icon={Video} onClick={onRecord}>
            {t('record', 'Record the screen')}
          </Button>
        )}
        {capture.userAttachments && (
          <Button size="sm" icon={Paperclip} onClick={() => fileField.current?.click()}>
            {t('addFiles', 'Add files')}
          </Button>
        )}
        <input
          ref={fileField}
          type="file"
          multiple
          hidden
          onChange={(event) => {
            onFiles([...(event.target.files ?? [])])
            event.target.value = ''
          }}
        />
      </div>
      <AddedFiles values={values} onChange={onChange} />
    </>
  )
}

function PictureButton({ onPicture }: { onPicture: (dataUrl: string) => void }) {
  const { t } = useTranslation('feedback')
  const [isBusy, setBusy] = useState(false)
  const take = async () => {
    setBusy(true)
    try {
      onPicture(await takePagePicture())
    } catch {
      showToast({ kind: 'error', title: t('pictureFailed', 'The screenshot could not be taken') })
    } finally {
      setBusy(false)
    }
  }
  return (
    <Button size="sm" icon={Camera} loading={isBusy} onClick={() => take()}>
      {t('addPicture', 'Add a screenshot of the page')}
    </Button>
  )
}

function AddedFiles({ values, onChange }: Pick<Props, 'values' | 'onChange'>) {
  const { screenshotDataUrl, recordingBlob, files } = values
  if (!screenshotDataUrl && !recordingBlob && files.length === 0) return null
  return (
    <div className="flex flex-wrap items-start gap-2">
      {screenshotDataUrl && (
        <PagePicture dataUrl={screenshotDataUrl} onRemove={() => onChange({ screenshotDataUrl: undefined })} />
      )}
      {files.map((file, index) => (
        <AttachmentChip
          key={`${file.name} ${index}`}
          file={file}
          onRemove={() => onChange({ files: files.filter((other) => other !== file) })}
        />
      ))}
      {recordingBlob && (
        <RecordingPreview film={recordingBlob} onRemove={() => onChange({ recordingBlob: undefined })} />
      )}
    </div>
  )
}

/** Large enough to see what others will see. */
function PagePicture({ dataUrl, onRemove }: { dataUrl: string; onRemove: () => void }) {
  const { t } = useTranslation('feedback')
  const file = useMemo(() => new File([blobOfDataUrl(dataUrl)], 'screenshot.png', { type: 'image/png' }), [dataUrl])
  const picture = useFileSource(file)
  return (
    <figure className="relative w-full overflow-hidden rounded-md border bg-muted">
      <img ref={picture} alt={t('pictureGoesAlong', 'Screenshot that is sent with your message')} className="w-full" />
      <span className="absolute end-1.5 top-1.5 rounded-md bg-popover shadow-xs">
        <IconButton icon={X} size="sm" label={t('leavePictureOut', 'Leave the screenshot out')} onClick={onRemove} />
      </span>
    </figure>
  )
}
