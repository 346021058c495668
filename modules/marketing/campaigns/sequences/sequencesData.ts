/*
 * Reads sequences, their progress and their enrollments from the backend, and writes changes
 * through its stored functions. A stored row is turned into the editable shape on the way in, and
 * saving turns it back, with waits changed between minutes and an amount with a unit. The query
 * names are shared with the code that refreshes them after a change, so a new query about
 * sequences has to begin with one of them. Writes throw when the backend reports an error, and
 * callers depend on that to notice a failure.
 */
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { criteriaOf } from '~/shared/records/filters'
import { inOrder, listPageQuery } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { recordQuery } from '~/shared/records/recordQuery'
import { delayMinutes, delayOf, sequenceList, type Sequence, type SequenceStatus } from './sequences'

/** Everything that shows sequences. */
export const sequenceQueries = ['email-sequences', 'sequence-enrollments']

export const sequencesPageQuery = (workspaceId: string, state: ListState) =>
  listPageQuery('email-sequences', workspaceId, state, () => {
    // The filters are matched inside the database function, so they travel as one JSON text beside
    // the search words.
    const wanted = {
      p_workspace_id: workspaceId,
      p_search: state.search,
      p_criteria: JSON.stringify(criteriaOf(sequenceList.filters, state.filters)),
    }
    // Called by GET since it only reads, and the exact count gives the number of all matches, not
    // just of the rows on this page.
    const found = backendClient.rpc('filter_email_sequences', wanted, { get: true, count: 'exact' })
    return inOrder(
      found.select(
        'id, name, status, trigger_type, step_count, enrolled_count, created_at, created_by, list:contact_segments(id, name)',
      ),
      state.sort,
    )
  })

export type ListedSequence = AnswerOf<typeof sequencesPageQuery>['data'][number]

/**
 * The mails are sorted by position because the rest of the code takes their order in the array as
 * the order of sending.
 */
export const sequenceQuery = (workspaceId: string, id: string) =>
  recordQuery('email-sequences', workspaceId, id, () =>
    backendClient
      .from('hub_email_sequences')
      .select('*, list:contact_segments(id, name), steps:hub_sequence_steps(*)')
      .order('position', { referencedTable: 'steps' }),
  )

export type StoredSequence = NonNullable<AnswerOf<typeof sequenceQuery>>

/**
 * Narrows free text columns to the values the builder knows: a trigger other than "manual" reads
 * as "list_added", and a body format other than "html" reads as "text". A wait of 2880 minutes
 * arrives as 2 days.
 */
export const sequenceOf = ({ steps, ...stored }: StoredSequence): Sequence => ({
  name: stored.name,
  description: stored.description ?? '',
  trigger: stored.trigger_type === 'manual' ? 'manual' : 'list_added',
  list: stored.list_id,
  mailbox: stored.from_email,
  steps: steps.map((step) => ({
    id: step.id,
    name: step.name,
    ...delayOf(step.delay_minutes),
    subject: step.subject,
    body: step.body,
    bodyFormat: step.body_format === 'html' ? 'html' : 'text',
    jsonContent: step.json_content,
  })),
})

/** How many got each mail, wait for it, and have it ahead. */
export const progressQuery = (id: string) =>
  backendQuery(['sequence-enrollments', 'progress', id], () =>
    backendClient.rpc('sequence_progress', { p_sequence_id: id }, { get: true }),
  )
/**
 * One entry of the progress answer, typed from the query so that it follows the database function.
 */
export type StepProgress = AnswerOf<typeof progressQuery>[number]

/** How many people stand on a list that keeps itself by conditions. */
export async function countListed(workspaceId: string, listId: string): Promise<number> {
  // Uses the same kind of criteria as a contact filter, here with the list as the only condition.
  const wanted = { p_workspace_id: workspaceId, p_criteria: JSON.stringify({ lists: ['in_any', listId] }) }
  // Asks for the count alone, so no contacts are transferred however long the list is.
  const found = backendClient.rpc('filter_contacts', wanted, { head: true, count: 'exact' })
  return (await found.throwOnError()).count ?? 0
}

/** Who is in a sequence, the latest first. */
export const enrollmentsQuery = (workspaceId: string, sequenceId: string) =>
  backendQuery(['sequence-enrollments', workspaceId, sequenceId], () =>
    backendClient
      .from('hub_sequence_enrollments')
      .select('*, contact:hub_contacts(first_name, last_name, email)')
      .eq('workspace_id', workspaceId)
      .eq('sequence_id', sequenceId)
      .order('created_at', { ascending: false })
      .order('id')
      .limit(500),
  )

/**
 * One person's run through the sequence, with the contact's name and address joined in. Ties in
 * the creation time are broken by id, which keeps the order steady between loads.
 */
export type Enrollment = AnswerOf<typeof enrollmentsQuery>[number]

/**
 * The revision is the one the edits began from, and 0 for a sequence that has not been stored yet.
 */
type Save = { id: string; workspaceId: string; revision: number; sequence: Sequence; status: SequenceStatus }

/** Stores a sequence with its mails, and answers its new revision. */
export async function saveSequence({ id, workspaceId, revision, sequence, status }: Save): Promise<number> {
  const { name, description, trigger, list, mailbox, steps } = sequence
  const row = { id, revision, name, description, status, trigger_type: trigger, list_id: list, from_email: mailbox }
  // No position is sent, so the order of this array is all that tells the order of the mails. Each
  // wait is folded back into minutes, for example 3 days into 4320.
  const mails = steps.map((step) => ({
    id: step.id,
    name: step.name,
    delay_minutes: delayMinutes(step),
    subject: step.subject,
    body: step.body,
    body_format: step.bodyFormat,
    json_content: step.jsonContent,
  }))
  const sent = { p_workspace_id: workspaceId, p_sequence: row, p_steps: mails }
  return (await backendClient.rpc('save_sequence', sent).throwOnError()).data
}

export async function pauseSequence(id: string): Promise<void> {
  // Sends only the id, so changes that are still unsaved in the builder are not stored by pausing.
  await backendClient.rpc('pause_sequence', { p_sequence_id: id }).throwOnError()
}

/** Answers how many were not in it before. */
export async function addToSequence(id: string, contactIds: string[]): Promise<number> {
  const sent = { p_sequence_id: id, p_contact_ids: contactIds }
  return (await backendClient.rpc('add_to_sequence', sent).throwOnError()).data
}

export async function stopSeries(id: string): Promise<void> {
  // Takes the id of an enrollment, not of the sequence: it ends the series for one person.
  await backendClient.rpc('stop_series', { p_enrollment_id: id }).throwOnError()
}
