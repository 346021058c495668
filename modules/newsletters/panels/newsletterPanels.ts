import { Braces, LayoutTemplate, ListChecks } from 'lucide-react'
import {
  addPanel,
  brandPanel,
  historyPanel,
  layersPanel,
  picturesPanel,
} from '~/modules/create/services/builder/panels'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export const newsletterPanels = [
  addPanel,
  layersPanel,
  editorPanel({
    id: 'fields',
    order: 45,
    icon: Braces,
    label: text('newsletter:fields.title', 'Fields'),
    load: () => import('./FieldsPanel').then((file) => file.FieldsPanel),
  }),
  editorPanel({
    id: 'templates',
    order: 48,
    icon: LayoutTemplate,
    label: text('editor:panels.templates', 'Templates'),
    load: () => import('~/modules/newsletters/templates/TemplatesPanel').then((file) => file.TemplatesPanel),
  }),
  brandPanel,
  picturesPanel,
  historyPanel,
  editorPanel({
    id: 'checks',
    order: 90,
    icon: ListChecks,
    label: text('newsletter:checks.title', 'Checks'),
    load: () => import('./ChecksPanel').then((file) => file.ChecksPanel),
  }),
]

/** The same while the checks have found what keeps the mail from being sent. */
export const urgentPanels = newsletterPanels.map((panel) =>
  panel.id === 'checks' ? { ...panel, notice: text('newsletter:checks.urgent', 'Something needs to be fixed') } : panel,
)
