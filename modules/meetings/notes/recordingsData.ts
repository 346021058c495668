import { infiniteQueryOptions, queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { literal } from '~/shared/records/filters'
import type { ListedRecording, MeetingRecording, RecordingType } from './recordings'

const pageSize = 50

const listed =
  'id, title, created_at, started_at, duration_seconds, user_id, recording_type, skipped_reason, processing_status, summary, action_items, storage_path, poster_url, meeting_id'

/** The last row of a page. Two recordings of one moment are told apart by their ids. */
type Cursor = { created_at: string; id: string }
export type HistoryPage = { items: ListedRecording[]; nextCursor: Cursor | null }
export type HistoryFilter = {
  types: readonly RecordingType[]
  search: string
  /** Only what others have shared with the person, also in workspaces where they are a guest. */
  isShared: boolean
}

/** Those without a type are sound alone. */
function typeCondition(types: readonly RecordingType[]): string | undefined {
  if (types.length === 0) return undefined
  const named = `recording_type.in.(${types.join(',')})`
  return types.includes('audio') ? `recording_type.is.null,${named}` : named
}

export async function fetchHistoryPage(
  workspaceId: string,
  { types, search, isShared }: HistoryFilter,
  cursor: Cursor | null,
  signal: AbortSignal,
): Promise<HistoryPage> {
  const found = isShared
    ? backendClient.rpc('shared_recordings', { p_workspace_id: workspaceId }).select(listed)
    : backendClient.from('notetaker_transcriptions').select(listed).eq('workspace_id', workspaceId)
  let read = found
    .order('created_at', { ascending: false })
    .order('id', { ascending: false })
    .limit(pageSize + 1)
  if (cursor) {
    const { created_at, id } = cursor
    read = read.or(`created_at.lt."${created_at}",and(created_at.eq."${created_at}",id.lt.${id})`)
  }
  const condition = typeCondition(types)
  if (condition) read = read.or(condition)
  if (search.trim()) read = read.ilike('title', `%${literal(search.trim())}%`)
  const { data } = await read.abortSignal(signal).throwOnError()
  const items = data.slice(0, pageSize) as ListedRecording[]
  const last = items.at(-1)
  return { items, nextCursor: data.length > pageSize && last ? { created_at: last.created_at, id: last.id } : null }
}

export const historyQuery = (workspaceId: string, filter: HistoryFilter) =>
  infiniteQueryOptions({
    queryKey: ['notetaker-recordings', workspaceId, filter],
    queryFn: ({ pageParam, signal }) => fetchHistoryPage(workspaceId, filter, pageParam, signal),
    initialPageParam: null as Cursor | null,
    getNextPageParam: (page) => page.nextCursor,
    enabled: workspaceId !== '',
  })

/** The latest notes in a few words; with a person those that they made. */
export const latestNotesQuery = (workspaceId: string, userId?: string, most = 5) =>
  queryOptions({
    queryKey: ['notetaker-latest', workspaceId, userId, most],
    queryFn: async ({ signal }) => {
      const all = backendClient
        .from('notetaker_transcriptions')
        .select('id, title, created_at, started_at, summary->>summary')
        .eq('workspace_id', workspaceId)
        .is('skipped_reason', null)
      const wanted = userId ? all.eq('user_id', userId) : all
      const { data } = await wanted
        .order('created_at', { ascending: false })
        .limit(most)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: workspaceId !== '',
  })

export const recordingCountQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['notetaker-count', workspaceId],
    queryFn: async ({ signal }) => {
      const counting = backendClient
        .from('notetaker_transcriptions')
        .select('id', { count: 'exact', head: true })
        .eq('workspace_id', workspaceId)
      return (await counting.abortSignal(signal).throwOnError()).count ?? 0
    },
    enabled: workspaceId !== '',
  })

/** Without the times of its single words, of which a long talk has a megabyte. */
const opened = `${listed}, workspace_id, created_by, updated_at, text, edited_text, audio_url, video_url, playback_url, playback_status,
  tags, speakers, template_id, contact_id, is_session, clinical_events, reports`

export const meetingRecordingQuery = (id: string) =>
  queryOptions({
    queryKey: ['notetaker-recording', id],
    queryFn: async ({ signal }): Promise<MeetingRecording | null> => {
      const { data } = await backendClient
        .from('notetaker_transcriptions')
        .select(opened)
        .eq('id', id)
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      return data as MeetingRecording | null
    },
    // Its steps are told of live. Without such news it is asked again while they run.
    refetchInterval: ({ state }) => {
      const steps = Object.values(state.data?.processing_status ?? {})
      return steps.some((step) => step === 'processing' || step === 'pending') ? 3000 : false
    },
  })

/** What people wrote to each other meanwhile. Links to their files last for a day. */
export const writtenMeanwhileQuery = ({ id, meeting_id }: Pick<MeetingRecording, 'id' | 'meeting_id'>) =>
  queryOptions({
    queryKey: ['meeting-chat-of-notes', id],
    queryFn: () => callFunction('meeting-chat', { action: 'of-notes', recordingId: id }, 'messages'),
    enabled: Boolean(meeting_id),
  })

const recordingOf = (row: { transcription_id: string | null; metadata: unknown }) => {
  const { metadata } = row
  const named = metadata && typeof metadata === 'object' && 'transcription_id' in metadata && metadata.transcription_id
  return row.transcription_id ?? (typeof named === 'string' ? named : null)
}

/** Which recordings the knowledge base has. Those that only lie in this browser do not count. */
export const indexedRecordingsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['notetaker-indexed', workspaceId],
    queryFn: async (): Promise<string[]> => {
      const rows = await fetchAllRows(() =>
        backendClient
          .from('rag_indexed_documents')
          .select('transcription_id, metadata')
          .eq('workspace_id', workspaceId)
          .or('transcription_id.not.is.null,metadata->>transcription_id.not.is.null')
          .or('status.is.null,status.neq.local')
          .order('id'),
      )
      return rows.flatMap((row) => recordingOf(row) ?? [])
    },
    enabled: workspaceId !== '',
  })

export type PromisedRecording = Pick<ListedRecording, 'id' | 'title' | 'created_at' | 'started_at' | 'action_items'>

/** The latest recordings in which anything was promised or decided. */
export const promisesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['notetaker-promises', workspaceId],
    queryFn: async ({ signal }): Promise<PromisedRecording[]> => {
      const { data } = await backendClient
        .from('notetaker_transcriptions')
        .select('id, title, created_at, started_at, action_items')
        .eq('workspace_id', workspaceId)
        .not('action_items', 'is', null)
        .neq('action_items', '[]')
        .order('created_at', { ascending: false })
        .limit(200)
        .abortSignal(signal)
        .throwOnError()
      return data as PromisedRecording[]
    },
    enabled: workspaceId !== '',
  })
