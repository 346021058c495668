import { MicOff } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Avatar, type AvatarSize } from '~/shared/ui/Avatar'
import { classes } from '~/shared/ui/classes'

type Props = {
  displayName: string
  avatarUrl?: string | null
  isSpeaking: boolean
  isMuted: boolean
  size?: AvatarSize
}

/** A face with a ring while the person speaks. */
export function SpeakingAvatar({ displayName, avatarUrl, isSpeaking, isMuted, size = 28 }: Props) {
  const { t } = useTranslation('meeting')
  return (
    <span
      title={isSpeaking ? t('speaking', 'Speaking') : displayName}
      className={classes('relative flex h-fit shrink-0 rounded-full', isSpeaking && 'ring-2 ring-green')}
    >
      <Avatar name={displayName} url={avatarUrl} size={size} />
      {isMuted && (
        <span className="absolute -end-0.5 -bottom-0.5 flex size-3.5 items-center justify-center rounded-full bg-red-soft text-red-text">
          <MicOff size={10} aria-label={t('muted', 'Muted')} />
        </span>
      )}
    </span>
  )
}
