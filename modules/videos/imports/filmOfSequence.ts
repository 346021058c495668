import { clipOfMedia } from '~/modules/videos/model/addCommands'
import {
  emptyFilm,
  endOf,
  type FilmMedia,
  newTrack,
  type VideoClip,
  type VideoProject,
  type VideoTrack,
} from '~/modules/videos/model/film'
import { matchMediaFile } from './matchMediaFile'
import { msOfTicks } from './premiereObjects'
import type { PremiereClip, PremiereSequence, PremiereTrack } from './readSequences'
import { mapTransitionType } from './readTransitions'

const pictures = /\.(jpe?g|png|gif|webp|bmp|tiff?|svg|psd)$/i

/** The names of files that a sequence shows and that are not among the given ones. */
export function missingFiles({ videoTracks, audioTracks }: PremiereSequence, names: readonly string[]): string[] {
  const files = new Map(names.map((name) => [name, name]))
  const clips = [...videoTracks, ...audioTracks].flatMap((track) => track.clips)
  const missing = clips.filter(({ mediaPath, name }) => !matchMediaFile(mediaPath, name, files))
  return [...new Set(missing.map(({ mediaPath }) => mediaPath.split(/[\\/]/).at(-1) ?? mediaPath))]
}

function clipOf(clip: PremiereClip, kind: 'video' | 'audio', media: FilmMedia | undefined): VideoClip {
  const [startTime, end, trimStart] = [clip.startTicks, clip.endTicks, clip.inTicks].map(msOfTicks) as [
    number,
    number,
    number,
  ]
  const duration = Math.max(1, end - startTime)
  const type = kind === 'audio' ? 'audio' : pictures.test(clip.mediaPath) ? 'image' : 'video'
  const known = media ?? { storageKey: '', type, name: clip.name }
  const shown = clipOfMedia({ ...known, type: kind === 'audio' ? 'audio' : known.type })
  const whole = media?.duration ?? trimStart + duration
  return {
    ...shown,
    name: clip.name.replace(/\.\w{1,5}$/, ''),
    startTime,
    duration,
    trimStart: shown.type === 'image' ? 0 : Math.min(trimStart, Math.max(0, whole - duration)),
    trimEnd: shown.type === 'image' ? 0 : Math.max(0, whole - trimStart - duration),
    // What is still missing can be dropped there later.
    ...(!media && { storageKey: undefined, isSlot: true }),
  }
}

/** A transition belongs to the cut in its middle. */
function withTransitions(clips: VideoClip[], { transitions }: PremiereTrack): VideoClip[] {
  return transitions.reduce((all, { effectId, startTicks, endTicks, durationTicks }) => {
    const [from, to] = [msOfTicks(startTicks), msOfTicks(endTicks)]
    const middle = (from + to) / 2
    const reach = (to - from) / 2 + 50
    const near = (time: number) => Math.abs(time - middle)
    const change = { type: mapTransitionType(effectId), duration: msOfTicks(durationTicks), easing: 'linear' }
    const ends = all.filter((clip) => near(endOf(clip)) <= reach).toSorted((a, b) => near(endOf(a)) - near(endOf(b)))
    const [ending] = ends
    const beginning = all.find((clip) => near(clip.startTime) <= reach)
    const target = ending ?? beginning
    return all.map((clip) =>
      clip === target ? { ...clip, transitions: { ...clip.transitions, [ending ? 'out' : 'in']: change } } : clip,
    )
  }, clips)
}

/** A sequence of another program as a film. `files` are those that came with it, by their names. */
export function filmOfSequence(
  sequence: PremiereSequence,
  name: string,
  files: ReadonlyMap<string, FilmMedia>,
): VideoProject {
  const names = new Map([...files.keys()].map((one) => [one, one]))
  const tracks: VideoTrack[] = []
  const add = (kind: 'video' | 'audio', list: PremiereTrack[]) => {
    for (const [index, source] of list.entries()) {
      if (source.clips.length === 0) continue
      const track = newTrack(tracks, kind, `${kind === 'video' ? 'Video' : 'Audio'} ${index + 1}`)
      const clips = source.clips.map((clip) => {
        const media = files.get(matchMediaFile(clip.mediaPath, clip.name, names))
        return { ...clipOf(clip, kind, media), trackId: track.id }
      })
      tracks.push({ ...track, clips: kind === 'video' ? withTransitions(clips, source) : clips })
    }
  }
  add('audio', sequence.audioTracks)
  add('video', sequence.videoTracks)
  // The sound of these films stands on tracks of its own.
  const hasSounds = tracks.some(({ type }) => type === 'audio')
  const quiet = tracks.map((track) => ({
    ...track,
    clips: track.clips.map((clip) => (clip.type === 'video' && hasSounds ? { ...clip, muted: true } : clip)),
  }))
  const { width, height, frameRate } = sequence
  const duration = Math.max(0, ...quiet.flatMap(({ clips }) => clips.map(endOf)))
  return { ...emptyFilm('', name, width, height), frameRate, duration, tracks: quiet, media: [...files.values()] }
}
