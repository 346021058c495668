/*
 * Gathers the commands on layers and builds the menu of a row from them. Each command reads the
 * current content and choice when it is called, works out a new state of the layers, and hands it
 * to `run` as one labelled step. Some act on the chosen layers, others on a single id, so that a
 * button in a row works without changing the choice.
 */
import {
  ArrowDownToLine,
  ArrowUpToLine,
  Copy,
  CornerLeftDown,
  Eye,
  FolderOpen,
  FolderPlus,
  Lock,
  Trash2,
} from 'lucide-react'
import {
  arrange,
  changeChosen,
  duplicate,
  group,
  removeLayers,
  resizeTo,
  ungroup,
} from '~/modules/photos/document/layerCommands'
import { columnSpans, snapBoxToColumn } from '~/modules/photos/grids/layoutGrids'
import { changeLayers, findLayer } from '~/modules/photos/model/layerTree'
import { setTextWidth } from '~/modules/photos/text/textCommands'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import type { MenuEntry } from '~/shared/ui/menuEntries'

/** What can be done with the chosen layers, for menus, keys and the bar. */
export function useLayerActions() {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const { photo, run } = editor
  // A function, so a menu opened a while ago still works on the latest content and not on that of
  // its rendering.
  const now = () => ({ content: photo.content.get(), ids: photo.chosen.get() })

  const act = {
    duplicate() {
      const { content, ids } = now()
      // Shifts the copy by a fiftieth of the shorter side, so it shows beside the original: 4000
      // by 3000 moves it 60 pixels. Below 25 pixels this rounds to 0.
      const by = Math.round(Math.min(content.width, content.height) / 50)
      run(duplicate(content, ids, (name) => t('copyOf', '{{name}} copy', { name }), by))
    },
    remove() {
      const { content, ids } = now()
      // With nothing chosen no step is run, so no empty one is made.
      if (ids.size > 0) run(removeLayers(content, ids))
    },
    group() {
      const { content, ids } = now()
      if (ids.size > 0) run(group(content, ids, t('group', 'Group')))
    },
    ungroup() {
      const { content, ids } = now()
      run(ungroup(content, ids))
    },
    arrange(step: Parameters<typeof arrange>[2]) {
      const { content, ids } = now()
      if (ids.size > 0) run(arrange(content, ids, step))
    },
    /** The layer takes the width of the nearest column. */
    fitColumn() {
      const { content } = now()
      // Of several chosen layers, the first alone is fitted.
      const [layer] = editor.chosenLayers()
      const spans = columnSpans(content.grids ?? [], content.width, content.snapMode ?? 'auto')
      if (!layer) return
      const box = snapBoxToColumn(layer.bounds, layer.bounds, spans, Infinity, layer.textData !== undefined)
      // Text gets a new width through its own command; other layers are resized to the box.
      run(layer.textData ? setTextWidth(content, layer.id, box) : resizeTo(content, layer.id, box))
    },
    toggleClip() {
      const { content, ids } = now()
      // On just when all chosen layers are clipped. With one clipped and one not, both become
      // clipped, and the next call releases both.
      const isOn = editor.chosenLayers().every(({ clippingMask }) => clippingMask)
      run(
        changeChosen(content, ids, text('photos:step.clip', 'Clip to layer below'), (layer) => ({
          ...layer,
          clippingMask: !isOn,
        })),
      )
    },
    /** A locked layer can still be hidden, and unlocked. */
    toggleVisible(id: string) {
      const { content } = now()
      const label = text('photos:step.visible', 'Show or hide')
      // Changes the one layer by its id, whether or not it is chosen.
      const layers = changeLayers(content.layers, new Set([id]), (layer) => ({ ...layer, visible: !layer.visible }))
      run({ label, layers })
    },
    toggleLocked(id: string) {
      const { content } = now()
      const label = text('photos:step.lock', 'Lock or unlock')
      const layers = changeLayers(content.layers, new Set([id]), (layer) => ({ ...layer, locked: !layer.locked }))
      run({ label, layers })
    },
    rename(id: string, name: string) {
      const { content } = now()
      // A blank or unchanged name ends here without a step. Spaces around it don't count: ' Sky '
      // equals 'Sky'. Leaving the name field untouched, or with Escape, relies on this.
      if (!name.trim() || findLayer(content.layers, id)?.name === name.trim()) return
      const label = text('photos:step.rename', 'Rename layer')
      const layers = changeLayers(content.layers, new Set([id]), (layer) => ({ ...layer, name: name.trim() }))
      run({ label, layers })
    },
  }

  // Builds the entries for one row. Rename, hide and lock concern that row, the others the whole
  // choice, so the row should be among the chosen layers before the menu is used. Ungroup appears
  // for groups alone.
  const entriesOf = (id: string, startRename: () => void): MenuEntry[] => {
    const layer = findLayer(photo.content.get().layers, id)
    // The layer may be gone by now, and a read-only photo offers no menu; `LayerRow` then leaves
    // the menu out.
    if (!layer || photo.isReadOnly) return []
    return [
      { label: t('rename', 'Rename'), onSelect: startRename },
      { label: t('duplicate', 'Duplicate'), icon: Copy, shortcut: '⌘D', onSelect: act.duplicate },
      { label: t('groupLayers', 'Group'), icon: FolderPlus, shortcut: '⌘G', onSelect: act.group },
      layer.children && { label: t('ungroup', 'Ungroup'), icon: FolderOpen, shortcut: '⌘⇧G', onSelect: act.ungroup },
      {
        label: t('clip', 'Clip to layer below'),
        icon: CornerLeftDown,
        checked: layer.clippingMask === true,
        onSelect: act.toggleClip,
      },
      'line',
      { label: t('toTop', 'To the top'), icon: ArrowUpToLine, shortcut: '⌘⇧]', onSelect: () => act.arrange('top') },
      {
        label: t('toBottom', 'To the bottom'),
        icon: ArrowDownToLine,
        shortcut: '⌘⇧[',
        onSelect: () => act.arrange('bottom'),
      },
      {
        label: layer.visible ? t('hide', 'Hide') : t('show', 'Show'),
        icon: Eye,
        onSelect: () => act.toggleVisible(id),
      },
      {
        label: layer.locked ? t('unlock', 'Unlock') : t('lock', 'Lock'),
        icon: Lock,
        onSelect: () => act.toggleLocked(id),
      },
      'line',
      { label: t('delete', 'Delete'), icon: Trash2, danger: true, onSelect: act.remove },
    ]
  }
  return { ...act, entriesOf }
}
