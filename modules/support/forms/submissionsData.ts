import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

export const submissionsAtOnce = 50

async function readPage(formId: string, page: number, signal: AbortSignal) {
  const first = page * submissionsAtOnce
  const { data, count } = await backendClient
    .from('hub_form_submissions')
    .select('*, contact:hub_contacts(id, full_name), deal:hub_deals(deleted_at)', { count: 'exact' })
    .eq('form_id', formId)
    .order('created_at', { ascending: false })
    .order('id')
    .range(first, first + submissionsAtOnce - 1)
    .abortSignal(signal)
    .throwOnError()
  return { submissions: data, total: count ?? data.length }
}

/** What came in by a form, the newest first. */
export const submissionsQuery = (formId: string, page: number) =>
  queryOptions({
    queryKey: ['form-submissions', formId, page],
    queryFn: ({ signal }) => readPage(formId, page, signal),
    placeholderData: (before, query) => (query?.queryKey[1] === formId ? before : undefined),
  })

export const submissionQuery = (id: string) =>
  queryOptions({
    queryKey: ['form-submissions', 'one', id],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('hub_form_submissions')
        .select('*, contact:hub_contacts(id, full_name), deal:hub_deals(deleted_at), form:hub_contact_forms(name)')
        .eq('id', id)
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      return data
    },
    enabled: id !== '',
  })

export type OpenedSubmission = Awaited<ReturnType<typeof readPage>>['submissions'][number]
