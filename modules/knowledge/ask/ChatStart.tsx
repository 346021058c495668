/*
 * Fills the chat before a first question in one of two forms, chosen by the sum of `known` over
 * the document counts. Above zero it invites a question and tells how many documents answers come
 * from; at zero it says that there is nothing to answer from yet. Both forms carry the same link
 * to the same address, worded to suit the case.
 */
import { useQuery } from '@tanstack/react-query'
import { Library, Sparkles } from 'lucide-react'
import { documentCountsQuery } from '~/modules/knowledge/services/documentCounts'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { EmptyState } from '~/shared/ui/EmptyState'
import { TextLink } from '~/shared/ui/TextLink'

/** Before the first question: what answers come from, and how to add to it. */
export function ChatStart() {
  const { t } = useTranslation('brain')
  const { data } = useQuery(documentCountsQuery(useWorkspaceId()))
  // Without counts, be it while they load or after a failed load, nothing is drawn, so that nobody
  // reads "nothing to answer from" before the number is known.
  if (!data) return null
  // Counts of 2, 0 and 3 give 5; an empty list gives 0 and with it the second form.
  const known = data.reduce((sum, one) => sum + one.known, 0)
  const addresses = (
    <TextLink size="sm" to="/intelligence/kb">
      {known > 0 ? t('seeDocuments', 'See the documents') : t('addDocuments', 'Add documents')}
    </TextLink>
  )
  return known > 0 ? (
    <EmptyState
      icon={Sparkles}
      title={t('start', 'What would you like to know?')}
      text={t('startText', {
        defaultValue_one: 'Answers come from the one document that the AI knows, and say so.',
        defaultValue_other: 'Answers come from the {{count}} documents that the AI knows, and say which ones.',
        count: known,
      })}
      actions={addresses}
    />
  ) : (
    <EmptyState
      icon={Library}
      title={t('noDocuments', 'There is nothing to answer from yet')}
      text={t('noDocumentsText', 'Add files under Knowledge or write pages in the wiki, then ask about them here.')}
      actions={addresses}
    />
  )
}
