/** A place as sites keep it. What older systems wrote as text counts, too. */
export function readCoordinates(stored: unknown): { lat: number; lng: number } | undefined {
  if (typeof stored !== 'object' || stored === null || !('lat' in stored) || !('lng' in stored)) return undefined
  const [lat, lng] = [Number(stored.lat), Number(stored.lng)]
  return Number.isFinite(lat) && Number.isFinite(lng) && stored.lat !== null ? { lat, lng } : undefined
}
