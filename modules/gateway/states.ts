import { text, type Text } from '~/packages/core/text'
import type { Tone } from '~/shared/ui/tones'

type Look = { label: Text; tone: Tone }

/** The states of all that the gateway does, in the words of whoever waits for it. */
export const states: Record<string, Look | undefined> = {
  idle: { label: text('gateway:playground.statusIdle', 'Idle'), tone: 'neutral' },
  submitting: { label: text('gateway:playground.statusSubmitting', 'Submitting'), tone: 'blue' },
  pending: { label: text('gateway:playground.statusPending', 'Pending'), tone: 'amber' },
  processing: { label: text('gateway:playground.statusProcessing', 'Processing'), tone: 'blue' },
  streaming: { label: text('gateway:playground.statusStreaming', 'Streaming'), tone: 'blue' },
  completed: { label: text('gateway:playground.statusComplete', 'Complete'), tone: 'green' },
  complete: { label: text('gateway:playground.statusComplete', 'Complete'), tone: 'green' },
  failed: { label: text('gateway:playground.statusFailed', 'Failed'), tone: 'red' },
  error: { label: text('gateway:playground.statusError', 'Error'), tone: 'red' },
}

export const batchStates: Record<string, Look | undefined> = {
  validating: { label: text('gateway:batch.validating', 'Validating'), tone: 'amber' },
  in_progress: { label: text('gateway:batch.processing', 'Processing'), tone: 'blue' },
  completed: { label: text('gateway:batch.completed', 'Completed'), tone: 'green' },
  failed: { label: text('gateway:batch.failed', 'Failed'), tone: 'red' },
  cancelled: { label: text('gateway:batch.cancelled', 'Cancelled'), tone: 'neutral' },
  expired: { label: text('gateway:batch.expired', 'Expired'), tone: 'neutral' },
}

export const agentStates: Record<string, Look | undefined> = {
  idle: { label: text('gateway:voiceAgent.statusIdle', 'Idle'), tone: 'neutral' },
  creating: { label: text('gateway:voiceAgent.statusCreating', 'Creating...'), tone: 'blue' },
  created: { label: text('gateway:voiceAgent.statusCreated', 'Created'), tone: 'green' },
  error: { label: text('gateway:voiceAgent.statusError', 'Error'), tone: 'red' },
}
