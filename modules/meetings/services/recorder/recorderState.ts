import { useSyncExternalStore } from 'react'
import type { LiveActionItem } from '~/packages/core/meetings/actionItem'
import type { ProcessingStage, SpeakerTurn } from '~/packages/core/meetings/recording'
import type { MixerParticipant, SpeakingInterval } from '~/packages/core/meetings/speakers'

export type RecorderMode = 'audio' | 'screen' | 'screen_camera'

/** What somebody wants to record, and where it belongs. */
export type RecordingWish = {
  mode: RecorderMode
  workspaceId: string
  userId: string
  /** Whose words the microphone hears, as far as anybody knows. */
  userName: string
  templateId: string | null
  /** With a client it is a session, which is also stored piece by piece. */
  client?: { id: string; name: string }
  meetingId?: string
  /** What is done with it afterwards, where its meeting was planned like that; everything without them. */
  stages?: ProcessingStage[]
}

export type ClinicalEvent = { at: string; text: string }

/** All that is known of a recording besides its sound and picture. The browser keeps it until it is stored. */
export type RecordingAbout = RecordingWish & {
  id: string
  startedAt: number
  endedAt: number
  /** By the clock. The last one may go on. */
  pauses: SpeakingInterval[]
  pieces: SpeakerTurn[]
  items: LiveActionItem[]
  events: ClinicalEvent[]
  participants: MixerParticipant[]
  /** Of a session with a client: the pieces in which it is also stored. */
  segments: readonly SessionSegment[]
}

/** How far a recording is that was just made in this tab. */
export type PipelineStage = 'idle' | 'saving' | 'processing' | 'done' | 'error'

export type SessionSegment = {
  id: string
  segmentNumber: number
  patientId: string | null
  text: string
  startedAt: string
  endedAt: string
  /** Not yet: it waits in this browser. */
  saved: boolean
  /** How much of the talk stands in it and in those before it. */
  pieces: number
}

export type Recorder = {
  phase: 'none' | 'recording' | 'paused'
  about?: RecordingAbout
  /** What is being said, before it is certain. */
  partial: string
  /** The words are written down as they come. */
  hasWords: boolean
  isReading: boolean
  sound?: MediaStreamTrack
  /** By recording. */
  stages: ReadonlyMap<string, PipelineStage>
  /** From 0 to 1, while it is sent. */
  progress: number
  /** The latest one that is being stored. */
  latestId?: string
}

let state: Recorder = {
  phase: 'none',
  partial: '',
  hasWords: false,
  isReading: false,
  stages: new Map(),
  progress: 0,
}
const listeners = new Set<() => void>()
const follow = (listener: () => void) => {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** For what is no component. Answers how to end it. */
export const followRecorder = (listener: () => void) => follow(listener)

export const currentRecorder = (): Recorder => state

export function changeRecorder(part: Partial<Recorder>): void {
  state = { ...state, ...part }
  listeners.forEach((listener) => listener())
}

export const changeAbout = (part: Partial<RecordingAbout>): void =>
  state.about && changeRecorder({ about: { ...state.about, ...part } })

export const setStage = (id: string, stage: PipelineStage): void =>
  changeRecorder({ stages: new Map(state.stages).set(id, stage), latestId: id })

/** A part of what is recorded and stored in this tab. */
export const useRecorder = <Part>(choose: (recorder: Recorder) => Part): Part =>
  useSyncExternalStore(follow, () => choose(state))

/** How long it has been recording, in milliseconds, without the pauses. */
export function elapsedOf(
  { startedAt, pauses }: Pick<RecordingAbout, 'startedAt' | 'pauses'>,
  now = Date.now(),
): number {
  const paused = pauses.reduce((sum, [from, until]) => sum + Math.min(until, now) - from, 0)
  return Math.max(0, now - startedAt - paused)
}
