/*
 * Turns the parsed reply of a model into typed actions that fit the open film. `checkedActions`
 * sends each entry through `checkedAction`, which first tests the times and ids that actions share
 * and then builds a fresh object for the action named, so unknown fields are not carried over.
 * Times and ids that don't fit throw, and so does an action without its main content. Values
 * inside the changes of a clip are treated more gently: `sanitizeClipUpdates` clamps or drops
 * them.
 */
import { type ClipKind, findClip, type VideoClip, type VideoProject } from '~/modules/videos/model/film'
import { type TransitionKind, transitionKinds } from '~/modules/videos/motion/transitions'

type Fields = Record<string, unknown>

/**
 * The times of stock media may be missing, but words have both, because `checkedAction` fills in 0
 * and 4000 ms for them.
 */
export type AssistantAction =
  | {
      action: 'add_stock_video' | 'add_stock_image' | 'add_music'
      query: string
      startTimeMs?: number
      durationMs?: number
    }
  | { action: 'add_text'; text: string; startTimeMs: number; durationMs: number; color?: string }
  | { action: 'update_clip'; clipId: string; changes: Partial<VideoClip> }
  | { action: 'set_transition'; clipId: string; side: 'in' | 'out'; transition: TransitionKind; durationMs?: number }

/**
 * A longer answer is refused as a whole, not cut to this number.
 */
const mostActions = 30
/** Nobody asks for more, and a film of days could never be written. */
const latest = 3 * 3600_000

const within = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value))
/**
 * `typeof` alone is not enough: `JSON.parse` turns a number like 1e999 into Infinity.
 */
const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value)
/**
 * Blank text and values that are no strings become undefined, so callers can treat them as missing
 * with one test.
 */
const trimmed = (value: unknown, most: number) =>
  typeof value === 'string' && value.trim() ? value.trim().slice(0, most) : undefined

/** What an answer may change of a clip of this kind; null where it says nothing of the sort. */
export function sanitizeClipUpdates(raw: unknown, kind: ClipKind): Partial<VideoClip> | null {
  // Arrays and null have the type `object` too, so both need a test of their own.
  if (typeof raw !== 'object' || raw === null || Array.isArray(raw)) return null
  const { volume, playbackRate, fitMode, text, color } = raw as Fields
  const changes: Partial<VideoClip> = {}
  // Only clips with sound have a volume here, and only videos have a speed. A value for another
  // kind is dropped without an error.
  if (isNumber(volume) && (kind === 'video' || kind === 'audio')) changes.volume = within(volume, 0, 100)
  if (isNumber(playbackRate) && kind === 'video') changes.playbackRate = within(playbackRate, 0.25, 4)
  if ((fitMode === 'contain' || fitMode === 'cover') && (kind === 'video' || kind === 'image'))
    changes.fitMode = fitMode
  const [words, paint] = [trimmed(text, 500), trimmed(color, 32)]
  if (words && kind === 'text') changes.text = words
  if (paint && kind === 'text') changes.color = paint
  return changes
}

const nonsense = (what: string) => new Error(`The answer names ${what}`)

/**
 * Both ends count: a start may be 0 and a length 100 ms, and either may be 10,800,000 ms.
 */
const isTime = (value: unknown, least: number) => isNumber(value) && value >= least && value <= latest

function checkedAction(raw: unknown, film: VideoProject): AssistantAction {
  if (typeof raw !== 'object' || raw === null) throw nonsense('no action')
  const { action, startTimeMs, durationMs, trackId, clipId } = raw as Fields
  // Only undefined counts as left out. A time of null or "5" throws, since it is no number.
  if (startTimeMs !== undefined && !isTime(startTimeMs, 0)) throw nonsense('a time that does not exist')
  if (durationMs !== undefined && !isTime(durationMs, 100)) throw nonsense('a length that does not exist')
  if (trackId !== undefined && !film.tracks.some(({ id }) => id === trackId))
    throw nonsense('a track that does not exist')
  // The id is tested for whichever action carries it, so even `add_text` with an unknown `clipId`
  // is refused.
  const clip = findClip(film, typeof clipId === 'string' ? clipId : undefined)
  if (clipId !== undefined && !clip) throw nonsense('a clip that does not exist')
  // Keys that were not given must stay absent: spread as undefined, they would overwrite the
  // defaults of `add_text`.
  const times = {
    ...(isNumber(startTimeMs) && { startTimeMs }),
    ...(isNumber(durationMs) && { durationMs }),
  }
  const { query, text, color, changes, side, transition } = raw as Fields
  // With a blank query nothing is returned here, and the code runs on to the throw at the end. The
  // other branches do the same when their content is missing.
  if (action === 'add_stock_video' || action === 'add_stock_image' || action === 'add_music') {
    const words = trimmed(query, 200)
    if (words) return { action, query: words, ...times }
  }
  if (action === 'add_text') {
    const [words, paint] = [trimmed(text, 500), trimmed(color, 32)]
    if (words)
      return { action, text: words, startTimeMs: 0, durationMs: 4000, ...times, ...(paint && { color: paint }) }
  }
  if (action === 'update_clip' && clip) {
    const found = sanitizeClipUpdates(changes, clip.type)
    // An empty object is truthy, so an update without a usable field still passes; only null leads
    // to the throw.
    if (found) return { action, clipId: clip.id, changes: found }
  }
  // Taking the entry from the list, not the raw value, is what gives it the type `TransitionKind`.
  const kind = transitionKinds.find((one) => one === transition)
  if (action === 'set_transition' && clip && kind)
    return {
      action,
      clipId: clip.id,
      side: side === 'in' ? 'in' : 'out',
      transition: kind,
      ...(isNumber(durationMs) && { durationMs }),
    }
  throw nonsense('an action that does not exist')
}

/** All that an answer asks for. One action that makes no sense makes the whole answer worthless. */
export function checkedActions(reply: Fields, film: VideoProject): AssistantAction[] {
  const { actions } = reply
  // An empty list is an error too, so callers get at least one action.
  if (!Array.isArray(actions) || actions.length === 0 || actions.length > mostActions) throw nonsense('no actions')
  return actions.map((raw) => checkedAction(raw, film))
}
