import { CopyCheck, Ellipsis, FileText, Image, Presentation } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useCanvasEditor, useEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { isItem, type MenuEntry, shownEntries } from '~/shared/ui/menuEntries'
import { Sheet } from '~/shared/ui/Sheet'
import { MenuRow } from './MenuRow'
import { useMobileImportHandlers } from './useMobileImportHandlers'

/** What a right click offers, and what is read from files, where there is no mouse. */
export function PhoneMenu({ entries }: { entries: MenuEntry[] }) {
  const { t } = useTranslation('editor')
  const { design, designPermissions } = useCanvasEditor()
  const { selectedIds, isAdding } = useEditorState()
  const [isOpen, setOpen] = useState(false)
  const { handleMobilePDFImport, handleMobilePPTXImport, handleMobileImageImport } = useMobileImportHandlers()
  const imports: MenuEntry[] = [
    'line',
    { label: t('phone.importPicture', 'New page from a picture'), icon: Image, onSelect: handleMobileImageImport },
    { label: t('phone.importPptx', 'Import PowerPoint'), icon: Presentation, onSelect: handleMobilePPTXImport },
    { label: t('phone.importPdf', 'Import PDF'), icon: FileText, onSelect: handleMobilePDFImport },
  ]
  const choosing: MenuEntry = !design.isReadOnly && {
    label: t('phone.chooseSeveral', 'Choose several'),
    icon: CopyCheck,
    onSelect: () => design.update({ isAdding: true }),
  }
  const flat = entries.flatMap((entry) => (isItem(entry) ? (entry.entries ?? entry) : entry))
  const shown = shownEntries([choosing, 'line', ...flat, ...(designPermissions.canAddPage ? imports : [])])
  const label = t('phone.more', 'More')
  return (
    <>
      <div className="absolute end-3 top-3 flex items-center rounded-md border bg-card shadow-sm lg:hidden">
        {isAdding && (
          <Button variant="ghost" onClick={() => design.update({ isAdding: undefined })}>
            {t('phone.chosen', '{{count}} chosen, done', { count: selectedIds.length })}
          </Button>
        )}
        <IconButton icon={Ellipsis} label={label} onClick={() => setOpen(true)} />
      </div>
      {isOpen && (
        <Sheet side="bottom" title={label} onClose={() => setOpen(false)}>
          <div className="py-1">
            {shown.map((entry, index) =>
              isItem(entry) ? (
                <MenuRow
                  key={entry.label}
                  icon={entry.icon}
                  label={entry.label}
                  disabled={entry.disabled}
                  variant={entry.danger ? 'destructive' : 'default'}
                  onClick={() => {
                    setOpen(false)
                    entry.onSelect?.()
                  }}
                />
              ) : (
                <hr key={index} className="my-1" />
              ),
            )}
          </div>
        </Sheet>
      )}
    </>
  )
}
