import type { Component, Editor } from 'grapesjs'
import { Eye, EyeOff, Layers } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { partIcon, partName } from '~/shared/builder/parts/partNames'
import { useObservable } from '~/shared/editor/observable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Tree } from '~/shared/ui/Tree'
import type { TreeItem } from '~/shared/ui/treeRows'
import { usePageEditor } from '~/shared/builder/pageEditor'

type Layers = { elements: TreeItem[]; byId: Map<string, Component> }

const isLettering = (part: Component) => part.is('textnode') || part.is('comment') || part.get('layerable') === false

/** The parts of the page in view, parents before what is in them. */
export function buildLayerList(builder: Editor): Layers {
  const elements: TreeItem[] = []
  const byId = new Map<string, Component>()
  const walk = (parts: Component[], parentId: string | null) => {
    for (const part of parts) {
      if (isLettering(part)) continue
      const id = part.getId()
      elements.push({ id, parentId, label: labelOf(part), icon: partIcon(part) })
      byId.set(id, part)
      walk(part.components().models, id)
    }
  }
  const page = builder.getWrapper()
  if (page) walk(page.components().models, null)
  return { elements, byId }
}

/** Texts are known by their words. */
function labelOf(part: Component): string {
  const name = partName(part)
  if (part.get('custom-name')) return name
  const words = part.is('text') || part.is('link') ? part.getEl()?.textContent?.trim() : ''
  return words ? words.slice(0, 40) : name
}

export function LayersPanel() {
  const { t } = useTranslation('builder')
  const { pages, isReadOnly } = usePageEditor()
  const builder = useObservable(pages.builder)
  const selected = useObservable(pages.selected)
  useObservable(pages.changes)
  if (!builder) return null
  const { elements, byId } = buildLayerList(builder)
  const toggle = (part: Component) => {
    builder.Layers.setVisible(part, !builder.Layers.isVisible(part))
    pages.changes.set(pages.changes.get() + 1)
  }
  if (elements.length === 0)
    return (
      <EmptyState
        size="panel"
        icon={Layers}
        title={t('layers.none', 'Nothing on this page yet')}
        text={t('layers.noneText', 'What you add is listed here')}
      />
    )
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-2 pb-4">
      <Tree
        key={pages.current.get()}
        label={t('editor:panels.layers', 'Layers')}
        items={elements}
        selected={selected?.getId()}
        onSelect={(id) => {
          const part = byId.get(id)
          builder.select(part)
          part?.getEl()?.scrollIntoView({ block: 'nearest', behavior: 'smooth' })
        }}
        rowEnd={(id) => {
          const part = byId.get(id)
          if (!part || isReadOnly) return null
          const isVisible = builder.Layers.isVisible(part)
          return (
            <span
              className={
                isVisible
                  ? 'opacity-0 group-focus-within/row:opacity-100 group-hover/row:opacity-100 pointer-coarse:opacity-100'
                  : ''
              }
            >
              <IconButton
                size="xs"
                icon={isVisible ? Eye : EyeOff}
                label={isVisible ? t('layers.hide', 'Hide') : t('layers.show', 'Show')}
                onClick={(event) => {
                  event.stopPropagation()
                  toggle(part)
                }}
              />
            </span>
          )
        }}
      />
    </div>
  )
}
