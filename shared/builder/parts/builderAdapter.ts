import type { Component } from 'grapesjs'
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
      const isButton = part.getClasses().some((name: string) => name.endsWith('button'))
      // A colour goes to the letters of a text, and to the ground of all else.
      const isGround = color && readColor(color) && (isButton || !(part.is('text') || part.is('link')))
      part.addStyle(isGround ? { 'background-color': color } : style)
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
