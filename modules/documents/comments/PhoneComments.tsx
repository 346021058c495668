import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DesignComment } from '~/modules/create/services/comments/designComment'
import { ProjectComments } from '~/modules/create/services/comments/ProjectComments'
import { showPosition } from '~/modules/documents/pages/scrollToPosition'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useObservable } from '~/shared/editor/observable'
import { Sheet } from '~/shared/ui/Sheet'
import { passagesIn } from './discussion'
import { NewComment } from './NewComment'
import { useDocumentComments } from './useDocumentComments'

/** The comments on a document, in a sheet over the text. */
export function PhoneComments() {
  const { t } = useTranslation('review')
  const { editor, discussion } = useDocumentEditor()
  const { isOpen, selected, asked } = useObservable(discussion)
  const comments = useDocumentComments()
  if (!isOpen) return null
  const { doc } = editor.state
  const passages = passagesIn(doc)
  const wordsOf = ({ elementId = '' }: DesignComment) => {
    const words = passages.get(elementId)
    return words && doc.textBetween(words.from, words.to, ' ').slice(0, 40)
  }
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
            placeOf={wordsOf}
            onSelect={({ id, elementId = '' }) => {
              discussion.set({ isOpen: true, selected: id })
              const place = passagesIn(editor.state.doc).get(elementId)?.from
              if (place !== undefined) showPosition(editor, place + 1)
            }}
          />
        )}
      </div>
    </Sheet>
  )
}
