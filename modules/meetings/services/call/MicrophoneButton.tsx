import { Mic, MicOff } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { CallButton } from './CallButton'
import { useCall } from './callState'
import { callActions } from './runningCall'
import { useCallDevices } from './useCallDevices'

const isUnsent = ({ hasSilentMicrophone, hasMicrophone }: Parameters<Parameters<typeof useCall>[0]>[0]) =>
  hasSilentMicrophone && hasMicrophone

/** Whether the microphone is on, and nobody hears it. */
export const useIsUnheard = (): boolean => useCall(isUnsent)

type Props = { /** As it stands below the pictures. */ isLarge?: boolean; shortcut?: string }

/**
 * Turns one's microphone on and off, wherever a call is drawn: also the first one of whoever joined without. Where nobody hears it, it
 * is sent once more.
 */
export function MicrophoneButton({ isLarge = false, shortcut }: Props) {
  const { t } = useTranslation('meeting')
  const isMuted = useCall((call) => call.own.isMuted)
  const isUnheard = useIsUnheard()
  const { toggleMicrophone } = useCallDevices()
  const button = {
    icon: isMuted || isUnheard ? MicOff : Mic,
    shortcut,
    label: isUnheard
      ? t('sendMicrophone', 'Nobody hears you. Send the microphone again')
      : isMuted
        ? t('unmute', 'Turn on microphone')
        : t('mute', 'Mute'),
    onClick: () => void (isUnheard ? callActions.resendMicrophone() : toggleMicrophone()),
  }
  return isLarge ? (
    <CallButton {...button} state={isMuted || isUnheard ? 'off' : undefined} />
  ) : (
    <IconButton {...button} />
  )
}
