import type { QueryClient } from '@tanstack/react-query'
import { callFunction } from '~/packages/db/callFunction'
import { normalizeBackendError } from '~/packages/db/backendError'
import { omnarFetch } from '~/packages/db/omnarFetch'
import { requireChanged } from '~/shared/records/requireChanged'

/** Queries that show projects, of which those that leave a list disappear at once. */
export const projectLists = ['projects-paginated', 'projects']
/** The same with those that count them. */
export const projectQueries = [...projectLists, 'project-counts']

export function invalidateProjectQueries(queryClient: QueryClient): void {
  for (const name of projectQueries) void queryClient.invalidateQueries({ queryKey: [name] })
}

/** Asks `projects-api` as the signed-in person. What it refuses is thrown. */
export async function askProjects<Answer>(method: string, body: object): Promise<Answer> {
  const answer = await omnarFetch('projects-api', { method, body })
  const told = await answer.json().catch(() => ({}))
  if (!answer.ok) throw normalizeBackendError({ ...told, status: answer.status })
  return told
}

type Changed = { id: string; updated_at: string }

export const renameProject = (id: string, name: string): Promise<Changed> => askProjects('PATCH', { id, name })

/** The same id sent again makes no second copy. */
export const copyProject = (copy: { id: string; copy_of: string; name: string }): Promise<Changed> =>
  askProjects('POST', copy)

/** The backend takes so many in one request. */
const [mostMoved, mostBinned] = [100, 1000]
const inTurns = <Thing>(things: Thing[], most: number): Thing[][] =>
  Array.from({ length: Math.ceil(things.length / most) }, (_, turn) => things.slice(turn * most, (turn + 1) * most))

/** Answers those that went into the bin, or came out of it. */
export async function moveProjects(ids: string[], action: 'delete' | 'restore'): Promise<Changed[]> {
  const changed: Changed[] = []
  for (const some of inTurns(ids, mostBinned))
    changed.push(...(await askProjects<{ moved: Changed[] }>('PATCH', { ids: some, action })).moved)
  return requireChanged(changed)
}

/** Puts projects away, or back among the others, and answers which ones. */
export async function archiveProjects(ids: string[], action: 'archive' | 'unarchive'): Promise<Changed[]> {
  const changed: Changed[] = []
  for (const projectIds of inTurns(ids, mostMoved))
    changed.push(...(await callFunction('studio-project-lifecycle', { action, projectIds }, 'changed')))
  return requireChanged(changed)
}

export type NewPlace = { id: string; folder_id: string | null }

/** Puts projects into folders. Answers where each came from, and which ones could not be moved. */
export async function placeProjects(places: NewPlace[]) {
  const moved: (Changed & { came_from: string | null })[] = []
  const skipped: string[] = []
  for (const projects of inTurns(places, mostMoved)) {
    const answer = await callFunction('studio-project-lifecycle', { action: 'move', projects })
    moved.push(...(answer.moved ?? []))
    skipped.push(...answer.skipped)
  }
  return { moved, skipped }
}

/** Deletes projects for good that lie in the bin. Answers which ones are gone, and which ones stay. */
export async function eraseProjects(ids: string[]): Promise<{ erased: string[]; skipped: string[] }> {
  const told = { erased: [] as string[], skipped: [] as string[] }
  for (const some of inTurns(ids, mostBinned)) {
    const { erased, skipped } = await askProjects<typeof told>('PATCH', { ids: some, action: 'erase' })
    told.erased.push(...erased)
    told.skipped.push(...skipped)
  }
  return told
}
