import { getOmnarSession } from '~/packages/db/sessionStore'
import { readJson, tabText } from '~/packages/db/textStore'

type Place = { opened: string; search: string }

const keyOf = (workspaceId: string) => `zorvex:projects_left:${getOmnarSession()?.user_id}:${workspaceId}`
const openProject = () => new URLSearchParams(location.search).get('design')

/** Remembers what the list of projects showed, as its address holds it, when a project is opened from there. */
export function keepProjectsPlace(workspaceId: string, search: string): void {
  const opened = openProject()
  if (opened) tabText.set(keyOf(workspaceId), JSON.stringify({ opened, search } satisfies Place))
}

/** Where the way back from the open project leads: to the list as it was left, if it was opened there. */
export function projectsAddress(workspaceId: string): string {
  const left = readJson<Place>(tabText.get(keyOf(workspaceId)))
  return `/create/projects${left && left.opened === openProject() ? left.search : ''}`
}
