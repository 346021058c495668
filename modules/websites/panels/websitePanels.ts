/*
 * Describes the side panels of the website editor and gathers them, with the shared ones, into one
 * list. The panels defined here import their component inside `load`, so its code is fetched when
 * that is called and not with this list.
 */
import { Files, LayoutTemplate, Table2 } from 'lucide-react'
import {
  addPanel,
  brandPanel,
  historyPanel,
  layersPanel,
  picturesPanel,
} from '~/modules/create/services/builder/panels'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

/**
 * Open to viewers as well, which works because `PagesPanel` itself hides adding, renaming and the
 * row menu when the editor is read-only.
 */
export const pagesPanel = editorPanel({
  id: 'pages',
  order: 20,
  icon: Files,
  label: text('website:pages.title', 'Pages'),
  forViewers: true,
  load: () => import('./PagesPanel').then((file) => file.PagesPanel),
})

export const templatesPanel = editorPanel({
  id: 'templates',
  order: 25,
  icon: LayoutTemplate,
  label: text('editor:panels.templates', 'Templates'),
  isOfWorkspace: true,
  load: () => import('~/modules/websites/templates/TemplatesPanel').then((file) => file.TemplatesPanel),
})

export const dataPanel = editorPanel({
  id: 'data',
  order: 65,
  icon: Table2,
  label: text('sites:data.panel', 'Data pages'),
  load: () => import('~/modules/websites/dataPages/DataPanel').then((file) => file.DataPanel),
})

export const websitePanels = [
  addPanel,
  pagesPanel,
  templatesPanel,
  layersPanel,
  brandPanel,
  picturesPanel,
  dataPanel,
  historyPanel,
]
