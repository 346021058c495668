/*
 * Defines the reads behind onboarding: journeys, staff, progress, tasks, goals, buddies and apps.
 * Each function pairs a cache key with a select, and the exported types are derived from those
 * selects, so changing a column list changes the types too. Related reads begin their keys with
 * the same word, so that they can be refreshed together by that prefix. Errors and loading are
 * left to the two query helpers.
 */
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { allRowsQuery, backendQuery } from '~/packages/db/backendQuery'

/**
 * Newest journeys come first, but that order does not reach the steps inside them. Their
 * sort_order is selected so that a reader can sort them.
 */
export const journeysQuery = (workspaceId: string) =>
  backendQuery(['onboarding-journeys', workspaceId], () =>
    backendClient
      .from('onboarding_journeys')
      .select('*, steps:onboarding_steps(id, title, step_type, sort_order, is_required)')
      .eq('workspace_id', workspaceId)
      .order('created_at', { ascending: false }),
  )
export type Journey = AnswerOf<typeof journeysQuery>[number]

/** A journey with all that is edited of it, also the answers of its tests. */
export const journeyQuery = (id: string) =>
  backendQuery(['onboarding-journeys', 'one', id], () =>
    backendClient
      .from('onboarding_journeys')
      .select(
        '*, steps:onboarding_steps(*, page:pages(id, title), quiz:training_quizzes(questions, passing_score, proctoring_enabled))',
      )
      .eq('id', id),
  )
/**
 * The query filters by id and does not ask for a single row, so its answer is a list and this is
 * the type of one entry.
 */
export type WholeJourney = AnswerOf<typeof journeyQuery>[number]
export type JourneyStep = WholeJourney['steps'][number]

/**
 * Postgres puts empty dates first when sorting downwards, so they are sent to the end explicitly.
 * The id settles equal dates and makes the order definite. People without any status are left out
 * as well, since in SQL a comparison with null does not hold.
 */
export const staffQuery = (workspaceId: string) =>
  allRowsQuery(['employees', workspaceId, 'onboarding'], () =>
    backendClient
      .from('employees')
      .select('id, legal_name, department, start_date, employment_status, avatar_url, entity_id')
      .eq('workspace_id', workspaceId)
      .neq('employment_status', 'terminated')
      .order('start_date', { ascending: false, nullsFirst: false })
      .order('id'),
  )

/**
 * The id is the last sort key, as rows written together may share the same created_at.
 */
export const onboardingQuery = (workspaceId: string) =>
  allRowsQuery(['employee-onboarding', workspaceId], () =>
    backendClient
      .from('employee_onboarding')
      .select('id, employee_id, journey_id, status, started_at, completed_at, due_date')
      .eq('workspace_id', workspaceId)
      .order('created_at', { ascending: false })
      .order('id'),
  )

/**
 * Only completed steps are fetched, so a missing row means not completed, not that nothing was
 * begun. The key extends that of onboardingQuery, so refreshing by the shorter key reaches this
 * one too.
 */
export const progressQuery = (workspaceId: string) =>
  allRowsQuery(['employee-onboarding', workspaceId, 'steps'], () =>
    backendClient
      .from('employee_onboarding_progress')
      .select('employee_id, step_id, status')
      .eq('workspace_id', workspaceId)
      .eq('status', 'completed')
      .order('id'),
  )

/** What others prepare for people who begin. */
export const tasksQuery = (workspaceId: string) =>
  allRowsQuery(['onboarding-tasks', workspaceId], () =>
    backendClient
      .from('onboarding_tasks')
      .select('id, employee_id, title, is_completed')
      .eq('workspace_id', workspaceId)
      .order('created_at')
      .order('id'),
  )

/**
 * The word in the middle of the key keeps an employee's id apart from the workspace ids used in
 * the same place by other queries.
 */
