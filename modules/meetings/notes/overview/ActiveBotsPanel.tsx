import { recordingAddress } from '~/modules/meetings/services/recordingAddress'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { detectMeetingProvider } from '~/packages/core/meetings/meetingProviders'
import type { BotState } from '~/packages/core/meetings/noteTakers'
import { Button } from '~/shared/ui/Button'
import { TextLink } from '~/shared/ui/TextLink'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { Tone } from '~/shared/ui/tones'
import { isActive, useActiveBots } from './useActiveBots'

const tones: Record<BotState, Tone> = {
  marked: 'neutral',
  joining: 'blue',
  waiting: 'amber',
  recording: 'red',
  processing: 'purple',
  done: 'green',
  failed: 'red',
  cancelled: 'neutral',
}

/** One's own note-takers in meetings elsewhere. */
export function ActiveBotsPanel() {
  const { t } = useTranslation('notes')
  const { activeBots, stopBot, stoppingId } = useActiveBots()
  if (activeBots.length === 0) return null
  const states: Record<BotState, string> = {
    marked: t('bots.marked', 'Planned'),
    joining: t('bots.joining', 'Joining'),
    waiting: t('bots.waiting', 'Waiting to be let in'),
    recording: t('bots.recording', 'Recording'),
    processing: t('bots.processing', 'Fetching the recording'),
    done: t('bots.done', 'Finished'),
    failed: t('bots.failed', 'The meeting could not be recorded'),
    cancelled: t('bots.cancelled', 'Stopped'),
  }
  return (
    <section aria-label={t('bots.title', 'Note-takers')} className="border-t px-4 py-5 md:px-6">
      <h2 className="text-sm font-semibold">{t('bots.title', 'Note-takers')}</h2>
      <ul aria-live="polite" className="mt-2 divide-y">
        {activeBots.map((bot) => {
          const name = bot.title || detectMeetingProvider(bot.meeting_url)?.name || bot.meeting_url
          return (
            <li key={bot.id} className="flex min-h-12 items-center gap-3 text-sm">
              <span className="min-w-0 flex-1">
                <span className="block truncate font-medium">{name}</span>
                <span className="block truncate text-xs text-muted-foreground">{bot.meeting_url}</span>
              </span>
              <StatusBadge status={bot.bot_status} label={states[bot.bot_status]} variant={tones[bot.bot_status]} />
              {isActive(bot) && bot.bot_status !== 'processing' && (
                <Button size="sm" loading={stoppingId === bot.id} onClick={() => stopBot(bot.id)}>
                  {t('bots.stop', 'Stop')}
                </Button>
              )}
              {bot.transcription_id && (
                <TextLink isStrong size="sm" to={recordingAddress(bot.transcription_id)}>
                  {t('bots.open', 'Open')}
                </TextLink>
              )}
            </li>
          )
        })}
      </ul>
    </section>
  )
}
