import type {
  ProcessingStage,
  ProcessingStatus,
  RecordingSummary,
  SpeakerTurn,
} from '~/packages/core/meetings/recording'
import { itemKey } from '~/packages/core/meetings/mergeActionItems'
import { wholeName } from '~/packages/core/people/wholeName'
import { text, type Text } from '~/packages/core/text'
import type { StoredActionItem } from '~/packages/core/meetings/actionItem'
import type { Database } from '~/packages/db/database.types'

type Row = Database['public']['Tables']['notetaker_transcriptions']['Row']
type Read = {
  speakers: SpeakerTurn[] | null
  summary: RecordingSummary | null
  action_items: StoredActionItem[] | null
  processing_status: ProcessingStatus | null
}

/** As lists show it, without what was said. */
export type ListedRecording = Pick<
  Row,
  | 'id'
  | 'title'
  | 'created_at'
  | 'started_at'
  | 'duration_seconds'
  | 'user_id'
  | 'recording_type'
  | 'skipped_reason'
  | 'storage_path'
  | 'poster_url'
  | 'meeting_id'
> &
  Omit<Read, 'speakers'>
export type MeetingRecording = Omit<Row, keyof Read | 'word_timestamps' | 'speaker_hints'> & Read

export const recordingTypes = ['audio', 'screen', 'screen_camera', 'meeting', 'meeting_bot', 'upload'] as const
export type RecordingType = (typeof recordingTypes)[number]

export const asRecordingType = (type: string | null): RecordingType =>
  recordingTypes.find((one) => one === type) ?? 'audio'

export const typeLabels: Record<RecordingType, Text> = {
  audio: text('notes:type.audio', 'Audio'),
  screen: text('notes:type.screen', 'Screen + Audio'),
  screen_camera: text('notes:type.camera', 'Screen + Camera'),
  meeting: text('notes:type.meeting', 'Google Meet'),
  meeting_bot: text('notes:type.bot', 'Meeting Bot'),
  upload: text('notes:type.upload', 'Uploaded'),
}

export const stageLabels: Record<ProcessingStage, Text> = {
  detecting_speakers: text('notes:stage.speakers', 'Who said what'),
  generating_title: text('notes:stage.title', 'Title'),
  summarising_ai: text('notes:stage.summary', 'Summary'),
  extracting_action_items: text('notes:stage.items', 'Promises and decisions'),
}

export const openPromises = (items: readonly StoredActionItem[] | null) =>
  (items ?? []).filter(({ type, completed }) => type !== 'decision' && !completed)

/** Where in the talk an item came from: the turn that shares most of its words, if it shares enough. */
export function placeOfItem(
  item: Pick<StoredActionItem, 'text'>,
  turns: readonly SpeakerTurn[] | null,
): number | undefined {
  const words = itemKey(item.text).split(' ')
  let best = { share: 0.4, start: undefined as number | undefined }
  for (const turn of turns ?? []) {
    const said = new Set(itemKey(turn.text).split(' '))
    const share = words.filter((word) => said.has(word)).length / words.length
    if (share > best.share) best = { share, start: turn.start }
  }
  return best.start
}

/** Where the words of a passage were said: it may begin in the middle of a turn. */
export function placeOfPassage(passage: string, turns: readonly SpeakerTurn[] | null): number | undefined {
  const [line = ''] = passage.trim().split('\n')
  const words = itemKey(line.replace(/^[^:]{1,80}: /, '')).slice(0, 60)
  const found = words && turns?.find(({ text: said }) => itemKey(said).includes(words))
  return found ? found.start : placeOfItem({ text: passage.slice(0, 300) }, turns)
}

/** Names designate the same person where these are equal. */
const nameKey = (name: string | null | undefined) => itemKey(name ?? '')

export type WorkspaceMemberLite = {
  user_id: string
  display_name: string
  first_name: string | null
  last_name: string | null
  email: string | null
  avatar_url: string | null
}

const nobody = /^(?:speaker(?:[ _]?\d+)?|unassigned)$/

/** The colleague whom the notes call by a name. */
export function matchPersonToMember(
  name: string | null | undefined,
  members: readonly WorkspaceMemberLite[],
): WorkspaceMemberLite | null {
  const key = nameKey(name)
  if (!name || !key || nobody.test(name.trim().toLowerCase())) return null
  const ways = [
    ({ display_name, first_name, last_name, email }: WorkspaceMemberLite) => [
      display_name,
      wholeName({ first_name, last_name }),
      email,
    ],
    ({ display_name, first_name, email }: WorkspaceMemberLite) => [
      first_name,
      email?.split('@')[0],
      !first_name && key.length >= 3 ? display_name.split(' ')[0] : null,
    ],
  ]
  for (const namesOf of ways) {
    const [found, other] = members.filter((member) => namesOf(member).some((one) => nameKey(one) === key))
    // Of two who are called the same nobody knows which one was meant.
    if (found) return other ? null : found
  }
  return null
}
