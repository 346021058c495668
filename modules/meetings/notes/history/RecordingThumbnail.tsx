import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { asRecordingType, type ListedRecording, typeLabels } from '~/modules/meetings/notes/recordings'
import { typeIcons } from '~/modules/meetings/notes/StatusParts'

type Props = { recording: ListedRecording; poster: string | undefined; size: string }

/** A film by a picture out of it, everything else by its kind. */
export function RecordingThumbnail({ recording, poster, size }: Props) {
  const { t } = useTranslation('notes')
  const [broken, setBroken] = useState<string>()
  const type = asRecordingType(recording.recording_type)
  const label = t(typeLabels[type].key, typeLabels[type].english)
  const Icon = typeIcons[type]
  return (
    <span
      title={label}
      className={classes('grid shrink-0 place-items-center overflow-hidden rounded-sm bg-muted', size)}
    >
      {poster && poster !== broken ? (
        <img
          src={poster}
          alt={label}
          loading="lazy"
          onError={() => setBroken(poster)}
          className="size-full object-cover"
        />
      ) : (
        <Icon size={16} aria-label={label} className="text-muted-foreground" />
      )}
    </span>
  )
}
