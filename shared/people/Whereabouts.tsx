import { comma } from '~/packages/core/languages/comma'
import { knownZone } from '~/packages/core/calendar/zonedTime'
import { useQuery } from '@tanstack/react-query'
import { MapPin } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Profile } from '~/packages/core/people/profilesData'
import { currentLocation, temporaryLocationsQuery } from '~/packages/core/people/whereabouts'
import { useNow } from '~/shared/ui/useNow'

/** Where a colleague is today, at home or elsewhere, and what time it is there. */
export function Whereabouts({ profile }: { profile: Profile }) {
  const { t, i18n } = useTranslation('common')
  const { data = [], isPending } = useQuery(temporaryLocationsQuery(profile.user_id))
  const now = useNow()
  const { city, country, timezone } = currentLocation(data, now) ?? profile
  if (isPending || (!city && !timezone)) return null
  const regions = new Intl.DisplayNames([i18n.language], { type: 'region' })
  const place = [city, country && /^[A-Z]{2}$/.test(country) ? regions.of(country) : country]
  const timeZone = knownZone(timezone)
  const time = timeZone && now.toLocaleTimeString(i18n.language, { timeStyle: 'short', timeZone })
  return (
    <p className="flex items-center gap-2 text-muted-foreground">
      <MapPin size={14} className="shrink-0" aria-hidden />
      <span className="min-w-0 truncate">{place.filter(Boolean).join(comma())}</span>
      {time && <span className="tnum shrink-0">{t('people.timeThere', '{{time}} there', { time })}</span>}
    </p>
  )
}
