/*
 * Gathers the keyboard shortcuts into one list of names and keys for `ToolsDialog`. The fixed ones
 * are written out here in two groups, and those of the tools come from `toolsFor`, which is given
 * the editor. The keys are only text to be read: changing one here does not change what the key
 * does.
 */
import { ToolsDialog } from '~/modules/create/services/help/ToolsDialog'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from './CanvasEditorContext'
import { toolsFor } from './toolbar/toolGroups'

/** All keys of the editor. */
export function ShortcutsDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  // These change nothing in the design, so viewers see them too.
  const looking: [string, string][] = [
    [t('keyboard.selectAll', 'Select all'), '⌘A'],
    [t('keyboard.find', 'Find'), '⌘F'],
    [t('keyboard.zoomIn', 'Zoom in'), '⌘+'],
    [t('keyboard.zoomOut', 'Zoom out'), '⌘-'],
    [t('keyboard.resetZoom', 'Reset zoom (100%)'), '⌘0'],
    [t('keyboard.fitToView', 'Fit to view'), '⇧1'],
    [t('keyboard.deselectClose', 'Deselect / Close'), 'Esc'],
  ]
  // Left out for viewers. A new shortcut that alters the design belongs in this group, or they
  // would be shown a key for something they cannot do.
  const changing: [string, string][] = [
    [t('keyboard.saveDesign', 'Save design'), '⌘S'],
    [t('keyboard.undo', 'Undo'), '⌘Z'],
    [t('keyboard.redo', 'Redo'), '⌘⇧Z'],
    [t('keyboard.cut', 'Cut'), '⌘X'],
    [t('keyboard.copy', 'Copy'), '⌘C'],
    [t('keyboard.paste', 'Paste'), '⌘V'],
    [t('keyboard.duplicate', 'Duplicate'), '⌘D'],
    [t('keyboard.deleteSelected', 'Delete selected'), '⌫'],
    [t('keyboard.bringForward', 'Bring forward'), '⌘]'],
    [t('keyboard.sendBackward', 'Send backward'), '⌘['],
    [t('keyboard.bringToFront', 'Bring to front'), ']'],
    [t('keyboard.sendToBack', 'Send to back'), '['],
    [t('keyboard.groupElements', 'Group elements'), '⌘G'],
    [t('keyboard.ungroupElements', 'Ungroup elements'), '⌘⇧G'],
    [t('keyboard.toggleLock', 'Toggle lock'), '⌘⇧L'],
  ]
  const known = [...(editor.isViewerRole ? [] : changing), ...looking].map(([name, shortcut]) => ({ name, shortcut }))
  const tools = toolsFor(editor).map(({ label, shortcut }) => ({ name: t(label.key, label.english), shortcut }))
  // Tools without a key are dropped, as they would stand in the list with an empty place.
  return <ToolsDialog tools={[...known, ...tools.filter(({ shortcut }) => shortcut)]} onClose={onClose} />
}
