/*
 * Draws the bar above the editor: the way back, the name with its menu, the state of saving, undo
 * and redo, and at the end preview, export and sharing. Read-only designs get a short note in
 * place of saving and undoing. The export entries are made once and placed by the width of the
 * window, either in the menu of the name or behind a button of their own. Saving state and history
 * are observed, so the bar follows them without being told.
 */
import {
  ArrowLeft,
  ChevronDown,
  CloudAlert,
  CloudCheck,
  CloudOff,
  CloudUpload,
  Download,
  Play,
  Redo2,
  Undo2,
} from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { useObservable } from '~/modules/canvas/document/observable'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { Tooltip } from '~/shared/ui/Tooltip'
import { useCanvasEditor } from './CanvasEditorContext'
import { PagePreview } from './PagePreview'
import { ShareButton } from './ShareButton'
import { useExportEntries } from './useExportEntries'

/**
 * A `backHref` of null leaves a narrow gap where the arrow would be.
 */
type Props = {
  name: string
  backHref: string | null
  nameEntries: MenuEntry[]
}

/**
 * Icon and words tell how the saving stands, and the same element is the button that saves now. On
 * narrow screens the words remain for screen readers only.
 */
function SavedState() {
  const { t } = useTranslation('editor')
  const { design, saveDocument } = useCanvasEditor()
  const { isDirty, isSaving, saveError } = useObservable(design.persistence.state)
  // This only chooses the icon for a failed save; the words are the same online and offline.
  const isOffline = !navigator.onLine
  // The order decides, as several can be true together. A design that is dirty, has failed before
  // and is being saved again shows 'Saving…'; if that fails as well, 'Not saved yet' wins over
  // 'Unsaved changes'.
  const [Icon, words] = isSaving
    ? [CloudUpload, t('saved.saving', 'Saving…')]
    : saveError
      ? [isOffline ? CloudOff : CloudAlert, t('saved.notYet', 'Not saved yet')]
      : isDirty
        ? [CloudUpload, t('saved.unsaved', 'Unsaved changes')]
        : [CloudCheck, t('saved.saved', 'Saved')]
  // The error itself is readable in the tooltip, but not during a new try, when it may already be
  // out of date.
  return (
    <Tooltip text={saveError && !isSaving ? saveError : t('saved.saveNow', 'Save now')} shortcut="⌘S">
      <button
        type="button"
        onClick={() => void saveDocument('manual')}
        className="touch-target relative flex shrink-0 items-center gap-1.5 rounded-md px-1 text-xs text-muted-foreground hover:text-foreground"
      >
        <Icon size={14} aria-hidden />
        <output className="max-md:sr-only">{words}</output>
      </button>
    </Tooltip>
  )
}

export function TopBar({ name, backHref, nameEntries }: Props) {
  const { t } = useTranslation('editor')
  const { design, isGuest } = useCanvasEditor()
  // These are the names of the steps and not functions. An empty one means there is nothing to
  // undo or redo, which disables the button; otherwise the name goes into its label.
  const { undo, redo } = useObservable(design.history)
  // The same test, turned round, governs the menu entry and the button below, so export is never
  // offered in both places.
  const isWide = useMatchMedia('(min-width: 768px)')
  const exportEntries = useExportEntries(name)
  const exportWords = t('canvasStyleEditor.export', 'Export')
  // On wide windows, or with nothing to export, this is false and not an entry.
  const exporting: MenuEntry = !isWide &&
    exportEntries.length > 0 && { label: exportWords, icon: Download, entries: exportEntries }
  // The false from above may stand in this list, so whether there is a menu is asked with
  // `some(Boolean)` and not by length. With no real entry the name is plain text.
  const entries = [exporting, ...nameEntries]
  // Mounting the preview only while it is open lets it begin at the page the editor shows at that
  // moment.
  const [isPreviewing, setPreviewing] = useState(false)
  return (
    <header className="on-ink flex h-topbar shrink-0 items-center gap-1 pe-2">
      {backHref ? (
        <Link
          to={backHref}
          aria-label={t('topBar.back', 'Back to projects')}
          className="flex w-rail shrink-0 justify-center text-muted-foreground hover:text-foreground"
        >
          <ArrowLeft size={18} className="rtl:-scale-x-100" aria-hidden />
        </Link>
      ) : (
        <span className="w-2 shrink-0" />
      )}
      {entries.some(Boolean) ? (
        <DropdownMenu
          align="start"
          entries={entries}
          trigger={
            <button
              type="button"
              className="flex h-8 min-w-0 items-center gap-2 rounded-md px-2 text-sm font-medium hover:bg-hover"
            >
              <span className="truncate">{name}</span>
              <ChevronDown size={14} className="shrink-0 text-muted-foreground" aria-hidden />
            </button>
          }
        />
      ) : (
        <span className="truncate px-2 text-sm font-medium">{name}</span>
      )}
      {design.isReadOnly ? (
        <span className="px-1 text-xs text-muted-foreground">{t('topBar.viewing', 'You can look, not change')}</span>
      ) : (
        <>
          <SavedState />
          <span className="mx-1.5 hidden h-5 w-px bg-border md:block" />
          <IconButton
            icon={Undo2}
            label={undo ? t('topBar.undoNamed', 'Undo: {{name}}', { name: undo }) : t('topBar.undo', 'Undo')}
            shortcut="⌘Z"
            disabled={!undo}
            onClick={design.undo}
          />
          <IconButton
            icon={Redo2}
            label={redo ? t('topBar.redoNamed', 'Redo: {{name}}', { name: redo }) : t('topBar.redo', 'Redo')}
            shortcut="⌘⇧Z"
            disabled={!redo}
            onClick={design.redo}
          />
        </>
      )}
      <span className="flex-1" />
      <IconButton icon={Play} label={t('topBar.preview', 'Preview')} onClick={() => setPreviewing(true)} />
      {isWide && exportEntries.length > 0 && (
        <DropdownMenu entries={exportEntries} trigger={<Button>{exportWords}</Button>} />
      )}
      {!design.isReadOnly && !isGuest && <ShareButton name={name} />}
      {isPreviewing && <PagePreview onClose={() => setPreviewing(false)} />}
    </header>
  )
}
