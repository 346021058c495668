/**
 * Who has a tile. Everybody keeps theirs; only who speaks without one takes that of the person who was silent longest.
 * The same list comes back where nothing changes.
 */
export function arrangeTiles(
  shown: readonly string[],
  present: readonly string[],
  { room, lastSpokeAt, speaker }: { room: number; lastSpokeAt: ReadonlyMap<string, number>; speaker?: string },
): readonly string[] {
  const kept = shown.filter((id) => present.includes(id)).slice(0, room)
  const next = [...kept, ...present.filter((id) => !kept.includes(id))].slice(0, room)
  if (speaker && room > 0 && present.includes(speaker) && !next.includes(speaker)) {
    const spokeAt = (id: string) => lastSpokeAt.get(id) ?? 0
    const quietest = next.reduce((least, id) => (spokeAt(id) < spokeAt(least) ? id : least))
    next[next.indexOf(quietest)] = speaker
  }
  return next.length === shown.length && next.every((id, index) => id === shown[index]) ? shown : next
}
