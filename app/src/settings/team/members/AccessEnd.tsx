import { useTranslation } from '~/packages/core/languages/useTranslation'
import { shortDay } from '~/shared/ui/days'
import { useToday } from '~/shared/ui/useToday'
import { lastDay, lastTime } from '~/shared/ui/lastDay'
import { writeTime } from '~/shared/ui/times'
import { useNow } from '~/shared/ui/useNow'

/** Until when somebody belongs to the workspace; amber once it is near, red when it is over. */
export function AccessEnd({ at }: { at: string }) {
  const { t, i18n } = useTranslation('ui-settings')
  const today = useToday()
  const last = lastDay(at) ?? today
  const time = lastTime(at)
  const day = [shortDay(last, i18n.language, today), time && writeTime(time, i18n.language)].filter(Boolean).join(', ')
  return Date.parse(at) <= useNow().getTime() ? (
    <span className="text-red-text">{t('team.ended', 'ended {{day}}', { day })}</span>
  ) : (
    <span className="text-amber-text">{t('team.until', 'until {{day}}', { day })}</span>
  )
}
