import { text, type Text } from '~/packages/core/text'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { allRowsQuery, backendQuery } from '~/packages/db/backendQuery'

export const policiesAddress = '/hr/policies'
export const policyAddress = (id: string) => `${policiesAddress}/${id}`
export const certificatesAddress = '/hr/certificates'

export const policyCategories: Record<string, Text> = {
  general: text('policies:category.general', 'General'),
  conduct: text('policies:category.conduct', 'Conduct'),
  safety: text('policies:category.safety', 'Safety'),
  privacy: text('policies:category.privacy', 'Privacy'),
  it: text('policies:category.it', 'IT'),
  hr: text('policies:category.hr', 'People'),
}

/** What holds for everybody here, and reads for them. */
export const activePoliciesQuery = (workspaceId: string) =>
  backendQuery(['compliance-policies', workspaceId, 'active'], () =>
    backendClient
      .from('compliance_policies')
      .select('id, title, category, version, description, content, requires_acknowledgment, entity_id, department')
      .eq('workspace_id', workspaceId)
      .eq('status', 'active')
      .order('title'),
  )
export type ActivePolicy = AnswerOf<typeof activePoliciesQuery>[number]

/** What the person has accepted, and what they were given to accept. */
export const ownAcknowledgmentsQuery = (workspaceId: string, userId: string) =>
  backendQuery(['policy-acknowledgments', workspaceId, 'own', userId], () =>
    backendClient
      .from('policy_acknowledgments')
      .select('policy_id, status, version, due_date, employee:employees!inner(user_id)')
      .eq('workspace_id', workspaceId)
      .eq('employee.user_id', userId),
  )

/** Certificates that have ended or soon will, and policies that nobody accepted in time. */
export type ComplianceGaps = {
  expiredCertifications: number
  expiringSoonCertifications: number
  overdueAcknowledgments: number
  totalOpenItems: number
}

type Ending = { status: string; expiry_date: string | null }
/** For so many days before its end a certificate counts as ending soon. */
export const soonDays = 60
export type Validity = 'valid' | 'soon' | 'expired'

/** A certificate holds on its last day. One without an end always does. */
export function validityOf({ status, expiry_date }: Ending, today: string): Validity {
  if (status !== 'completed' || !expiry_date) return 'valid'
  if (expiry_date < today) return 'expired'
  const days = (Date.parse(expiry_date) - Date.parse(today)) / 86_400_000
  return days < soonDays ? 'soon' : 'valid'
}

export function gapsOf(records: Ending[], overdueAcknowledgments: number, today: string): ComplianceGaps {
  const count = (validity: Validity) => records.filter((one) => validityOf(one, today) === validity).length
  const expiredCertifications = count('expired')
  return {
    expiredCertifications,
    expiringSoonCertifications: count('soon'),
    overdueAcknowledgments,
    totalOpenItems: expiredCertifications + overdueAcknowledgments,
  }
}

export const trainingRecordsQuery = (workspaceId: string) =>
  allRowsQuery(['training-records', workspaceId], () =>
    backendClient
      .from('training_records')
      .select('*, employee:employees(id, legal_name, user_id, entity_id)')
      .eq('workspace_id', workspaceId)
      .order('created_at', { ascending: false })
      .order('id'),
  )
export type TrainingRecord = AnswerOf<typeof trainingRecordsQuery>[number]

export const overdueAcknowledgmentsQuery = (workspaceId: string) =>
  allRowsQuery(['policy-acknowledgments', workspaceId, 'overdue'], () =>
    backendClient
      .from('policy_acknowledgments')
      .select('id, employee:employees!inner(entity_id)')
      .eq('workspace_id', workspaceId)
      .eq('status', 'overdue')
      .neq('employee.employment_status', 'terminated')
      .order('id'),
  )

export const ownCertificatesQuery = (workspaceId: string, userId: string) =>
  backendQuery(['training-records', workspaceId, 'own', userId], () =>
    backendClient
      .from('training_records')
      .select(
        'id, title, provider, certification_number, completed_date, expiry_date, status, employee:employees!inner(user_id)',
      )
      .eq('workspace_id', workspaceId)
      .eq('employee.user_id', userId)
      .order('expiry_date', { nullsFirst: false }),
  )
