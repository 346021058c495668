import { X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { fixWebmDuration } from '~/shared/recording/fixWebmDuration'
import { IconButton } from '~/shared/ui/IconButton'
import { useFileSource } from './useFileSource'

export function RecordingPreview({ film, onRemove }: { film: Blob; onRemove: () => void }) {
  const { t } = useTranslation('feedback')
  const source = useFileSource(film)
  return (
    <span className="flex items-start gap-1">
      {/* What was filmed a moment ago has no captions. */}
      {/* oxlint-disable-next-line jsx-a11y/media-has-caption */}
      <video
        ref={source}
        controls
        playsInline
        onLoadedMetadata={(event) => fixWebmDuration(event.currentTarget)}
        className="h-28 rounded-md border bg-muted"
      />
      <IconButton icon={X} size="xs" label={t('removeRecording', 'Remove recording')} onClick={onRemove} />
    </span>
  )
}
