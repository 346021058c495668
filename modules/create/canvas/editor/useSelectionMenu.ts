import { useTranslation } from 'react-i18next'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { useCanvasEditor, useSelectedElements } from './CanvasEditorContext'
import type { SelectionActions } from './selectionActions'

/** What a right click on the stage offers. */
export function useSelectionMenu(actions: SelectionActions, saveForReuse: () => void): MenuEntry[] {
  const { t } = useTranslation('editor')
  const { design, view } = useCanvasEditor()
  const elements = useSelectedElements()
  const [first] = elements
  const isLocked = elements.every(({ locked }) => locked)
  if (!first || design.isReadOnly) {
    return [
      { label: t('menu.chooseAll', 'Select all'), shortcut: '⌘A', onSelect: actions.chooseAll },
      { label: t('zoom.fit', 'Whole page'), shortcut: '⇧1', onSelect: view.fit },
    ]
  }
  return [
    // The browser's own command: it may write to the clipboard.
    { label: t('menu.copy', 'Copy'), shortcut: '⌘C', onSelect: () => document.execCommand('copy') },
    { label: t('menu.duplicate', 'Duplicate'), shortcut: '⌘D', onSelect: actions.duplicate },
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
    elements.some(({ type }) => type === 'group') && {
      label: t('menu.ungroup', 'Ungroup'),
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
    'line',
    { label: t('menu.delete', 'Delete'), shortcut: '⌫', danger: true, disabled: isLocked, onSelect: actions.remove },
  ]
}
