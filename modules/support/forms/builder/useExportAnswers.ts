/*
 * Fetches a form's answers when the mutation runs, lays them out through answerTable and hands the
 * rows to saveCsv. The questions come from the editor and from the published versions, so answers
 * to a question removed since publishing still get a column.
 */
import { useMutation } from '@tanstack/react-query'
import { answerTable } from '~/modules/support/forms/answerTable'
import { useContactFormVersions } from '~/modules/support/forms/formsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { saveCsv } from '~/shared/records/csv'
import { useFormEditor } from './formEditor'

/** Saves all answers as a table, in which people count and sort them. */
export function useExportAnswers() {
  const { t } = useTranslation('forms')
  const { id, content } = useFormEditor()
  const { data: versions = [] } = useContactFormVersions(id)
  return useMutation({
    mutationFn: async () => {
      // Two rows may share a created_at; the id then settles their order.
      const answers = await fetchAllRows(() =>
        backendClient
          .from('hub_form_submissions')
          .select('created_at, data')
          .eq('form_id', id)
          .is('is_spam', false)
          .order('created_at', { ascending: false })
          .order('id'),
      )
      const { name, fields } = content.get()
      // The editor's fields come first, then the versions from newest to oldest: where a key
      // occurs twice, answerTable keeps the first label.
      const questions = [fields, ...versions.map((version) => version.fields)].flat()
      const words = { sentAt: t('sentAt', 'Sent'), yes: t('yes', 'Yes') }
      await saveCsv(name.trim() || t('submissions', 'Answers'), answerTable(answers, questions, words))
    },
    meta: { failureTitle: t('notExported', 'The answers could not be exported') },
  })
}
