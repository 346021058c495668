import type { Component } from 'grapesjs'
import { readableOn } from '~/packages/core/brand/brandTheme'
import { readColor } from '~/packages/core/brand/readColor'
import type { BuilderSide } from '~/shared/builder/pages/openPages'
import type { BuilderView } from '~/shared/builder/stage/builderView'
import type { EditorAdapter, SelectedElementRef } from '~/shared/drawing/panels/editorAdapter'

/** The picture that a part is, or the first one in it. */
export function pictureIn(part: Component | undefined): Component | undefined {
  if (!part) return undefined
  if (part.get('tagName') === 'img' || part.is('image')) return part
  return part.findType('image')[0]
}

export const refOf = (part: Component | undefined): SelectedElementRef | null => {
  if (!part || part.is('wrapper')) return null
  const tagName = String(part.get('tagName') ?? 'div').toLowerCase()
  return { id: part.getId(), type: tagName === 'img' ? 'image' : tagName, tagName }
}

type Common = Omit<
  EditorAdapter,
  'editorType' | 'addImage' | 'addVideo' | 'addText' | 'replaceImage' | 'getSelectedImageElement'
>

/** Whether a part is a button: a link on a ground of its own, or what the blocks of a website name so. */
function isButton(part: Component): boolean {
  if (part.getClasses().some((name: string) => name.endsWith('button'))) return true
  const element = part.is('link') ? part.getEl() : undefined
  const ground = element?.ownerDocument.defaultView?.getComputedStyle(element).backgroundColor
  return Boolean(ground && readColor(ground))
}

/** What both editors of pages answer alike. */
export function commonAdapter(pages: BuilderSide, view: BuilderView, add: (markup: string) => void): Common {
  const selected = () => pages.selected.get()
  const { history } = pages
  return {
    getSelectedElement: () => refOf(selected()),
    getSelectedVideoElement: () => null,
    onSelectionChange: pages.selected.subscribe,
    addBlock: (block) => typeof block === 'string' && add(block),
    addComponent: (svg) => add(`<div style="width:96px">${svg}</div>`),
    applyStyleToSelected(style) {
      const part = selected()
      if (!part || part.is('wrapper')) return false
      const { color } = style
      if (!color || !readColor(color)) part.addStyle(style)
      // A colour goes to the letters of a text, and to the ground of all else. Those of a button stay readable on it.
      else if (isButton(part)) part.addStyle({ 'background-color': color, color: readableOn(color) })
      else part.addStyle(part.is('text') || part.is('link') ? style : { 'background-color': color })
      return true
    },
    undo: history.undo,
    redo: history.redo,
    canUndo: () => history.names.get().undo !== undefined,
    canRedo: () => history.names.get().redo !== undefined,
    getZoom: () => view.shownZoom.get() / 100,
    setZoom: (zoom) => view.zoom.set(Math.round(zoom * 100)),
    getLoadedFonts: () => [],
    addFont: () => undefined,
    markDirty: () => undefined,
  }
}
