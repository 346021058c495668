/*
 * Describes what recruitment screens read from the database, as pairs of a cache key and a
 * request. The id that a request filters by is also part of its key, so two workspaces or jobs do
 * not share an answer. Keys start with a common word, by which a change can refresh a whole group
 * at once. The types of joined answers are derived from the queries themselves, so a column added
 * to a select appears in them without further work.
 */
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

export const requisitionsQuery = (workspaceId: string) =>
  backendQuery(['job-requisitions', workspaceId], () =>
    backendClient
      .from('job_requisitions')
      .select()
      .eq('workspace_id', workspaceId)
      .order('created_at', { ascending: false }),
  )

/**
 * Stages belong to a job and not to the workspace, hence the single filter. They come in the order
 * of the board, from first to last.
 */
export const stagesQuery = (requisitionId: string) =>
  backendQuery(['pipeline-stages', requisitionId], () =>
    backendClient.from('recruitment_pipeline_stages').select().eq('requisition_id', requisitionId).order('stage_order'),
  )

/**
 * Shares the first word of its key with the list of active candidates, so refreshing by candidates
 * alone reaches both.
 */
export const candidatesQuery = (workspaceId: string, requisitionId: string) =>
  backendQuery(['candidates', requisitionId, workspaceId], () =>
    backendClient
      .from('candidates')
      .select()
      .eq('workspace_id', workspaceId)
      .eq('requisition_id', requisitionId)
      .order('applied_at', { ascending: false }),
  )

/**
 * Filters by id without asking for a single row, so the answer is a list that is empty if the
 * candidate is gone. The name after the exclamation mark tells the database interface which
 * foreign key leads to the employee.
 */
export const candidateQuery = (id: string) =>
  backendQuery(['candidate', id], () =>
    backendClient
      .from('candidates')
      .select(
        '*, job:job_requisitions(id, title), employees!candidate_id(id), scorecards:interview_scorecards(*), offers:candidate_offers(id, salary, salary_currency, salary_frequency, status, decline_reason, sent_at, expires_at, created_at, envelope_id)',
      )
      .eq('id', id),
  )
/**
 * One element of the list, together with its job, employee, scorecards and offers.
 */
export type WholeCandidate = AnswerOf<typeof candidateQuery>[number]

/** Whoever is still in the running, to write an offer to. */
export const activeCandidatesQuery = (workspaceId: string) =>
  backendQuery(['candidates', 'active', workspaceId], () =>
    backendClient
      .from('candidates')
      .select(
        'id, first_name, last_name, email, requisition_id, offers:candidate_offers(job_title, department, employment_type, salary, salary_currency, salary_frequency, manager_name, start_date, expires_at)',
      )
      .order('created_at', { referencedTable: 'offers', ascending: false })
      .limit(1, { referencedTable: 'offers' })
      .eq('workspace_id', workspaceId)
      .neq('status', 'rejected')
      .order('applied_at', { ascending: false }),
  )

export const templatesQuery = (workspaceId: string) =>
  backendQuery(['pipeline-templates', workspaceId], () =>
    backendClient
      .from('pipeline_templates')
      .select()
      .eq('workspace_id', workspaceId)
      .order('created_at', { ascending: false }),
  )

/**
 * Brings the candidate and the job title along, which saves a list of offers from asking again for
 * each row.
 */
export const offersQuery = (workspaceId: string) =>
  backendQuery(['candidate-offers', workspaceId], () =>
    backendClient
      .from('candidate_offers')
      .select(
        'id, salary, salary_currency, salary_frequency, status, decline_reason, sent_at, expires_at, created_at, envelope_id, candidate:candidates(id, first_name, last_name, email), job:job_requisitions(title)',
      )
      .eq('workspace_id', workspaceId)
      .order('created_at', { ascending: false }),
  )
export type ListedOffer = AnswerOf<typeof offersQuery>[number]

/**
 * The check lives inside the metadata of the candidate and has no table here. The arrow reaches
 * into that JSON, and candidates without a check are left out.
 */
export const checksQuery = (workspaceId: string) =>
  backendQuery(['background-check-candidates', workspaceId], () =>
    backendClient
      .from('candidates')
      .select('id, first_name, last_name, email, metadata')
      .eq('workspace_id', workspaceId)
      .not('metadata->background_check', 'is', null)
      .order('applied_at', { ascending: false }),
  )

/**
 * The start of this key is what saving the board settings refreshes, so the two have to stay
 * alike.
 */
export const boardSettingsQuery = (workspaceId: string) =>
  backendQuery(['job-board-settings', workspaceId], () =>
    backendClient.from('job_board_settings').select('id, board, webhook_url').eq('workspace_id', workspaceId),
  )

/**
 * Reads employees and not candidates: people whose employment has ended, by name, with what is
 * needed to recognise them.
 */
export const formerStaffQuery = (workspaceId: string) =>
  backendQuery(['employees', 'former', workspaceId], () =>
    backendClient
      .from('employees')
      .select('id, legal_name, job_title, department, employment_type, end_date')
      .eq('workspace_id', workspaceId)
      .eq('employment_status', 'terminated')
      .order('legal_name'),
  )
