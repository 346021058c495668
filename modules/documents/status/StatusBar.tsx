import { useTranslation } from '~/packages/core/languages/useTranslation'
import { createPageNumberLookup } from '~/modules/documents/pages/pageBreaks'
import { countWordsOf } from '~/modules/documents/body/writeText'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useObservable } from '~/shared/editor/observable'
import { useTextPart } from '~/shared/writing/editor/textState'
import { SaveStatusIndicator } from './SaveStatusIndicator'
import { WordGoal } from './WordGoal'
import { ZoomControl } from '~/shared/editor/frame/ZoomControl'

type Props = { zoom: number; onZoomChange: (percent: number) => void }

/** Along the lower edge: where the caret stands, how much is written, how large it shows. */
export function StatusBar({ zoom, onZoomChange }: Props) {
  const { t } = useTranslation('editor')
  const { editor, session, isReadOnly } = useDocumentEditor()
  const { count } = useObservable(editor.storage.pageBreakSpacer.pages)
  const page = useTextPart(editor, ({ selection }) => createPageNumberLookup(editor)(selection.from))
  const words = useTextPart(editor, ({ doc }) => countWordsOf(doc))
  return (
    <footer className="flex h-7 shrink-0 items-center gap-4 border-t bg-background ps-4 pe-2 text-xs text-muted-foreground">
      <span className="tnum">
        {t('status.page', 'Page {{page}} of {{count}}', { page: Math.min(Math.max(page, 1), count), count })}
      </span>
      <WordGoal words={words} />
      {!isReadOnly && <SaveStatusIndicator session={session} />}
      <span className="flex-1" />
      <ZoomControl zoom={zoom} onZoomChange={onZoomChange} />
    </footer>
  )
}
