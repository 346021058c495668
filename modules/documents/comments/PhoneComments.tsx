import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DesignComment } from '~/modules/create/services/comments/designComment'
import { ProjectComments } from '~/modules/create/services/comments/ProjectComments'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useObservable } from '~/shared/editor/observable'
import { Sheet } from '~/shared/ui/Sheet'
import { NewComment } from './NewComment'
import { useDocumentComments } from './useDocumentComments'

/** The comments on a document, in a sheet over the text. */
export function PhoneComments() {
  const { t } = useTranslation('review')
  const { editor, discussion } = useDocumentEditor()
  const { isOpen, selected, asked } = useObservable(discussion)
  const comments = useDocumentComments()
  if (!isOpen) return null
  const wordsOf = ({ elementId }: DesignComment) =>
    editor.view.dom.querySelector(`[data-passage-id='${CSS.escape(elementId ?? '')}']`)
  const open = comments.threads.find(
    ({ id, elementId }) => selected !== undefined && [id, elementId].includes(selected),
  )
  return (
    <Sheet
      side="bottom"
      isModal={false}
      title={t('comments', 'Comments')}
      onClose={() => discussion.set({ isOpen: false })}
    >
      <div className="h-[45dvh] overflow-y-auto">
        {asked ? (
          <NewComment asked={asked} comments={comments} />
        ) : (
          <ProjectComments
            comments={comments}
            selectedId={open?.id}
            placeOf={(thread) => wordsOf(thread)?.textContent?.slice(0, 40)}
            onSelect={(thread) => {
              discussion.set({ isOpen: true, selected: thread.id })
              wordsOf(thread)?.scrollIntoView({ block: 'center' })
            }}
          />
        )}
      </div>
    </Sheet>
  )
}
