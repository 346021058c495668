/*
 * Writes the open film down as text and joins it with fixed instructions into the two messages for
 * the model. `assistantStateOf` reduces the film to a plain state, to which a caller may add a
 * style, an aspect ratio or a preferred kind of output, and `buildAssistantMessages` prints that
 * state as an outline. The outline carries the ids of tracks and clips because the actions in the
 * reply have to name clips by them.
 */
import { clipsOf, lengthOf, type VideoProject } from '~/modules/videos/model/film'
import type { ChatMessage } from '~/packages/core/ai/chatStyles'

/**
 * The type below is derived from this list, so a new entry does not compile until `biases` has one
 * as well.
 */
export const outputTypes = ['video', 'image', 'music'] as const
export type OutputType = (typeof outputTypes)[number]

/** What the assistant is told about the open film. */
export type AssistantProjectState = {
  projectName: string
  totalDurationMs: number
  /**
   * `assistantStateOf` leaves this and the aspect ratio unset; without a value the outline has no
   * line for them.
   */
  videoStyle?: string
  aspectRatio?: string
  tracks: {
    id: string
    type: string
    name: string
    clips: { id: string; type: string; name: string; startTimeMs: number; durationMs: number }[]
  }[]
  selectedClipIds?: string[]
  /** What the person would rather get. */
  outputTypeBias?: OutputType
}

/**
 * A clip with words is named by its words, others by their own name, so the model can tell which
 * text a request means. The chosen id is passed on only while a clip of the film has it; otherwise
 * the selection is an empty list.
 */
export function assistantStateOf(film: VideoProject, projectName: string, chosen?: string): AssistantProjectState {
  return {
    projectName,
    totalDurationMs: lengthOf(film),
    tracks: film.tracks.map(({ id, type, name, clips }) => ({
      id,
      type,
      name,
      clips: clips.map((clip) => ({
        id: clip.id,
        type: clip.type,
        name: clip.text || clip.name,
        startTimeMs: clip.startTime,
        durationMs: clip.duration,
      })),
    })),
    selectedClipIds: clipsOf(film).some(({ id }) => id === chosen) && chosen ? [chosen] : [],
  }
}

/**
 * The action names, field names and limits here mirror what `checkedAction` and
 * `sanitizeClipUpdates` accept, so change them together. The transitions are written out by hand,
 * while the check uses `transitionKinds`: a name missing there makes the whole answer fail.
 */
const system = `You edit films. Answer with one JSON object and nothing else:
{"actions": [...]}
Each action is one of these. All times are whole milliseconds from the start of the film, and ids are those of the outline:
{"action": "add_stock_video", "query": "words to search for", "startTimeMs": 0, "durationMs": 5000}
{"action": "add_stock_image", "query": "words to search for", "startTimeMs": 0, "durationMs": 5000}
{"action": "add_music", "query": "mood or genre", "startTimeMs": 0, "durationMs": 15000}
{"action": "add_text", "text": "words on the film", "startTimeMs": 0, "durationMs": 4000, "color": "#FFFFFF"}
{"action": "update_clip", "clipId": "id", "changes": {"volume": 0-100, "playbackRate": 0.25-4, "fitMode": "contain" or "cover", "text": "words", "color": "#RRGGBB"}}
{"action": "set_transition", "clipId": "id", "side": "in" or "out", "transition": "fade", "durationMs": 800}
Transitions are: none, fade, dissolve, wipe-left, wipe-right, wipe-up, wipe-down, slide-left, slide-right, zoom-in, zoom-out, blur.
Use as few actions as the request needs. Never name a track or clip that is not in the outline.`

/**
 * `word` is what the prompt calls the choice, and `action` must be a name that the instructions
 * above explain.
 */
const biases: Record<OutputType, { word: string; action: string }> = {
  video: { word: 'Video', action: 'add_stock_video' },
  image: { word: 'Image', action: 'add_stock_image' },
  music: { word: 'Music', action: 'add_music' },
}

export function buildAssistantMessages(request: string, state: AssistantProjectState): ChatMessage[] {
  const { projectName, totalDurationMs, videoStyle, aspectRatio, tracks, selectedClipIds = [], outputTypeBias } = state
  // Optional lines are spread from a list of one or none, so a missing value leaves no blank line.
  // Times are rounded because the instructions promise whole milliseconds.
  const outline = [
    `Project: ${projectName}`,
    `Total duration: ${Math.round(totalDurationMs)}ms`,
    ...(videoStyle ? [`Preferred style: ${videoStyle}`] : []),
    ...(aspectRatio ? [`Aspect ratio: ${aspectRatio}`] : []),
    ...(tracks.length === 0 ? ['Tracks: (empty project — no tracks yet)'] : ['Tracks:']),
    ...tracks.flatMap(({ id, type, name, clips }) => [
      `- track id=${id} type=${type} name="${name}"`,
      ...clips.map(
        (clip) =>
          `  - clip id=${clip.id} type=${clip.type} name="${clip.name}" startTimeMs=${Math.round(clip.startTimeMs)} durationMs=${Math.round(clip.durationMs)}`,
      ),
    ]),
    ...(selectedClipIds.length > 0 ? [`Selected clip id(s): ${selectedClipIds.join(', ')}`] : []),
  ]
  const bias = outputTypeBias && biases[outputTypeBias]
  // The empty first entry becomes a blank line once joined, and is there only when a preference is
  // given.
  const wish = bias
    ? [
        '',
        `The user has selected the "${bias.word}" output type: strongly prefer ${bias.action} actions for content requests.`,
      ]
    : []
  // The request comes last, after the outline it refers to.
  const content = ['Current project state:', ...outline, ...wish, '', `Request: ${request}`].join('\n')
  return [
    { role: 'system', content: system },
    { role: 'user', content },
  ]
}
