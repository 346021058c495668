import { CopyCheck, Ellipsis, FileText, Image, Presentation } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { SelectionActions } from '~/modules/canvas/editor/selectionActions'
import { useSelectionMenu } from '~/modules/canvas/editor/useSelectionMenu'
import { usePart } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { MenuSheet } from '~/shared/ui/MenuSheet'
import { useMobileImportHandlers } from './useMobileImportHandlers'

type Props = { actions: SelectionActions; saveForReuse: () => void }

/** What a right click offers, and what is read from files. */
function PhoneMenuSheet({ title, actions, saveForReuse, onClose }: Props & { title: string; onClose: () => void }) {
  const { t } = useTranslation('editor')
  const { design, designPermissions, isEndless } = useCanvasEditor()
  const entries = useSelectionMenu(actions, saveForReuse)
  const { handleMobilePDFImport, handleMobilePPTXImport, handleMobileImageImport } = useMobileImportHandlers()
  const imports: MenuEntry[] = [
    'line',
    { label: t('phone.importPicture', 'New page from an image'), icon: Image, onSelect: handleMobileImageImport },
    { label: t('phone.importPptx', 'Import PowerPoint'), icon: Presentation, onSelect: handleMobilePPTXImport },
    { label: t('phone.importPdf', 'Import PDF'), icon: FileText, onSelect: handleMobilePDFImport },
  ]
  const choosing: MenuEntry = !design.isReadOnly && {
    label: t('phone.chooseSeveral', 'Choose several'),
    icon: CopyCheck,
    onSelect: () => design.update({ isAdding: true }),
  }
  const all = [choosing, 'line' as const, ...entries, ...(designPermissions.canAddPage && !isEndless ? imports : [])]
  return <MenuSheet title={title} entries={all} onClose={onClose} />
}

/** The menu of the selection where there is no mouse. */
export function PhoneMenu(props: Props) {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const isAdding = usePart(design.state, (now) => now.isAdding)
  const count = usePart(design.state, ({ selectedIds }) => selectedIds.length)
  const [isOpen, setOpen] = useState(false)
  const label = t('phone.more', 'More')
  return (
    <>
      <div className="absolute end-3 top-3 flex items-center rounded-md border bg-card shadow-sm lg:hidden">
        {isAdding && (
          <Button variant="ghost" onClick={() => design.update({ isAdding: undefined })}>
            {t('phone.chosen', '{{count}} chosen, done', { count })}
          </Button>
        )}
        <IconButton icon={Ellipsis} label={label} onClick={() => setOpen(true)} />
      </div>
      {isOpen && <PhoneMenuSheet {...props} title={label} onClose={() => setOpen(false)} />}
    </>
  )
}
