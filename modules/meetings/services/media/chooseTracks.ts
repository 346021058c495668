import type { RemoteTrack } from './RemoteTracks'

export type Candidate = {
  trackName: string
  peerId: string
  isSpeaking: boolean
  isMuted: boolean
  lastSpokeAt: number
  pulledAt: number
}

const restsFor = 5000

/**
 * Whose track gives way to another one: never that of somebody who speaks; else the muted before all others, then who was silent
 * longest. What came less than `spared` milliseconds ago stays, so that two do not push each other out in turns.
 */
export function chooseVictim(candidates: Candidate[], now: number, spared = restsFor): Candidate | undefined {
  return candidates
    .filter(({ isSpeaking, pulledAt }) => !isSpeaking && now - pulledAt >= spared)
    .toSorted((a, b) => Number(b.isMuted) - Number(a.isMuted) || a.lastSpokeAt - b.lastSpokeAt)[0]
}

/** The place of the voice that is heard next: whoever may speak, and among these who spoke last. */
export function chooseVoice(
  deferred: RemoteTrack[],
  lastSpokeAt: ReadonlyMap<string, number>,
  mutedStates: ReadonlyMap<string, boolean>,
): number | undefined {
  const rank = ({ peerId }: RemoteTrack) => (mutedStates.get(peerId) ? 0 : 1 + (lastSpokeAt.get(peerId) ?? 0))
  const best = deferred.toSorted((a, b) => rank(b) - rank(a))[0]
  return best && deferred.indexOf(best)
}
