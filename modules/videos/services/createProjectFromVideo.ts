import type { ImportedFilm } from './pendingImportProject'
import type { VideoMetadata } from './videoMetadata'

const track = { muted: false, locked: false, visible: true, volume: 100 }
const whole = { startTime: 0, trimStart: 0, trimEnd: 0, opacity: 100, locked: false }

/** A film that shows one recording; its sound gets a track of its own where that is wanted. */
export function createProjectFromVideo(
  name: string,
  src: string,
  { duration, hasAudio }: VideoMetadata,
  thumbnail: string,
  resolution: { width: number; height: number },
  frameRate: number,
  { separateAudio = false } = {},
): ImportedFilm & { thumbnailUrl?: string } {
  const [films, sounds] = [crypto.randomUUID(), crypto.randomUUID()]
  const isSplit = separateAudio && hasAudio
  const now = new Date().toISOString()
  const common = { ...whole, duration, src, originalDuration: duration }
  const film = {
    ...common,
    id: crypto.randomUUID(),
    trackId: films,
    type: 'video' as const,
    name,
    playbackRate: 1,
    volume: isSplit ? 0 : 100,
    muted: isSplit,
    ...(thumbnail && { thumbnailSrc: thumbnail }),
  }
  const sound = {
    ...common,
    id: crypto.randomUUID(),
    trackId: sounds,
    type: 'audio' as const,
    name: `${name} (Audio)`,
    volume: 100,
    fadeIn: 0,
    fadeOut: 0,
    pan: 0,
  }
  return {
    id: `project_${Date.now()}`,
    name,
    resolution,
    frameRate,
    duration,
    backgroundColor: '#000000',
    tracks: [
      { ...track, id: films, type: 'video', name: 'Video 1', order: 1, clips: [film] },
      ...(isSplit ? [{ ...track, id: sounds, type: 'audio' as const, name: 'Audio 1', order: 0, clips: [sound] }] : []),
    ],
    markers: [],
    createdAt: now,
    updatedAt: now,
    ...(thumbnail && { thumbnailUrl: thumbnail }),
  }
}
