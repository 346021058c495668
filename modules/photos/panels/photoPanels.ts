import {
  CircleDashed,
  Contrast,
  Crop,
  Eclipse,
  Ellipsis,
  Images,
  Layers,
  LayoutTemplate,
  Package,
  Paintbrush,
  Settings2,
  Square,
  SquareDashed,
  Type,
} from 'lucide-react'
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
  editorPanel({
    id: 'mockup',
    order: 30,
    icon: Package,
    label: text('photos:tool.mockup', 'Mockup'),
    load: () => import('./MockupPanel').then((file) => file.MockupPanel),
  }),
]

/** Offered while something is selected. */
export const refinePanel = editorPanel({
  id: 'refine',
  order: 3,
  icon: CircleDashed,
  label: text('photos:selection.refine', 'Refine edge'),
  load: () => import('~/modules/photos/refining/RefinePanel').then((file) => file.RefinePanel),
})

/** Where there is no room for the column beside the stage. */
export const columnPanels = [
  editorPanel({
    id: 'layers',
    order: 5,
    icon: Layers,
    label: text('photos:layers', 'Layers'),
    forViewers: true,
    load: () => import('~/modules/photos/layers/LayersList').then((file) => file.LayersList),
  }),
  editorPanel({
    id: 'adjust',
    order: 6,
    icon: Contrast,
    label: text('photos:adjust.title', 'Adjust'),
    load: () => import('./ColumnPanels').then((file) => file.AdjustSheet),
  }),
]

/** On phones the usual way is another one. */
export const propertiesPanel = editorPanel({
  id: 'properties',
  order: 7,
  icon: Settings2,
  label: text('editor:inspector.label', 'Properties'),
  forViewers: true,
  load: () => import('./ColumnPanels').then((file) => file.PropertiesSheet),
})

/** Tools that phones have no rail for. Those with more to set open a sheet. */
export const phoneTools = [
  editorPanel({
    id: 'painting',
    order: 6,
    icon: Paintbrush,
    label: text('photos:phone.paint', 'Paint'),
    load: () => import('./PhoneToolChoice').then((file) => file.PhonePainting),
  }),
  editorPanel({
    id: 'selecting',
    order: 6,
    icon: SquareDashed,
    label: text('photos:phone.select', 'Select'),
    load: () => import('./PhoneToolChoice').then((file) => file.PhoneSelecting),
  }),
  editorPanel({
    id: 'text',
    order: 7,
    icon: Type,
    label: text('photos:tool.text', 'Text'),
    load: () => import('./PhoneText').then((file) => file.PhoneText),
  }),
  editorPanel({
    id: 'crop',
    order: 8,
    icon: Crop,
    label: text('photos:tool.crop', 'Crop'),
    load: () => import('./ColumnPanels').then((file) => file.CropSheet),
  }),
  editorPanel({
    id: 'shape',
    order: 9,
    icon: Square,
    label: text('photos:tool.shape', 'Shape'),
    load: () => import('~/modules/photos/stage/ToolBars').then((file) => file.ShapeBar),
  }),
  editorPanel({
    id: 'mask',
    order: 10,
    icon: Eclipse,
    label: text('photos:tool.mask', 'Mask'),
    load: () => import('~/modules/photos/stage/ToolBars').then((file) => file.MaskBar),
  }),
]

/** What phones have no room for elsewhere. */
export const phoneMore = editorPanel({
  id: 'more',
  order: 11,
  icon: Ellipsis,
  label: text('photos:phone.more', 'More'),
  load: () => import('./PhoneMore').then((file) => file.PhoneMore),
})
