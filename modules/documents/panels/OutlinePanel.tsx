import { ListTree } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { createPageNumberLookup } from '~/modules/documents/pages/pageBreaks'
import { scrollEditorToPosition } from '~/modules/documents/pages/scrollToPosition'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useObservable } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { useTextPart } from '~/shared/writing/editor/textState'
import { outlineOf } from './outline'

/** The chapters, with the way to each. The one in which the caret stands is marked. */
export function OutlinePanel() {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const entries = useTextPart(editor, ({ doc }) => outlineOf(doc))
  const current = useTextPart(editor, ({ doc, selection }) =>
    outlineOf(doc).findLastIndex(({ position }) => position <= selection.from),
  )
  // Pages are counted after the text has found its place on them.
  useObservable(editor.storage.pageBreakSpacer.pages)
  const pageOf = createPageNumberLookup(editor)
  if (!entries.length) {
    return (
      <EmptyState
        size="panel"
        icon={ListTree}
        title={t('outline.empty', 'No headings yet')}
        text={t('outline.use', 'Lines in a heading style appear here and take you to their place')}
      />
    )
  }
  return (
    <nav aria-label={t('outline.title', 'Outline')} className="min-h-0 flex-1 overflow-y-auto px-2 pb-4">
      {entries.map(({ id, level, words, position }, index) => (
        <button
          key={`${id} ${index}`}
          type="button"
          aria-current={index === current ? 'location' : undefined}
          onClick={() => scrollEditorToPosition(editor, position + 1)}
          style={{ paddingInlineStart: level * 16 - 8 }}
          className={classes(
            'ring-inset-focus flex min-h-8 w-full items-center gap-3 rounded-md py-1 pe-2.5 text-start text-sm hover:bg-hover',
            level > 1 && 'text-muted-foreground',
            'aria-[current]:bg-primary-soft aria-[current]:font-medium aria-[current]:text-primary-text',
          )}
        >
          <span className="line-clamp-2 min-w-0 flex-1">{words}</span>
          <span className="tnum text-xs text-subtle-foreground">{pageOf(position) || null}</span>
        </button>
      ))}
    </nav>
  )
}
