import { MapPin } from 'lucide-react'
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { countryOptions } from '~/packages/core/countries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Combobox } from '~/shared/ui/Combobox'
import { TextField } from '~/shared/ui/TextField'
import type { Wishes } from '~/modules/create/shortVideos/creator'
import { detectLocation, placeNamesQuery } from './place'

type Props = { wishes: Wishes; onChange: (changes: Partial<Wishes>) => void; size?: 'lg' }

/** Country and town, typed or from the browser. */
export function PlaceFields({ wishes, onChange, size }: Props) {
  const { t, i18n } = useTranslation('glinto')
  const [hasFailed, setFailed] = useState(false)
  const { data: knowsPlaces = false } = useQuery(placeNamesQuery)
  const { country, city, location_scope } = wishes
  const countries = countryOptions(i18n.language)
  const isOwnName = country && !countries.some(({ value }) => value === country)
  const detect = async () => {
    const place = await detectLocation()
    setFailed(!place)
    if (place) onChange({ ...place, location_scope: location_scope ?? (place.city ? 'local' : 'country') })
  }
  return (
    <div className="grid gap-4">
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField
          size={size}
          label={t('place.city', 'Town')}
          autoComplete="address-level2"
          maxLength={120}
          value={city ?? ''}
          onChange={(value) => onChange({ city: value, location_scope: location_scope ?? (value ? 'local' : null) })}
        />
        <Combobox
          size={size}
          label={t('place.country', 'Country')}
          options={isOwnName ? [{ value: country, label: country }, ...countries] : countries}
          value={country}
          onChange={(value) => onChange({ country: value })}
        />
      </div>
      {knowsPlaces && (
        <div className="flex flex-wrap items-center gap-3">
          <Button icon={MapPin} loading={false} onClick={detect}>
            {t('place.detect', 'Use my location')}
          </Button>
          <output className="text-sm text-muted-foreground">
            {hasFailed && t('place.type', 'The browser did not share your location. Type it instead.')}
          </output>
        </div>
      )}
    </div>
  )
}
