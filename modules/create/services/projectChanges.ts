import type { QueryClient } from '@tanstack/react-query'
import { callFunction } from '~/packages/db/callFunction'
import { normalizeBackendError } from '~/packages/db/backendError'
import { omnarFetch } from '~/packages/db/omnarFetch'
import { requireChanged } from '~/shared/records/requireChanged'

/** Queries that show projects. */
export const projectQueries = ['projects-paginated', 'projects', 'project-counts']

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

/** Answers those that went into the bin, or came out of it. */
export async function moveProjects(ids: string[], action: 'delete' | 'restore'): Promise<Changed[]> {
  return requireChanged((await askProjects<{ moved: Changed[] }>('PATCH', { ids, action })).moved)
}

export type NewPlace = { id: string; folder_id: string | null }
const mostAtOnce = 100

/** Puts projects into folders. Answers where each came from, and which ones could not be moved. */
export async function placeProjects(places: NewPlace[]) {
  const moved: (Changed & { came_from: string | null })[] = []
  const skipped: string[] = []
  for (let first = 0; first < places.length; first += mostAtOnce) {
    const projects = places.slice(first, first + mostAtOnce)
    const answer = await callFunction('studio-project-lifecycle', { action: 'move', projects })
    moved.push(...answer.moved)
    skipped.push(...answer.skipped)
  }
  return { moved, skipped }
}

/** Deletes projects for good that lie in the bin. Answers which ones are gone, and which ones stay. */
export const eraseProjects = (ids: string[]): Promise<{ erased: string[]; skipped: string[] }> =>
  askProjects('PATCH', { ids, action: 'erase' })
