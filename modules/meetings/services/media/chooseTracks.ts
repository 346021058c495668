import type { TrackKind } from './SfuConnection'

export type AnnouncedTrack = {
  trackName: string
  peerId: string
  kind: TrackKind
  /** The session of the person who sends it. */
  sessionId: string
}

type Room = {
  /** Those whose tiles are in view; null while nothing says so. */
  visible: ReadonlySet<string> | null
  /** When each person spoke last. */
  lastSpokeAt: ReadonlyMap<string, number>
  muted: ReadonlySet<string>
  /** What comes already stays as long as nobody needs its place. */
  pulled: ReadonlySet<string>
  mostCameras: number
  mostVoices: number
}

/**
 * Which of all tracks a browser fetches: every shared screen, the cameras in view, and the voices of those who spoke last or may
 * speak next.
 */
export function chooseTracks(announced: AnnouncedTrack[], room: Room): AnnouncedTrack[] {
  const { visible, lastSpokeAt, muted, pulled, mostCameras, mostVoices } = room
  const spoke = ({ peerId }: AnnouncedTrack) => lastSpokeAt.get(peerId) ?? 0
  const stays = ({ trackName }: AnnouncedTrack) => Number(pulled.has(trackName))
  const cameras = announced
    .filter(({ kind, peerId }) => kind === 'video' && (!visible || visible.has(peerId)))
    .toSorted((a, b) => spoke(b) - spoke(a) || stays(b) - stays(a))
  const voices = announced
    .filter(({ kind }) => kind === 'audio')
    .toSorted(
      (a, b) => Number(muted.has(a.peerId)) - Number(muted.has(b.peerId)) || spoke(b) - spoke(a) || stays(b) - stays(a),
    )
  const screens = announced.filter(({ kind }) => kind === 'screen')
  return [...voices.slice(0, mostVoices), ...screens, ...cameras.slice(0, mostCameras)]
}
