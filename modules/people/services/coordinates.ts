/** A place as sites keep it. What older systems wrote as text counts, too. */
export function readCoordinates(stored: unknown): { lat: number; lng: number } | undefined {
  if (typeof stored !== 'object' || stored === null || !('lat' in stored) || !('lng' in stored)) return undefined
  const [lat, lng] = [Number(stored.lat), Number(stored.lng)]
  return Number.isFinite(lat) && Number.isFinite(lng) && stored.lat !== null ? { lat, lng } : undefined
}

type Place = { lat: number; lng: number }
type Site = { id: string; coordinates: unknown; geofence_radius_meters: number | null }

/** Along the surface of the earth, which is flat enough for a building and its yard. */
function metersBetween(one: Place, other: Place): number {
  const degree = 111_320
  const across = (one.lng - other.lng) * Math.cos((one.lat * Math.PI) / 180)
  return Math.hypot(one.lat - other.lat, across) * degree
}

/** The site within whose area somebody is, the nearest one first. They may be as many meters beside it as their position is vague. */
export function siteAt<One extends Site>(place: Place, sites: One[], vague = 0): One | undefined {
  const near = sites.flatMap((site) => {
    const middle = readCoordinates(site.coordinates)
    const distance = middle && metersBetween(place, middle)
    return distance !== undefined && distance <= (site.geofence_radius_meters ?? 0) + vague ? { site, distance } : []
  })
  return near.toSorted((one, other) => one.distance - other.distance)[0]?.site
}
