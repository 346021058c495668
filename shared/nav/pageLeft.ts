import type { Location } from 'react-router'
import { getCurrentWorkspaceId } from '~/packages/core/workspace/currentWorkspace'
import { readJson, tabText } from '~/packages/db/textStore'

type Place = { workspaceId: string; address: string }
const key = 'zorvex:page_left'

/** The address by which somebody finds a page again: without the dialog in which they made something new, and its own way back. */
export function addressOfPage({ pathname, search }: Pick<Location, 'pathname' | 'search'>): string {
  const params = new URLSearchParams(search)
  if (!params.has('new') && !params.has('back')) return pathname + search
  params.delete('new')
  params.delete('back')
  return params.size > 0 ? `${pathname}?${params}` : pathname
}

/** Called when an editor takes the place of a page, to which it leads back. */
export const keepPageLeft = (address: string) =>
  void tabText.set(key, JSON.stringify({ workspaceId: getCurrentWorkspaceId(), address } satisfies Place))

/** The page from which this tab went on to its editor, unless that belongs to another workspace. */
export function pageLeft(workspaceId: string): string | undefined {
  const place = readJson<Place>(tabText.get(key))
  return place?.workspaceId === workspaceId ? place.address : undefined
}
