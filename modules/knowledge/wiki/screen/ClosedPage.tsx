/*
 * Offers a way out for text that can no longer be stored where it was written. One click creates a
 * new page under the present title, copies the open page into it, drops the old session and goes
 * to the copy, in that order.
 */
import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { Button } from '~/shared/ui/Button'
import { copyToPage } from '~/modules/knowledge/wiki/page/copyToPage'
import type { PageSession } from '~/modules/knowledge/wiki/page/pageSession'
import { pageAddress } from '~/modules/knowledge/wiki/pages'
import { useKnowledgePages } from '~/modules/knowledge/wiki/useKnowledgePages'

/** Above the text of a page that was deleted while somebody was writing in it: the text can go on elsewhere. */
export function ClosedPage({ session }: { session: PageSession }) {
  const { t } = useTranslation('kb')
  const navigate = useNavigate()
  const { createPage } = useKnowledgePages()
  // If creating or copying fails, onSuccess does not run: the session is kept and the person stays
  // on this page with their text.
  const keep = useMutation({
    mutationFn: async () => {
      const copy = await createPage({ title: session.page.title.get() })
      await copyToPage(session.page, copy.id)
      return copy
    },
    onSuccess: ({ id }) => {
      // The old session may go only now that the copy is complete. Leaving comes last, as the text
      // on the screen belongs to that session.
      session.discard()
      return navigate(pageAddress(id))
    },
    meta: { failureTitle: t('wiki.notCreated', 'The page could not be created') },
  })
  return (
    <div
      role="alert"
      className="flex flex-wrap items-center gap-3 border-b bg-amber-soft px-4 py-2 text-sm text-amber-text md:px-6"
    >
      <span className="flex-1">
        {t(
          'wiki.closedMeanwhile',
          'This page was deleted or closed to you. What you have just written can’t be saved here.',
        )}
      </span>
      <Button size="sm" loading={keep.isPending} onClick={() => keep.mutate()}>
        {t('wiki.keepAsNew', 'Keep as a new page')}
      </Button>
    </div>
  )
}
