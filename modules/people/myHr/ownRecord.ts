/*
 * Builds the queries for a person's waiting work, their details, shift swaps and latest requests.
 * Each function pairs a cache key with a call to the backend and runs nothing itself; a component
 * passes the result to useQuery. The ids that narrow a call are part of its key, so answers for
 * different people or workspaces are cached apart.
 */
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** Inspections that the person has begun or was asked for. */
export const waitingInspectionsQuery = (workspaceId: string, userId: string) =>
  backendQuery(['plotvex-inspections', 'waiting', workspaceId, userId], () =>
    backendClient
      .from('plotvex_inspections')
      .select('id, title')
      .eq('workspace_id', workspaceId)
      .eq('conducted_by', userId)
      .eq('status', 'in_progress'),
  )

/** What the person is to put right, and to learn. */
export const waitingActionsQuery = (workspaceId: string, userId: string) =>
  backendQuery(['plotvex-actions', 'waiting', workspaceId, userId], () =>
    backendClient
      .from('plotvex_actions')
      .select('id, title, due_date')
      .eq('workspace_id', workspaceId)
      .eq('assigned_to', userId)
      .eq('status', 'open'),
  )
/**
 * Leaves out one status where the two queries above pick one, so a course counts as waiting under
 * any other status. The joined course arrives under the name course, which useOwnTasks reads for
 * its title.
 */
export const waitingCoursesQuery = (workspaceId: string, userId: string) =>
  backendQuery(['plotvex-assignments', 'waiting', workspaceId, userId], () =>
    backendClient
      .from('plotvex_training_assignments')
      .select('id, due_date, course:plotvex_training_courses(name)')
      .eq('workspace_id', workspaceId)
      .eq('user_id', userId)
      .neq('status', 'completed'),
  )

/** Shifts that colleagues offer and the person could take, and those that they decide about. */
export const ownSwapsQuery = (workspaceId: string) =>
  backendQuery(['own-swaps', workspaceId], () => backendClient.rpc('my_swaps', { p_workspace_id: workspaceId }))

/** What the person has said of themselves, wherever they work. */
export const ownDetailsQuery = (userId: string) =>
  backendQuery(['hr-profiles', userId], () => backendClient.from('hr_profiles').select().eq('user_id', userId))

/**
 * Shared by the three queries below. The order matters with their limit: ascending rows would make
 * it keep the oldest six.
 */
const latest = { ascending: false }
/**
 * Six rows match the length of the list in OwnRequests, which merges this answer with the two
 * below.
 */
export const ownLeaveRequestsQuery = (workspaceId: string, userId: string) =>
  backendQuery(['leave-requests', workspaceId, 'latest', userId], () =>
    backendClient
      .from('leave_requests')
      .select('id, leave_type, status, created_at')
      .eq('workspace_id', workspaceId)
      .eq('user_id', userId)
      .order('created_at', latest)
      .limit(6),
  )
export const ownWorkRequestsQuery = (workspaceId: string, userId: string) =>
  backendQuery(['work-requests', workspaceId, 'latest', userId], () =>
    backendClient
      .from('hub_work_requests')
      .select('id, title, status, created_at')
      .eq('workspace_id', workspaceId)
      .eq('requested_by', userId)
      .order('created_at', latest)
      .limit(6),
  )
/**
 * Sorted by reported_at, the same column that OwnRequests uses as the time of an incident.
 */
export const ownIncidentsQuery = (workspaceId: string, userId: string) =>
  backendQuery(['plotvex-incidents', workspaceId, 'latest', userId], () =>
    backendClient
      .from('plotvex_incidents')
      .select('id, title, incident_number, status, reported_at')
      .eq('workspace_id', workspaceId)
      .eq('reported_by', userId)
      .order('reported_at', latest)
      .limit(6),
  )
