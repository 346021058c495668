import { X } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '~/shared/ui/IconButton'
import { fixWebmDuration } from './fixWebmDuration'
import { useFileSource } from './useFileSource'

export function RecordingPreview({ film, onRemove }: { film: Blob; onRemove: () => void }) {
  const { t } = useTranslation('feedback')
  const source = useFileSource(film)
  return (
    <span className="flex items-start gap-1">
      {/* The screen was filmed without sound. */}
      {/* oxlint-disable-next-line jsx-a11y/media-has-caption */}
      <video
        ref={source}
        controls
        muted
        playsInline
        onLoadedMetadata={(event) => fixWebmDuration(event.currentTarget)}
        className="h-28 rounded-md border bg-muted"
      />
      <IconButton icon={X} size="xs" label={t('removeRecording', 'Remove recording')} onClick={onRemove} />
    </span>
  )
}
