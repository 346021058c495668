import { Eye, EyeOff, Lock, LockOpen, Pencil, Trash2 } from 'lucide-react'
import { useCanvasEditor, useSelectedElements } from '~/modules/canvas/editor/CanvasEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { MenuEntry } from '~/shared/ui/menuEntries'

/** What a right click, or the key for menus, offers for the chosen layers. */
export function useLayerMenu(onRename: (id: string) => void): MenuEntry[] {
  const { t } = useTranslation('editor')
  const { design, guardedToggleLock, guardedDeleteElements, toggleVisibility } = useCanvasEditor()
  const chosen = useSelectedElements()
  const [first] = chosen
  if (!first) return []
  const { canOnElement } = design.permissions.get()
  const [isLocked, isHidden] = [chosen.every(({ locked }) => locked), chosen.every(({ visible }) => visible === false)]
  const ids = chosen.map(({ id }) => id)
  return [
    {
      label: t('layers.rename', 'Rename'),
      icon: Pencil,
      shortcut: 'F2',
      disabled: chosen.length > 1,
      onSelect: () => onRename(first.id),
    },
    {
      label: isHidden ? t('layers.show', 'Show') : t('layers.hide', 'Hide'),
      icon: isHidden ? Eye : EyeOff,
      shortcut: '⌘⇧H',
      disabled: !chosen.some((element) => canOnElement(element, 'delete')),
      onSelect: () => toggleVisibility(...ids),
    },
    {
      label: isLocked ? t('layers.unlock', 'Unlock') : t('layers.lock', 'Lock'),
      icon: isLocked ? LockOpen : Lock,
      shortcut: '⌘⇧L',
      disabled: !chosen.some((element) => canOnElement(element, 'move')),
      onSelect: () => guardedToggleLock(...ids),
    },
    'line',
    {
      label: t('reuse.delete', 'Delete'),
      icon: Trash2,
      shortcut: '⌫',
      danger: true,
      disabled: !chosen.some(({ id }) => design.may(id, 'delete')),
      onSelect: () => void guardedDeleteElements(ids),
    },
  ]
}
