import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { Reading } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'
import { getCurrentWorkspaceId } from './currentWorkspace'

type Rows = { [Name in keyof Database['public']['Tables']]: Database['public']['Tables'][Name]['Row'] }
type Answers = { [Name in keyof Database['public']['Functions']]: Database['public']['Functions'][Name]['Returns'] }

/** As `read_frame` answers it. */
type Frame = {
  approvals: Rows['workflow_approvals'][]
  chat: Answers['get_chat_unread_counts']
  /** Of shares, without working there. */
  holder: boolean
  jobs: Pick<
    Rows['background_jobs'],
    'id' | 'kind' | 'title' | 'subtitle' | 'status' | 'progress' | 'href' | 'file_url' | 'created_at'
  >[]
  mail: number
  /** Old workspaces on their way here. */
  moves: Pick<Rows['workspace_migration_requests'], 'id'>[]
  /** How many are unread, by what they are and what they tell of. */
  news: (Pick<Rows['notifications'], 'type' | 'related_entity_type'> & { count: number })[]
  /** Messages that came back to the person and wait for them. */
  reminders: Pick<Rows['notifications'], 'id' | 'message' | 'link' | 'details' | 'created_at'>[]
  signings: Answers['my_signings']
  timers: Rows['time_entries'][]
}

/** In milliseconds: until then the parts of the frame arrive, one after the other. */
const fresh = 10_000
const known = new Map<string, { until: number; frame: Promise<Partial<Frame>>; taken: Set<keyof Frame> }>()

async function readFrame(p_workspace_id: string): Promise<Partial<Frame>> {
  const { data } = await backendClient
    .rpc('read_frame', { p_workspace_id }, { get: true })
    .overrideTypes<Frame[], { merge: false }>()
  return data?.[0] ?? {}
}

/**
 * What a number of the frame begins with when a workspace is opened: one answer holds all of them. Nothing when it is asked for
 * again, because it has changed, or when that answer did not come: then the number is read by itself.
 */
export async function frameAnswer<Part extends keyof Frame>(
  part: Part,
  workspaceId = getCurrentWorkspaceId(),
): Promise<Frame[Part] | undefined> {
  if (!workspaceId) return undefined
  const answer = known.get(workspaceId) ?? {
    until: Date.now() + fresh,
    frame: readFrame(workspaceId),
    taken: new Set(),
  }
  known.set(workspaceId, answer)
  if (answer.taken.has(part) || Date.now() > answer.until) return undefined
  answer.taken.add(part)
  return (await answer.frame)[part]
}

/** Something has changed in a workspace: numbers that nobody has asked for yet are read by themselves. */
export function forgetFrame(workspaceId: string): void {
  const answer = known.get(workspaceId)
  if (answer) answer.until = 0
}

/** A `backendQuery` of what the frame counts. */
export const frameQuery = <Part extends keyof Frame>(
  part: Part,
  queryKey: string[],
  read: () => Reading<Frame[Part]>,
  { workspaceId, ...kept }: { workspaceId?: string; staleTime?: number; refetchOnWindowFocus?: 'always' } = {},
) =>
  queryOptions({
    queryKey,
    queryFn: async ({ signal }) =>
      (await frameAnswer(part, workspaceId)) ?? (await read().abortSignal(signal).throwOnError()).data,
    enabled: !queryKey.includes(''),
    ...kept,
  })
