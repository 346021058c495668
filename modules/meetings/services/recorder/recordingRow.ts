/*
 * Turns what is known of a recording into its database row. A session's first stored piece and the
 * finished recording both use it, so it has to work with an `about` that is still growing.
 */
import { textOfTurns } from '~/packages/core/meetings/recording'
import { buildSpeakerHints, joinPieces } from '~/packages/core/meetings/speakers'
import { translations } from '~/packages/core/translations'
import type { Json } from '~/packages/db/database.types'
import { elapsedOf, type RecordingAbout } from './recorderState'

/**
 * Leaves plain JSON: properties that are undefined disappear. The value itself must not be
 * undefined, or parsing throws.
 */
const asJson = (value: unknown) => JSON.parse(JSON.stringify(value)) as Json

/** The row of a recording. Its media follow. */
export function recordingRow(about: RecordingAbout) {
  const { id, workspaceId, userId, mode, meetingId, templateId, client, startedAt, endedAt, pauses } = about
  // Without any pieces, text and speakers become null instead of empty.
  const turns = joinPieces(about.pieces)
  // The duration leaves out the pauses: an hour with ten minutes of pause gives 3000 seconds.
  return {
    id,
    workspace_id: workspaceId,
    user_id: userId,
    recording_type: mode,
    // Others get their title from what was said.
    ...(client && { title: translations.t('notes:sessionWith', 'Session with {{name}}', { name: client.name }) }),
    meeting_id: meetingId ?? null,
    template_id: templateId,
    contact_id: client?.id ?? null,
    is_session: client !== undefined,
    clinical_events: client ? asJson(about.events) : null,
    started_at: new Date(startedAt).toISOString(),
    ended_at: new Date(endedAt).toISOString(),
    duration_seconds: Math.round(elapsedOf(about, endedAt) / 1000),
    text: turns.length > 0 ? textOfTurns(turns) : null,
    speakers: turns.length > 0 ? asJson(turns) : null,
    speaker_hints: asJson(buildSpeakerHints(about.participants, new Date(startedAt), endedAt, pauses)),
    action_items: about.items.length > 0 ? asJson(about.items) : null,
  }
}
