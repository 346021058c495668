import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useFollowedPlace } from '~/modules/documents/screen/useFollowedPlace'
import { insertCitation } from '~/modules/documents/schema/references/insertReferences'
import type { ReferenceDialog } from '~/modules/documents/schema/references/keepCurrent'
import { CaptionDialog } from './CaptionDialog'
import { CitationOptionsDialog } from './CitationOptionsDialog'
import { CrossReferenceDialog } from './CrossReferenceDialog'
import { SourceDialog } from './SourceDialog'
import { SourceManagerDialog } from './SourceManagerDialog'
import { TableOfFiguresDialog } from './TableOfFiguresDialog'
import { type CitationState, useCitationState } from './useCitationState'

/** The dialogs for sources, captions and references, of which the text opens one at a time. */
export function CitationManagerDialogs() {
  const { editor, isGuest } = useDocumentEditor()
  const state = useCitationState()
  const { dialog, closeDialog, sources, masterSources } = state
  if (dialog?.kind === 'caption') return <CaptionDialog onClose={closeDialog} />
  if (dialog?.kind === 'tableOfFigures') return <TableOfFiguresDialog blockId={dialog.blockId} onClose={closeDialog} />
  if (dialog?.kind === 'crossReference') return <CrossReferenceDialog onClose={closeDialog} />
  if (dialog?.kind === 'manage') return <SourceManagerDialog state={state} canShare={!isGuest} />
  if (dialog?.kind === 'editCitation') return <CitationOptions state={state} dialog={dialog} />
  if (dialog?.kind !== 'source') return null
  const { source, target = 'current', isManaging, thenCite } = dialog
  const leave = () => (isManaging ? editor.storage.references.dialog.set({ kind: 'manage' }) : closeDialog())
  return (
    <SourceDialog
      source={source}
      takenTags={[...sources, ...masterSources].map(({ tag }) => tag)}
      canShare={!isGuest && target === 'current'}
      isSaving={state.isSaving}
      onSave={(next, extra) => {
        const finish = () => {
          leave()
          if (thenCite) insertCitation(editor, next.tag)
        }
        // What is refused was told already, and stays in the fields.
        void state.saveSource(next, target, { ...extra, before: source?.tag }).then(finish, () => undefined)
      }}
      onCancel={leave}
    />
  )
}

type OptionsProps = { state: CitationState; dialog: Extract<ReferenceDialog, { kind: 'editCitation' }> }

function CitationOptions({ state, dialog }: OptionsProps) {
  const { editor } = useDocumentEditor()
  // Somebody may type above it meanwhile.
  const place = useFollowedPlace(editor, dialog.pos)
  return (
    <CitationOptionsDialog
      source={state.sources.find(({ tag }) => tag === dialog.tag)}
      style={state.style}
      options={dialog.options}
      onApply={(options) => {
        state.closeDialog()
        state.applyCitationOptions(place.current, options)
      }}
      onCancel={state.closeDialog}
    />
  )
}
