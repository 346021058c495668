import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { findTableOfFigures, normalizeTableOfFiguresAttrs } from '~/modules/documents/schema/references/figures'
import { insertListing } from '~/modules/documents/schema/references/insertReferences'
import { refreshReferences } from '~/modules/documents/schema/references/keepCurrent'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { useCaptionLabels } from './useCaptionLabels'

type Props = {
  /** The table to change; nothing for a new one. */
  blockId?: string
  onClose: () => void
}

/** Lists all captions of one kind with their pages. */
export function TableOfFiguresDialog({ blockId, onClose }: Props) {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const labels = useCaptionLabels()
  const [draft, setDraft] = useState(
    () =>
      findTableOfFigures(editor.state.doc, { blockId })?.attrs ??
      normalizeTableOfFiguresAttrs({ label: labels[0], title: t('caption.figures', 'Figures') }),
  )
  const save = () => {
    onClose()
    const found = findTableOfFigures(editor.state.doc, { blockId })
    const { blockId: _, entries: __, ...attrs } = draft
    if (!found) return insertListing(editor, 'tableOfFigures', attrs)
    const { tr } = editor.state
    for (const [name, value] of Object.entries(attrs)) tr.setNodeAttribute(found.pos, name, value)
    editor.view.dispatch(tr)
    return refreshReferences(editor)
  }
  return (
    <Dialog
      title={
        blockId
          ? t('caption.changeTable', 'Change table of figures')
          : t('ribbon.insertTableOfFigures', 'Insert Table of Figures')
      }
      size="sm"
      onClose={onClose}
      action={{
        label: blockId ? t('caption.saveTable', 'Change table') : t('caption.insertTable', 'Insert table'),
        onClick: save,
      }}
    >
      <div className="grid gap-4">
        <Select
          label={t('caption.listed', 'Lists captions of the kind')}
          value={draft.label}
          onChange={(label) => setDraft({ ...draft, label })}
          options={labels.map((value) => ({ value, label: value }))}
        />
        <TextField
          label={t('caption.tableTitle', 'Title')}
          value={draft.title}
          onChange={(title) => setDraft({ ...draft, title })}
        />
        <Checkbox
          label={t('caption.withNumber', 'With kind and number')}
          value={draft.includeLabelAndNumber}
          onChange={(includeLabelAndNumber) => setDraft({ ...draft, includeLabelAndNumber })}
        />
        <Checkbox
          label={t('caption.withPages', 'With page numbers')}
          value={draft.showPageNumbers}
          onChange={(showPageNumbers) => setDraft({ ...draft, showPageNumbers })}
        />
        {draft.showPageNumbers && (
          <>
            <Checkbox
              label={t('caption.pagesAtMargin', 'Page numbers at the margin')}
              value={draft.rightAlignPageNumbers}
              onChange={(rightAlignPageNumbers) => setDraft({ ...draft, rightAlignPageNumbers })}
            />
            <Checkbox
              label={t('caption.dots', 'Dots before them')}
              value={draft.leader === 'dots'}
              onChange={(isDotted) => setDraft({ ...draft, leader: isDotted ? 'dots' : 'none' })}
            />
          </>
        )}
      </div>
    </Dialog>
  )
}
