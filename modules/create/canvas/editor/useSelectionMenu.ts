/*
 * Builds the context menu of the stage anew from the selection on each render. Nothing selected,
 * or a design that is read-only, leads to a short menu that changes no element; otherwise the full
 * one follows. Conditional places in either list hold a falsy value when they don't apply, so
 * positions and separators stay fixed in the code. The entries mostly hand over callbacks from the
 * actions, and the permission check only greys out Duplicate and Delete.
 */
import { useTranslation } from 'react-i18next'
import { maskAmong } from '~/modules/create/canvas/document/mask'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { useCanvasEditor, useSelectedElements } from './CanvasEditorContext'
import type { Operation } from './permissions/atomicPermission'
import type { SelectionActions } from './selectionActions'
import { useExportSelection } from './useExportSelection'

/** What a right click on the stage offers. */
export function useSelectionMenu(actions: SelectionActions, saveForReuse: () => void): MenuEntry[] {
  const { t } = useTranslation('editor')
  const { design, view } = useCanvasEditor()
  // Names the selection before its constant is set below, which works because the first call comes
  // while the entries are built. One permitting element is enough: with three selected and one
  // deletable, Delete stays enabled.
  const may = (operation: Operation) => elements.some(({ id }) => design.may(id, operation))
  const { onExportSelection } = useExportSelection()
  const elements = useSelectedElements()
  const [first] = elements
  const mask = maskAmong(elements)
  const exporting: MenuEntry = first && { label: t('export.picture', 'Export as PNG'), onSelect: onExportSelection }
  // An empty selection would count as locked too, but the value is read only past the early
  // return. One unlocked element among several makes the entry say Lock.
  const isLocked = elements.every(({ locked }) => locked)
  if (!first || design.isReadOnly) {
    return [
      { label: t('menu.chooseAll', 'Select all'), shortcut: '⌘A', onSelect: actions.chooseAll },
      { label: t('zoom.fit', 'Whole page'), shortcut: '⇧1', onSelect: view.fit },
      exporting,
    ]
  }
  // From here on at least one element is selected and the design can be written to.
  return [
    // The browser's own command: it may write to the clipboard.
    { label: t('menu.copy', 'Copy'), shortcut: '⌘C', onSelect: () => document.execCommand('copy') },
    {
      label: t('menu.duplicate', 'Duplicate'),
      shortcut: '⌘D',
      disabled: !may('duplicate'),
      onSelect: actions.duplicate,
    },
    'line',
    {
      label: t('menu.order', 'Order'),
      entries: [
        { label: t('menu.toFront', 'Bring to front'), shortcut: ']', onSelect: () => actions.arrange('front') },
        { label: t('menu.forward', 'Bring forward'), shortcut: '⌘]', onSelect: () => actions.arrange('forward') },
        { label: t('menu.backward', 'Send backward'), shortcut: '⌘[', onSelect: () => actions.arrange('backward') },
        { label: t('menu.toBack', 'Send to back'), shortcut: '[', onSelect: () => actions.arrange('back') },
      ],
    },
    elements.length > 1 && { label: t('menu.group', 'Group'), shortcut: '⌘G', onSelect: actions.group },
    mask && {
      label:
        mask.type === 'image' ? t('mask.withPicture', 'Mask with picture') : t('mask.withShape', 'Mask with shape'),
      onSelect: actions.mask,
    },
    elements.some(({ type }) => type === 'group') && {
      label: elements.some(({ mask }) => mask) ? t('mask.release', 'Release mask') : t('menu.ungroup', 'Ungroup'),
      shortcut: '⌘⇧G',
      onSelect: actions.ungroup,
    },
    {
      label: isLocked ? t('menu.unlock', 'Unlock') : t('menu.lock', 'Lock'),
      shortcut: '⌘⇧L',
      onSelect: actions.toggleLock,
    },
    'line',
    elements.length === 1 &&
      first.type === 'image' && {
        label: t('menu.setBackground', 'Set as page background'),
        onSelect: actions.setAsBackground,
      },
    { label: t('menu.saveForReuse', 'Save for reuse'), onSelect: saveForReuse },
    exporting,
    'line',
    {
      label: t('menu.delete', 'Delete'),
      shortcut: '⌫',
      danger: true,
      disabled: !may('delete'),
      onSelect: actions.remove,
    },
  ]
}
