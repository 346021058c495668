import { Images, Layers, LayoutTemplate } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export const photoPanels = [
  editorPanel({
    id: 'templates',
    order: 10,
    icon: LayoutTemplate,
    label: text('photos:tool.templates', 'Templates'),
    load: () => import('./PhotoTemplates').then((file) => file.PhotoTemplates),
  }),
  editorPanel({
    id: 'images',
    order: 20,
    icon: Images,
    label: text('photos:tool.images', 'Images'),
    load: () => import('./PhotoImages').then((file) => file.PhotoImages),
  }),
]

/** Where there is no room for the column beside the stage. */
export const layersPanel = editorPanel({
  id: 'layers',
  order: 5,
  icon: Layers,
  label: text('photos:layers', 'Layers'),
  forViewers: true,
  load: () => import('~/modules/photos/layers/LayersList').then((file) => file.LayersList),
})
