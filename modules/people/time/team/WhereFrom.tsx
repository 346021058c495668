import { useAttendanceSettings } from '~/modules/people/services/useAttendanceSettings'
import type { TimePerson } from '~/modules/people/services/timePeople'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkLocations } from './useWorkLocations'

type Props = { userId: string; people: TimePerson[] }

/** The city from which somebody works, where the workspace records it. */
export function WhereFrom({ userId, people }: Props) {
  const { t } = useTranslation('time')
  const { config } = useAttendanceSettings()
  const place = useWorkLocations(config.team_location_enabled ? people.map(({ user_id }) => user_id) : []).get(userId)
  if (!place) return null
  const city = place.city && place.city !== 'unknown' ? place.city : t('unknownPlace', 'place unknown')
  return <span className="font-normal text-muted-foreground">{city}</span>
}
