/*
 * Builds the queries for intake mails: a list by state, a single mail, its body text and a count.
 * Their keys all begin with `sales-intake`, so invalidating that one word reaches them together.
 */
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { AnswerOf } from '~/packages/db/answerOf'

export const intakeStates = ['new', 'accepted', 'dismissed'] as const
export type IntakeState = (typeof intakeStates)[number]

/**
 * Shared by the list and the single mail, so both give rows of the same shape. `as const` keeps
 * the literal text, from which the row type can be worked out.
 */
const listed = `id, subject, from_name, from_address, preview, received_at, status, error, confidence, summary, deal_id,
  message:mail_messages(id, mailbox_id)` as const

/** Requests by mail in one state, the newest first. */
export const intakeQuery = (workspaceId: string, state: IntakeState) =>
  backendQuery(['sales-intake', workspaceId, state], () =>
    backendClient
      .from('hub_sales_intake')
      .select(listed)
      .eq('workspace_id', workspaceId)
      .eq('status', state)
      .order('received_at', { ascending: false })
      .order('id')
      .limit(200),
  )
/** One of them, whatever became of it. */
export const intakeMailQuery = (workspaceId: string, id: string) =>
  backendQuery(['sales-intake', workspaceId, 'one', id], () =>
    backendClient.from('hub_sales_intake').select(listed).eq('workspace_id', workspaceId).eq('id', id),
  )

/**
 * Follows the columns in `listed`; a new field has to be selected there first.
 */
export type IntakeMail = AnswerOf<typeof intakeQuery>[number]

/**
 * Kept apart from the list, which would otherwise carry up to 200 full texts.
 */
export const intakeTextQuery = (id: string) =>
  backendQuery(['sales-intake', 'text', id], () =>
    backendClient.from('hub_sales_intake').select('body_text').eq('id', id),
  )

/** How many wait for an answer. */
export const intakeCountQuery = (workspaceId: string) =>
  backendQuery(['sales-intake', workspaceId, 'count'], () =>
    backendClient.rpc('count_sales_intake', { p_workspace_id: workspaceId }),
  )
