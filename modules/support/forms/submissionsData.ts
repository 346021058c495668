import { queryOptions, useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { rememberShown } from '~/packages/db/shownTables'
import { useTableRefresh } from '~/shared/live/useTableRefresh'

export const submissionsAtOnce = 50

async function readPage(formId: string, page: number, isSpam: boolean, signal: AbortSignal) {
  const first = page * submissionsAtOnce
  const all = backendClient
    .from('hub_form_submissions')
    .select('*, contact:hub_contacts(id, full_name), deal:hub_deals(deleted_at)', { count: 'exact' })
  const { data, count } = await rememberShown(['form-submissions'], all)
    .eq('form_id', formId)
    .is('is_spam', isSpam)
    .order('created_at', { ascending: false })
    .order('id')
    .range(first, first + submissionsAtOnce - 1)
    .abortSignal(signal)
    .throwOnError()
  return { submissions: data, total: count ?? data.length }
}

/** What came in by a form, the newest first. Advertising stands aside. */
export const submissionsQuery = (formId: string, page: number, isSpam = false) =>
  queryOptions({
    queryKey: ['form-submissions', formId, page, isSpam],
    queryFn: ({ signal }) => readPage(formId, page, isSpam, signal),
    placeholderData: (before, query) =>
      query?.queryKey[1] === formId && query.queryKey[3] === isSpam ? before : undefined,
  })

export const submissionQuery = (id: string) =>
  queryOptions({
    queryKey: ['form-submissions', 'one', id],
    queryFn: async ({ signal }) => {
      const all = backendClient
        .from('hub_form_submissions')
        .select('*, contact:hub_contacts(id, full_name), deal:hub_deals(deleted_at), form:hub_contact_forms(name)')
      const { data } = await rememberShown(['form-submissions'], all)
        .eq('id', id)
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      return data
    },
    enabled: id !== '',
  })

export type OpenedSubmission = Awaited<ReturnType<typeof readPage>>['submissions'][number]

/** Puts a submission aside as advertising, or takes it back. */
export function useJudgeSubmission() {
  const { t } = useTranslation('forms')
  const refreshTable = useTableRefresh()
  return useMutation({
    mutationFn: async ({ id, isSpam }: { id: string; isSpam: boolean }) => {
      await backendClient.rpc('judge_submission', { p_id: id, p_is_spam: isSpam }).throwOnError()
    },
    onSettled: () => refreshTable('hub_form_submissions'),
    meta: { failureTitle: t('notJudged', 'Your changes could not be saved') },
  })
}
