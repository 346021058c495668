/*
 * Turns two differently shaped lists, running and ended huddles, into one list of items for
 * display. Names and types of channels come from the maps, and the outcome is told from one
 * person's side. Nothing is sorted: running ones come first, and both groups keep the order they
 * were given in.
 */
import type { ChatChannel } from '~/modules/chat/channels/channel'

type ActiveHuddle = {
  id: string
  channel_id: string
  started_by: string | null
  started_at: string
  participant_count: number
}
type EndedHuddle = {
  huddle_id: string
  channel_id: string
  started_by: string | null
  started_at: string
  ended_at: string
  participant_ids: string[]
  duration_secs: number | null
  /** Of two people the one who never came. */
  missed_by: string | null
}

export type HuddleHistoryItem = {
  huddleId: string
  channelId: string
  channelName: string
  channelType: ChatChannel['type']
  startedBy: string | null
  startedAt: string
  endedAt: string | null
  /** Missed is what called the person in vain, unanswered what they began in vain themselves. */
  status: 'active' | 'ended' | 'missed' | 'unanswered'
  participantIds: string[]
  participantCount: number
  durationSecs: number | null
}

/**
 * With missed_by 'b', user b gets 'missed' and a, who called, gets 'unanswered'. Null means that
 * nobody missed it, which gives 'ended' to everybody.
 */
const outcomeFor = ({ missed_by }: EndedHuddle, userId: string) =>
  missed_by === null ? 'ended' : missed_by === userId ? 'missed' : 'unanswered'

/** Running huddles, then those that are over, as they concern a person. */
export function buildHuddleHistory(
  active: readonly ActiveHuddle[],
  ended: readonly EndedHuddle[],
  userId: string,
  names: ReadonlyMap<string, string>,
  types: ReadonlyMap<string, ChatChannel['type']>,
): HuddleHistoryItem[] {
  // A channel absent from the maps gets an empty name and counts as public, so its huddle still
  // has an item.
  const channelOf = (id: string) => ({
    channelId: id,
    channelName: names.get(id) ?? '',
    channelType: types.get(id) ?? 'public',
  })
  // ActiveHuddle brings only a count, so participantIds stays empty for running items. Ended ones
  // bring the ids, and their count is taken from these.
  return [
    ...active.map((huddle): HuddleHistoryItem => ({
      ...channelOf(huddle.channel_id),
      huddleId: huddle.id,
      startedBy: huddle.started_by,
      startedAt: huddle.started_at,
      endedAt: null,
      status: 'active',
      participantIds: [],
      participantCount: huddle.participant_count,
      durationSecs: null,
    })),
    ...ended.map((huddle): HuddleHistoryItem => ({
      ...channelOf(huddle.channel_id),
      huddleId: huddle.huddle_id,
      startedBy: huddle.started_by,
      startedAt: huddle.started_at,
      endedAt: huddle.ended_at,
      status: outcomeFor(huddle, userId),
      participantIds: huddle.participant_ids,
      participantCount: huddle.participant_ids.length,
      durationSecs: huddle.duration_secs,
    })),
  ]
}
