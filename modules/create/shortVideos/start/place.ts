import { queryOptions } from '@tanstack/react-query'
import { countryOptions } from '~/packages/core/countries'
import { callFunction } from '~/packages/db/callFunction'
import { localText } from '~/packages/db/textStore'
import { findCountry } from '~/modules/create/shortVideos/creator'

export type Place = { country: string; city: string }

/** Whether this copy has a service that knows the names of places; without one nobody is asked where they are. */
export const placeNamesQuery = queryOptions({
  queryKey: ['place-names'],
  queryFn: async () => (await callFunction('glinto-name-place', {})).isConnected,
  staleTime: Infinity,
  retry: false,
})

const position = () =>
  new Promise<GeolocationPosition>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(resolve, reject, { timeout: 15_000, maximumAge: 600_000 }),
  )

/**
 * Where the person is, if they let the browser say it and a service knows the name of the place. Undefined otherwise: then
 * they type it.
 */
export async function detectLocation(): Promise<Place | undefined> {
  try {
    const permission = await navigator.permissions?.query({ name: 'geolocation' }).catch(() => undefined)
    if (permission?.state === 'denied') return undefined
    const { coords } = await position()
    const found = await callFunction('glinto-name-place', { lat: coords.latitude, lon: coords.longitude })
    if (!found.country) return undefined
    const place = { country: findCountry(found.country, countryOptions('en')), city: found.city ?? '' }
    localText.set('nuvett_detected_location', JSON.stringify(place))
    return place
  } catch {
    return undefined
  } finally {
    localText.set('nuvett_location_handled', 'true')
  }
}
