/*
 * Finds the most recently updated undeleted project of a workspace and how many there are. While
 * no answer is there, the hook hands out the empty result, so callers can read the same fields
 * throughout.
 */
import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'

type ResumeProject = { id: string; name: string; status: string | null; updatedAt: string | null }
type Lookup = { hasProjects: boolean; count: number; resumeProject?: ResumeProject; hadError: boolean }

const nothing: Lookup = { hasProjects: false, count: 0, hadError: false }

async function findLatest(workspaceId: string): Promise<Lookup> {
  // The exact count covers every matching row although limit(1) returns one: seven projects give
  // one row and a count of 7.
  const { data, count, error } = await backendClient
    .from('projects')
    .select('id, name, status, updated_at', { count: 'exact' })
    .eq('workspace_id', workspaceId)
    .is('deleted_at', null)
    .order('updated_at', { ascending: false })
    .limit(1)
  if (error) {
    console.warn('[onboarding-v2] project lookup fallback', error)
    // A failed read resolves instead of throwing, so only hadError tells it from a workspace
    // without projects.
    return { ...nothing, hadError: true }
  }
  const [latest] = data
  const resumeProject = latest && { ...latest, updatedAt: latest.updated_at }
  return { hasProjects: (count ?? 0) > 0, count: count ?? 0, resumeProject, hadError: false }
}

/** The project that people worked on last, to greet them with. */
export function useOnboardingProjectLookup(ofWorkspace?: string) {
  const current = useWorkspaceId()
  // An empty ofWorkspace is kept, since ?? replaces only null and undefined, and it turns the
  // query off.
  const workspaceId = ofWorkspace ?? current
  const { data, isLoading } = useQuery({
    queryKey: ['latest-project', workspaceId],
    queryFn: () => findLatest(workspaceId),
    enabled: workspaceId !== '',
  })
  return { ...(data ?? nothing), isLoading }
}
