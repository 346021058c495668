import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CallClock } from './CallClock'
import { useCall } from './callState'
import { useIsUnheard } from './MicrophoneButton'

/** For how long one talks, or what is wrong with the line. */
export function CallStanding() {
  const { t } = useTranslation('meeting')
  const connection = useCall((call) => call.connection)
  const isUnheard = useIsUnheard()
  if (connection === 'connected' && !isUnheard) return <CallClock />
  return (
    <output className="truncate text-xs text-amber-text">
      {connection === 'reconnecting'
        ? t('i18n.reconnecting', 'Reconnecting...')
        : connection === 'disconnected'
          ? t('i18n.connectionLost', 'Connection lost')
          : t('unheard', 'Nobody hears you')}
    </output>
  )
}
