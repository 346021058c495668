import {
  ArrowDown,
  ArrowDownToLine,
  ArrowUp,
  ArrowUpToLine,
  Blend,
  Bookmark,
  Copy,
  CopyPlus,
  Download,
  Group,
  Layers,
  LayoutList,
  Lock,
  LockOpen,
  Maximize,
  Spline,
  SquareDashedMousePointer,
  Trash2,
  Ungroup,
  Wallpaper,
} from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { UniteIcon } from '~/shared/drawing/panels/editorIcons'
import { maskAmong } from '~/shared/drawing/page/mask'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { hasAutoLayout } from '~/shared/drawing/settling/layOutFrame'
import { hasPoints, isShape } from '~/modules/canvas/document/shapePath'
import { useCanvasEditor, useSelectedElements } from './CanvasEditorContext'
import type { Operation } from '~/packages/core/templates/rules/permissionCatalogue'
import { combineEntries } from '~/shared/drawing/panels/combineEntries'
import type { SelectionActions } from './selectionActions'
import { useExportSelection } from './useExportSelection'

/** What a right click on the stage offers. */
export function useSelectionMenu(actions: SelectionActions, saveForReuse: () => void): MenuEntry[] {
  const { t } = useTranslation('editor')
  const { design, view, isGuest, isWhiteboard, isOpenCanvas, isEndless } = useCanvasEditor()
  const may = (operation: Operation) => elements.some(({ id }) => design.may(id, operation))
  const { offersExport, onExportSelection } = useExportSelection()
  const elements = useSelectedElements()
  const [first] = elements
  const mask = maskAmong(elements)
  const exporting: MenuEntry = first &&
    offersExport && {
      label: t('export.picture', 'Export as PNG'),
      icon: Download,
      onSelect: onExportSelection,
    }
  const isLocked = elements.every(({ locked }) => locked)
  if (!first || design.isReadOnly) {
    return [
      {
        label: t('menu.chooseAll', 'Select all'),
        icon: SquareDashedMousePointer,
        shortcut: '⌘A',
        onSelect: actions.chooseAll,
      },
      {
        label: isWhiteboard
          ? t('whiteboard.seeAll', 'See everything')
          : isOpenCanvas
            ? t('frames.fitAll', 'Fit all')
            : t('zoom.fit', 'Whole page'),
        icon: Maximize,
        shortcut: isWhiteboard ? 'F' : '⇧1',
        onSelect: view.fit,
      },
      exporting,
    ]
  }
  return [
    // The browser's own command: it may write to the clipboard.
    { label: t('menu.copy', 'Copy'), icon: Copy, shortcut: '⌘C', onSelect: () => document.execCommand('copy') },
    {
      label: t('menu.duplicate', 'Duplicate'),
      icon: CopyPlus,
      shortcut: '⌘D',
      disabled: !may('duplicate'),
      onSelect: actions.duplicate,
    },
    'line',
    {
      label: t('menu.order', 'Order'),
      icon: Layers,
      entries: [
        {
          label: t('menu.toFront', 'Bring to front'),
          icon: ArrowUpToLine,
          shortcut: ']',
          onSelect: () => actions.arrange('front'),
        },
        {
          label: t('menu.forward', 'Bring forward'),
          icon: ArrowUp,
          shortcut: '⌘]',
          onSelect: () => actions.arrange('forward'),
        },
        {
          label: t('menu.backward', 'Send backward'),
          icon: ArrowDown,
          shortcut: '⌘[',
          onSelect: () => actions.arrange('backward'),
        },
        {
          label: t('menu.toBack', 'Send to back'),
          icon: ArrowDownToLine,
          shortcut: '[',
          onSelect: () => actions.arrange('back'),
        },
      ],
    },
    elements.length > 1 && { label: t('menu.group', 'Group'), icon: Group, shortcut: '⌘G', onSelect: actions.group },
    (elements.length > 1 || (first.type === 'frame' && !hasAutoLayout(first))) && {
      label: t('layout.add', 'Add auto layout'),
      icon: LayoutList,
      disabled: !may('move'),
      onSelect: actions.addAutoLayout,
    },
    mask && {
      label: mask.type === 'image' ? t('mask.withPicture', 'Mask with image') : t('mask.withShape', 'Mask with shape'),
      icon: Blend,
      onSelect: actions.mask,
    },
    elements.length > 1 &&
      elements.some(isShape) && {
        label: t('combine.title', 'Combine'),
        icon: UniteIcon,
        disabled: !elements.every(({ id }) => design.may(id, 'delete')),
        entries: combineEntries.map(({ operation, icon, label }) => ({
          label: t(label.key, label.english),
          icon,
          onSelect: () => void actions.combine(operation),
        })),
      },
    elements.length === 1 &&
      hasPoints(first) && {
        label: t('points.edit', 'Edit points'),
        icon: Spline,
        disabled: !may('resize'),
        onSelect: () => design.update({ shaping: { elementId: first.id } }),
      },
    elements.some(({ type }) => type === 'group') && {
      label: elements.some(({ mask }) => mask) ? t('mask.release', 'Release mask') : t('menu.ungroup', 'Ungroup'),
      icon: Ungroup,
      shortcut: '⌘⇧G',
      onSelect: actions.ungroup,
    },
    {
      label: isLocked ? t('menu.unlock', 'Unlock') : t('menu.lock', 'Lock'),
      icon: isLocked ? LockOpen : Lock,
      shortcut: '⌘⇧L',
      onSelect: actions.toggleLock,
    },
    'line',
    elements.length === 1 &&
      !isEndless &&
      first.type === 'image' && {
        label: t('menu.setBackground', 'Set as page background'),
        icon: Wallpaper,
        onSelect: actions.setAsBackground,
      },
    // Kept among the blocks of the workspace, in which guests have no place.
    !isGuest && { label: t('menu.saveForReuse', 'Save for reuse'), icon: Bookmark, onSelect: saveForReuse },
    exporting,
    'line',
    {
      label: t('menu.delete', 'Delete'),
      icon: Trash2,
      shortcut: '⌫',
      danger: true,
      disabled: !may('delete'),
      onSelect: actions.remove,
    },
  ]
}
