import { Plus } from 'lucide-react'
import { useState } from 'react'
import { searchTimeZoneCities } from '~/packages/core/calendar/timeZoneCities'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button, type ButtonVariant } from '~/shared/ui/Button'
import { OptionField } from '~/shared/ui/OptionField'
import type { Option } from '~/shared/ui/options'
import type { AddedCity } from './useZonePlaces'

type Props = { onAdd: (city: AddedCity) => void; variant?: ButtonVariant }

/** Offered before anybody types. */
const usual = ['London', 'New York', 'Los Angeles', 'Singapore', 'Tokyo', 'Sydney']

const beginTyping = (place: HTMLElement | null) => place?.querySelector('input')?.focus()

/** A city for somebody from outside: a button that turns into a search. */
export function AddZone({ onAdd, variant = 'ghost' }: Props) {
  const { t, i18n } = useTranslation('comms')
  const [isSearching, setSearching] = useState(false)
  const [found, setFound] = useState<(Option & { zone: string })[]>([])
  if (!isSearching) {
    return (
      <Button variant={variant} icon={Plus} onClick={() => setSearching(true)}>
        {t('calendar.zones.addTimezone', 'Add timezone')}
      </Button>
    )
  }
  const search = (text: string) => {
    const find = (words: string, most: number) => searchTimeZoneCities(words, most, i18n.language)
    const cities = text.trim() ? find(text, 30) : usual.flatMap((city) => find(city, 1))
    setFound(
      cities.map(({ city, country, timeZone }) => ({
        value: `${city}, ${country}`,
        label: city,
        note: country,
        zone: timeZone,
      })),
    )
  }
  const none = { value: '', label: t('calendar.zones.noTimezones', 'No timezone found.'), disabled: true }
  return (
    <div className="w-60" ref={beginTyping}>
      <OptionField
        label={t('calendar.zones.searchTimezones', 'Search timezones…')}
        hideLabel
        placeholder={t('calendar.zones.searchTimezones', 'Search timezones…')}
        options={found.length > 0 ? found : [none]}
        onSearch={search}
        chosen={null}
        onChoose={(option) => {
          const city = found.find(({ value }) => value === option?.value)
          if (city) onAdd({ city: city.label, zone: city.zone })
          setSearching(false)
        }}
      />
    </div>
  )
}
