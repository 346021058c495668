import type { Component, Editor } from 'grapesjs'
import { useEffect, useEffectEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { partName } from '~/shared/builder/parts/partNames'

const icon = (path: string) =>
  `<svg viewBox="0 0 24 24" width="16" height="16" style="fill:none;stroke:currentColor;stroke-width:1.75;stroke-linecap:round;stroke-linejoin:round">${path}</svg>`

const icons = {
  drag: icon(
    '<circle cx="9" cy="5" r="1"/><circle cx="9" cy="12" r="1"/><circle cx="9" cy="19" r="1"/><circle cx="15" cy="5" r="1"/><circle cx="15" cy="12" r="1"/><circle cx="15" cy="19" r="1"/>',
  ),
  up: icon('<path d="m5 12 7-7 7 7"/><path d="M12 19V5"/>'),
  down: icon('<path d="M12 5v14"/><path d="m19 12-7 7-7-7"/>'),
  copy: icon(
    '<rect width="14" height="14" x="8" y="8" rx="2"/><path d="M4 16c-1.1 0-2-.9-2-2V4c0-1.1.9-2 2-2h10c1.1 0 2 .9 2 2"/>',
  ),
  keep: icon('<path d="m19 21-7-4-7 4V5a2 2 0 0 1 2-2h10a2 2 0 0 1 2 2v16z"/>'),
  remove: icon(
    '<path d="M3 6h18"/><path d="M19 6v14a2 2 0 0 1-2 2H7a2 2 0 0 1-2-2V6"/><path d="M8 6V4a2 2 0 0 1 2-2h4a2 2 0 0 1 2 2v2"/>',
  ),
  parent: icon('<path d="M9 14 4 9l5-5"/><path d="M20 20v-7a4 4 0 0 0-4-4H4"/>'),
}

/** Moves a part one place up or down among those beside it. */
export function moveAmongSiblings(part: Component | undefined, by: -1 | 1): boolean {
  const parent = part?.parent()
  if (!part || !parent || part.get('draggable') === false) return false
  const to = part.index() + by
  if (to < 0 || to >= parent.components().length) return false
  // The place is counted while the part still stands in its old one.
  part.move(parent, { at: by === 1 ? to + 1 : to })
  part.getEl()?.scrollIntoView({ block: 'nearest' })
  return true
}

type Tool = { label: string; command: string; attributes: Record<string, string> }

/** Choosing a part is no step that somebody takes back. */
const setTools = (part: Component, tools: Tool[]) => void part.set('toolbar', tools, { noUndo: true } as object)

/** Puts the buttons for moving up and down before that for dragging, where they are missing. */
export function ensureMoveToolbarItems(part: Component, words: { up: string; down: string }): void {
  const tools = (part.get('toolbar') ?? []) as Tool[]
  const missing = (['up', 'down'] as const)
    .map((way) => ({
      label: icons[way],
      command: `tlb-move-${way}`,
      attributes: { title: words[way], class: `gjs-toolbar-item tool-${way}` },
    }))
    .filter(({ command }) => tools.every((tool) => tool.command !== command))
  if (missing.length === 0) return
  const at = Math.max(
    0,
    tools.findIndex(({ command }) => command === 'tlb-move'),
  )
  setTools(part, [...tools.slice(0, at), ...missing, ...tools.slice(at)])
}

/** The bar above the chosen part, with the name of the part in it. */
export function useToolbar(builder: Editor | undefined, onKeep?: () => void): void {
  const { t } = useTranslation('builder')
  const keep = useEffectEvent(() => onKeep?.())
  const canKeep = onKeep !== undefined
  const dress = useEffectEvent((part: Component) => {
    if (part.is('wrapper')) return setTools(part, [])
    const tool = (command: string, label: string, title: string, name: string): Tool => ({
      command,
      label,
      attributes: { title, 'aria-label': title, class: `gjs-toolbar-item tool-${name}` },
    })
    const isMovable = part.get('draggable') !== false
    const above = part.parent()
    setTools(part, [
      ...(isMovable ? [tool('tlb-move', icons.drag, t('tools.drag', 'Drag to move'), 'drag')] : []),
      {
        command: 'tlb-name',
        label: `<span>${partName(part)}</span>`,
        attributes: { class: 'gjs-toolbar-item tool-name' },
      },
      ...(above && !above.is('wrapper')
        ? [tool('core:component-exit', icons.parent, t('tools.parent', 'Choose what is around it'), 'parent')]
        : []),
      ...(part.get('copyable') === false ? [] : [tool('tlb-clone', icons.copy, t('tools.copy', 'Duplicate'), 'copy')]),
      ...(canKeep ? [tool('tlb-keep', icons.keep, t('tools.keep', 'Save as a block'), 'keep')] : []),
      ...(part.get('removable') === false
        ? []
        : [tool('tlb-delete', icons.remove, t('common:delete', 'Delete'), 'remove')]),
    ])
    if (isMovable)
      ensureMoveToolbarItems(part, {
        up: t('editor:layers.moveUp', 'Move Up'),
        down: t('editor:layers.moveDown', 'Move Down'),
      })
    return undefined
  })
  useEffect(() => {
    if (!builder) return undefined
    const { Commands } = builder
    Commands.add('tlb-move-up', () => void moveAmongSiblings(builder.getSelected(), -1))
    Commands.add('tlb-move-down', () => void moveAmongSiblings(builder.getSelected(), 1))
    Commands.add('tlb-name', () => undefined)
    Commands.add('tlb-keep', () => keep())
    const choose = (part: Component) => dress(part)
    builder.on('component:selected', choose)
    return () => void builder.off('component:selected', choose)
  }, [builder])
}
