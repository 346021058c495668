import { expect, it } from 'vitest'
import { siteAt } from './coordinates'

it('knows the nearest site within whose area somebody is', () => {
  const site = (id: string, lat: number, lng: number, geofence_radius_meters: number | null) => ({
    id,
    coordinates: { lat, lng },
    geofence_radius_meters,
  })
  const sites = [site('town', 59.91, 10.75, 5000), site('kiln', 59.9139, 10.7522, 100), site('far', 59.9, 10.7, null)]
  expect(siteAt({ lat: 59.9135, lng: 10.7525 }, sites)?.id).toBe('kiln')
  expect(siteAt({ lat: 59.9155, lng: 10.7525 }, sites)?.id).toBe('town')
  expect(siteAt({ lat: 59.9, lng: 10.6 }, sites)).toBeUndefined()
})