export const employeeJourneysQuery = (employeeId: string) =>
  backendQuery(['employee-onboarding', 'of', employeeId], () =>
    backendClient
      .from('employee_onboarding')
      .select(
        'id, status, due_date, journey:onboarding_journeys(name, steps:onboarding_steps(id, title, step_type, sort_order))',
      )
      .eq('employee_id', employeeId)
      .order('created_at'),
  )

/**
 * The rows carry only step_id, so the titles have to be matched from the steps in
 * employeeJourneysQuery.
 */
export const employeeStepsQuery = (employeeId: string) =>
  backendQuery(['employee-onboarding', 'steps-of', employeeId], () =>
    backendClient
      .from('employee_onboarding_progress')
      .select('step_id, status, time_seconds, seen, score, completed_at, signature, camera_checks')
      .eq('employee_id', employeeId),
  )
export type EmployeeStep = AnswerOf<typeof employeeStepsQuery>[number]

/**
 * Shared by both goal queries, so a goal has the same fields whether it is read by employee or by
 * user.
 */
const goalColumns =
  'id, goal_type, title, description, target_value, unit, due_date, status, results:okr_key_results(id, title, target_value, current_value, unit)'
export const goalsQuery = (employeeId: string) =>
  backendQuery(['employee-goals', employeeId], () =>
    backendClient.from('employee_goals').select(goalColumns).eq('employee_id', employeeId).order('due_date'),
  )
export type Goal = AnswerOf<typeof goalsQuery>[number]

/**
 * The inner join is what makes the filter on user_id drop goals. With a plain embed, the goals of
 * others would remain, only with an empty employee.
 */
export const ownGoalsQuery = (workspaceId: string, userId: string) =>
  backendQuery(['employee-goals', workspaceId, 'own', userId], () =>
    backendClient
      .from('employee_goals')
      .select(`${goalColumns}, employee:employees!inner(user_id)`)
      .eq('workspace_id', workspaceId)
      .eq('employee.user_id', userId)
      .order('due_date'),
  )

/**
 * The hint after the exclamation mark names the column to follow, so buddy is the person who helps
 * and not the new hire.
 */
export const buddiesQuery = (workspaceId: string) =>
  backendQuery(['buddy-assignments', workspaceId], () =>
    backendClient
      .from('buddy_assignments')
      .select('id, new_hire_id, buddy:employees!buddy_id(id, legal_name)')
      .eq('workspace_id', workspaceId),
  )

/**
 * The key has no workspace because the list does not depend on one. A comparison with null needs
 * is, as an equals would match no row.
 */
export const appsQuery = () =>
  backendQuery(['app-registry', 'onboarding'], () =>
    backendClient.from('app_registry').select('id, name, description').is('master_slug', null).order('display_order'),
  )

/** The steps of somebody's own journeys, with how far they are. */
export const ownJourneysQuery = (workspaceId: string, userId: string) =>
  backendQuery(['employee-onboarding', workspaceId, 'own', userId], () =>
    backendClient
      .from('employee_onboarding')
      .select(
        'id, status, due_date, employee:employees!inner(id, user_id), journey:onboarding_journeys(id, name, description, estimated_duration_hours, steps:onboarding_steps(*))',
      )
      .eq('workspace_id', workspaceId)
      .eq('employee.user_id', userId)
      .order('created_at'),
  )
export type OwnJourney = AnswerOf<typeof ownJourneysQuery>[number]
/**
 * Taken from the user's own journeys, whose steps are read with all columns, unlike the shorter
 * steps of journeysQuery.
 */
export type Step = OwnJourney['journey']['steps'][number]

/**
 * Gives steps in any status, unlike progressQuery, and uses the inner join to keep to the user's
 * own rows.
 */
export const ownProgressQuery = (workspaceId: string, userId: string) =>
  backendQuery(['employee-onboarding', workspaceId, 'own-steps', userId], () =>
    backendClient
      .from('employee_onboarding_progress')
      .select('step_id, status, employee:employees!inner(user_id)')
      .eq('workspace_id', workspaceId)
      .eq('employee.user_id', userId),
  )
