import { History, Image, Layers, Palette, Plus } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

/** The panels that both editors of pages have. */
export const addPanel = editorPanel({
  id: 'add',
  order: 10,
  icon: Plus,
  label: text('builder:panels.add', 'Add'),
  load: () => import('~/shared/builder/blocks/AddPanel').then((file) => file.AddPanel),
})
export const layersPanel = editorPanel({
  id: 'layers',
  order: 30,
  icon: Layers,
  label: text('editor:panels.layers', 'Layers'),
  load: () => import('~/shared/builder/parts/LayersPanel').then((file) => file.LayersPanel),
})
export const brandPanel = editorPanel({
  id: 'brand',
  order: 50,
  icon: Palette,
  label: text('editor:panels.brand', 'Brand'),
  isOfWorkspace: true,
  load: () => import('~/shared/builder/BrandPanel').then((file) => file.BrandPanel),
})
export const picturesPanel = editorPanel({
  id: 'pictures',
  order: 60,
  icon: Image,
  label: text('builder:panels.pictures', 'Images'),
  isOfWorkspace: true,
  load: () => import('~/modules/files/services/PagePictures').then((file) => file.PagePictures),
})
export const historyPanel = editorPanel({
  id: 'history',
  order: 70,
  icon: History,
  label: text('builder:historyPanel.title', 'History'),
  load: () => import('./history/HistoryPanel').then((file) => file.HistoryPanel),
})
