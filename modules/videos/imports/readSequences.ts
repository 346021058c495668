import {
  childOf,
  findBelow,
  followed,
  idOf,
  numberOf,
  type ObjectIndex,
  readTicks,
  textOf,
  ticksPerSecond,
} from './premiereObjects'
import { type PremiereTransition, readTransitions } from './readTransitions'

export type PremiereClip = {
  name: string
  /** Of the file that it shows, as the other machine knew it. */
  mediaPath: string
  startTicks: number
  endTicks: number
  /** Where in the source it begins. */
  inTicks: number
}
export type PremiereTrack = { clips: PremiereClip[]; transitions: PremiereTransition[] }
export type PremiereSequence = {
  id: string
  name: string
  frameRate: number
  width: number
  height: number
  durationTicks: number
  videoTracks: PremiereTrack[]
  audioTracks: PremiereTrack[]
}

const itemNames = ['ClipItem', 'TrackItem', 'SubClipItem']

/** Start and end stand in the item, the source is what it refers to. */
function clipOf(item: Element, index: ObjectIndex): PremiereClip | undefined {
  const timed = [item, ...item.querySelectorAll('*')].find((one) => childOf(one, 'End') ?? childOf(one, 'Start'))
  if (!timed) return undefined
  const [startTicks, endTicks] = [readTicks(timed, 'Start', index), readTicks(timed, 'End', index)]
  if (endTicks <= startTicks) return undefined
  const path = findBelow(item, ['ActualMediaFilePath', 'FilePath', 'RelativePath', 'MediaPath', 'pathurl'], index)
  const start = findBelow(item, ['InPoint', 'In'], index)
  const inTicks = start ? (numberOf(childOf(start, 'Ticks')) ?? numberOf(start) ?? 0) : 0
  const mediaPath = textOf(path) ?? ''
  const name = textOf(findBelow(item, ['Name', 'Title'], index)) ?? mediaPath.split(/[\\/]/).at(-1) ?? ''
  return { name, mediaPath: mediaPath || name, startTicks, endTicks, inTicks }
}

export function readTrackClips(track: Element, index: ObjectIndex): PremiereClip[] {
  const items = [...track.querySelectorAll('ClipItems')].flatMap((one) => [
    ...(childOf(one, 'TrackItems')?.children ?? []),
  ])
  const listed = items.filter(({ tagName }) => tagName === 'TrackItem')
  const found = listed.length > 0 ? listed : [...track.querySelectorAll(itemNames.join(', '))]
  const seen = new Set<string>()
  return found.flatMap((one) => {
    const item = followed(one, index)
    const id = idOf(item)
    if ((id && seen.has(id)) || (item.children.length === 0 && !item.textContent?.trim())) return []
    if (id) seen.add(id)
    return clipOf(item, index) ?? []
  })
}

type Kind = 'video' | 'audio'
const kindOf = (name: string): Kind | undefined =>
  /video/i.test(name) ? 'video' : /audio/i.test(name) ? 'audio' : undefined

const isTrack = (element: Element) =>
  /^(Video|Audio)?(Clip)?Track$/.test(element.tagName) &&
  (element.querySelector('ClipItems') !== null ||
    element.querySelector(itemNames.join(', ')) !== null ||
    element.children.length === 0)

/** The tracks of a sequence in their order, of films and of sounds. */
function readTracks(sequence: Element, index: ObjectIndex): Record<Kind, PremiereTrack[]> {
  const tracks: Record<Kind, PremiereTrack[]> = { video: [], audio: [] }
  const seen = new Set<Element>()
  const walk = (from: Element, above: Kind | undefined): void => {
    const element = followed(from, index)
    if (seen.has(element) || (element !== sequence && element.tagName === 'Sequence')) return
    seen.add(element)
    const kind = kindOf(element.tagName) ?? kindOf(from.tagName) ?? above
    if (kind && isTrack(element)) {
      if (element.children.length === 0) return
      tracks[kind].push({ clips: readTrackClips(element, index), transitions: readTransitions(element, index) })
    } else for (const child of element.children) walk(child, kind)
  }
  walk(sequence, undefined)
  return tracks
}

function frameRateOf(sequence: Element, index: ObjectIndex): number {
  const rate = childOf(sequence, 'FrameRate')
  if (rate?.children.length) {
    const base = numberOf(childOf(rate, 'TimeBase')) ?? 30
    return textOf(childOf(rate, 'NTSCFlag'))?.toLowerCase() === 'true' ? base * 0.999 : base
  }
  // Else it is the length of a frame.
  const ticks = numberOf(rate ?? findBelow(sequence, ['FrameRate'], index)) ?? 0
  return ticks > 1e6 ? Math.round((ticksPerSecond / ticks) * 1000) / 1000 : 30
}

function sizeOf(sequence: Element, index: ObjectIndex): { width: number; height: number } {
  const size = childOf(sequence, 'FrameSize')
  const side = (...names: string[]) => names.map((name) => size && numberOf(childOf(size, name))).find(Boolean)
  const frame = size ? [] : (textOf(findBelow(sequence, ['FrameRect'], index)) ?? '').split(',').map(Number)
  return {
    width: side('Horizontal', 'Width') ?? (frame[2] || 1920),
    height: side('Vertical', 'Height') ?? (frame[3] || 1080),
  }
}

export function readSequences(document: Document, index: ObjectIndex): PremiereSequence[] {
  const found: PremiereSequence[] = []
  const seen = new Set<string>()
  for (const one of document.querySelectorAll('Sequence')) {
    const sequence = followed(one, index)
    if (sequence.children.length === 0) continue
    const id = idOf(sequence) ?? `seq-${found.length}`
    if (seen.has(id)) continue
    seen.add(id)
    const { video: videoTracks, audio: audioTracks } = readTracks(sequence, index)
    const name = textOf(childOf(sequence, 'Name')) ?? `Sequence ${found.length + 1}`
    const times = { frameRate: frameRateOf(sequence, index), durationTicks: readTicks(sequence, 'Duration') }
    found.push({ id, name, ...times, ...sizeOf(sequence, index), videoTracks, audioTracks })
  }
  return found
}
