const [idKey, timeKey] = ['zorvex-affiliate', 'zorvex-affiliate-time']
const day = 86_400_000
const validFor = 30 * day

/** Whose link brought somebody here, as long as it counts. */
export function getStoredAffiliate(now = Date.now()): string | null {
  try {
    const [id, time] = [localStorage.getItem(idKey), localStorage.getItem(timeKey)]
    if (id === null || time === null) return null
    if (now - Number(time) <= validFor) return id
    clearAttribution()
  } catch {
    // A browser that keeps nothing knows of nobody.
  }
  return null
}

export function storeAttribution(id: string): void {
  try {
    localStorage.setItem(idKey, id)
    localStorage.setItem(timeKey, String(Date.now()))
  } catch (error) {
    console.error('Failed to store affiliate attribution:', error)
  }
}

export function clearAttribution(): void {
  try {
    localStorage.removeItem(idKey)
    localStorage.removeItem(timeKey)
  } catch (error) {
    console.error('Failed to clear affiliate attribution:', error)
  }
}

/** In milliseconds; null where nobody is remembered. */
export function getAttributionAge(now = Date.now()): number | null {
  const time = localStorage.getItem(timeKey)
  return time === null ? null : now - Number(time)
}

export function getDaysRemaining(now = Date.now()): number {
  const age = getAttributionAge(now)
  return age === null ? 0 : Math.max(0, Math.ceil((validFor - age) / day))
}
