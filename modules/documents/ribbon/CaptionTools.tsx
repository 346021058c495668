import { Captions, CornerDownRight, ListOrdered, RefreshCw } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { finderOf } from '~/modules/documents/schema/findNodes'
import { refreshReferences } from '~/modules/documents/schema/references/keepCurrent'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { showToast } from '~/shared/ui/showToast'
import { useTextPart } from '~/shared/writing/editor/textState'
import { RibbonButton } from './RibbonButton'
import { RibbonGroup } from './RibbonGroup'

const tablesOfFigures = finderOf('tableOfFigures')

/** Numbered names of pictures and tables, and what refers to them. */
export function CaptionTools() {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const hasTable = useTextPart(editor, ({ doc }) => tablesOfFigures(doc).length > 0)
  const { dialog } = editor.storage.references
  return (
    <RibbonGroup label={t('ribbon.section.captions', 'Captions')} folded={{ icon: Captions, below: 'large' }}>
      <RibbonButton
        icon={Captions}
        label={t('ribbon.insertCaption', 'Insert Caption')}
        onClick={() => dialog.set({ kind: 'caption' })}
      />
      <RibbonButton
        icon={ListOrdered}
        label={t('ribbon.tableOfFigures', 'Table of Figures')}
        title={t('ribbon.insertTableOfFigures', 'Insert Table of Figures')}
        onClick={() => dialog.set({ kind: 'tableOfFigures' })}
      />
      <RibbonButton
        icon={RefreshCw}
        label={t('ribbon.updateTable', 'Update Table')}
        disabled={!hasTable}
        onClick={() => {
          refreshReferences(editor)
          showToast({ title: t('caption.tableOfFiguresUpdated', 'Table of figures updated') })
        }}
      />
      <RibbonButton
        icon={CornerDownRight}
        label={t('ribbon.crossReference', 'Cross-reference')}
        onClick={() => dialog.set({ kind: 'crossReference' })}
      />
    </RibbonGroup>
  )
}
