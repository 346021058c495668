import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

export const journeysQuery = (workspaceId: string) =>
  backendQuery(['onboarding-journeys', workspaceId], () =>
    backendClient
      .from('onboarding_journeys')
      .select('*, steps:onboarding_steps(id, title, step_type, sort_order, is_required)')
      .eq('workspace_id', workspaceId)
      .order('created_at', { ascending: false }),
  )
export type Journey = AnswerOf<typeof journeysQuery>[number]

export const staffQuery = (workspaceId: string) =>
  backendQuery(['employees', workspaceId, 'onboarding'], () =>
    backendClient
      .from('employees')
      .select('id, legal_name, department, start_date, employment_status, avatar_url')
      .eq('workspace_id', workspaceId)
      .neq('employment_status', 'terminated')
      .order('start_date', { ascending: false, nullsFirst: false }),
  )

export const onboardingQuery = (workspaceId: string) =>
  backendQuery(['employee-onboarding', workspaceId], () =>
    backendClient
      .from('employee_onboarding')
      .select('id, employee_id, journey_id, status, started_at, completed_at, due_date')
      .eq('workspace_id', workspaceId)
      .order('created_at', { ascending: false }),
  )

export const progressQuery = (workspaceId: string) =>
  backendQuery(['employee-onboarding', workspaceId, 'steps'], () =>
    backendClient
      .from('employee_onboarding_progress')
      .select('employee_id, step_id, status')
      .eq('workspace_id', workspaceId)
      .eq('status', 'completed'),
  )

export const buddiesQuery = (workspaceId: string) =>
  backendQuery(['buddy-assignments', workspaceId], () =>
    backendClient
      .from('buddy_assignments')
      .select('id, new_hire_id, buddy:employees!buddy_id(id, legal_name)')
      .eq('workspace_id', workspaceId),
  )

export const appsQuery = () =>
  backendQuery(['app-registry', 'onboarding'], () =>
    backendClient.from('app_registry').select('id, name, description').order('display_order'),
  )

/** The steps of somebody's own journeys, with how far they are. */
export const ownJourneysQuery = (workspaceId: string, userId: string) =>
  backendQuery(['employee-onboarding', workspaceId, 'own', userId], () =>
    backendClient
      .from('employee_onboarding')
      .select(
        'id, status, due_date, employee:employees!inner(id, user_id), journey:onboarding_journeys(id, name, description, steps:onboarding_steps(*))',
      )
      .eq('workspace_id', workspaceId)
      .eq('employee.user_id', userId)
      .order('created_at'),
  )
export type OwnJourney = AnswerOf<typeof ownJourneysQuery>[number]
export type Step = OwnJourney['journey']['steps'][number]

export const ownProgressQuery = (workspaceId: string, userId: string) =>
  backendQuery(['employee-onboarding', workspaceId, 'own-steps', userId], () =>
    backendClient
      .from('employee_onboarding_progress')
      .select('step_id, status, employee:employees!inner(user_id)')
      .eq('workspace_id', workspaceId)
      .eq('employee.user_id', userId),
  )
