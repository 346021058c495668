/*
 * Shows the one dialog that the shared `dialog` observable names, or nothing while it is
 * undefined. Other parts open a dialog by setting its kind, and closing sets the observable back
 * to undefined. Because a single value holds the state, two of these dialogs cannot be open
 * together.
 */
import { Suspense } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useObservable } from '~/shared/editor/observable'
import { useWaitingFile } from '~/modules/sheets/files/useWaitingFile'
import { useSheetEditor } from './SheetEditorContext'

const RulesDialog = lazyPart(() => import('~/modules/sheets/rules/RulesDialog').then((file) => file.RulesDialog))
const ImportDialog = lazyPart(() => import('~/modules/sheets/files/ImportDialog').then((file) => file.ImportDialog))
const SourceDialog = lazyPart(() => import('~/modules/sheets/files/SourceDialog').then((file) => file.SourceDialog))
const ExportDialog = lazyPart(() => import('~/modules/sheets/export/ExportDialog').then((file) => file.ExportDialog))
const TemplateGallery = lazyPart(() =>
  import('~/modules/sheets/templates/TemplateGallery').then((file) => file.TemplateGallery),
)
const SaveTemplateDialog = lazyPart(() =>
  import('~/modules/sheets/templates/SaveTemplateDialog').then((file) => file.SaveTemplateDialog),
)

/** The dialogs of the editor, each fetched when it opens. */
export function SheetDialogs({ name }: { name: string }) {
  const { dialog } = useSheetEditor()
  const open = useObservable(dialog)
  // Has to stand before the early return: hooks must run in the same order on every render, also
  // while no dialog is open.
  useWaitingFile()
  const close = () => dialog.set(undefined)
  if (!open) return null
  // Import has two steps under one kind. Without a pending file the source dialog is shown; what
  // it finds is set as `pending`, and the next render puts the import dialog in its place.
  return (
    <Suspense>
      {open.kind === 'rules' && <RulesDialog onClose={close} />}
      {open.kind === 'templates' && <TemplateGallery onClose={close} />}
      {open.kind === 'saveTemplate' && <SaveTemplateDialog name={name} onClose={close} />}
      {open.kind === 'export' && <ExportDialog name={name} onClose={close} />}
      {open.kind === 'import' && open.pending && <ImportDialog pending={open.pending} onClose={close} />}
      {open.kind === 'import' && !open.pending && (
        <SourceDialog onFound={(pending) => dialog.set({ kind: 'import', pending })} onClose={close} />
      )}
    </Suspense>
  )
}
