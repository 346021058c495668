import { FileText, TextCursorInput } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

/** What stands beside every document on which fields are placed. */
export const fieldPanels = [
  editorPanel({
    id: 'fields',
    order: 20,
    icon: TextCursorInput,
    label: text('esignature:fields', 'Fields'),
    load: () => import('./FieldsPanel').then((file) => file.FieldsPanel),
  }),
  editorPanel({
    id: 'document',
    order: 30,
    icon: FileText,
    label: text('esignature:document', 'Document'),
    load: () => import('./DocumentPanel').then((file) => file.DocumentPanel),
  }),
]
