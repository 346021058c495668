import { useState, type ReactNode } from 'react'
import { useObservable } from '~/shared/editor/observable'
import { openFieldEditor, type EnvelopeEditor, type OpenedFields, type Refusal } from './envelopeEditor'
import { FieldEditor } from './FieldEditor'
import { fieldPanels } from './fieldPanels'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'

type Props = {
  /** Read once, when it opens. */
  opened: OpenedFields
  pdfPath: string | null
  lists: string[]
  backHref: string
  backLabel: string
  banner: (refusal: Refusal) => ReactNode
  actions: (editor: EnvelopeEditor) => ReactNode
}

/** The editor of fields for documents that everybody fills in alike, and that belong to another feature. */
export function OpenedFieldEditor({ opened, banner, actions, ...frame }: Props) {
  const [editor] = useState(() => openFieldEditor(opened))
  const refusal = useObservable(editor.refusal)
  const hasRoom = useMatchMedia('(min-width: 1024px)')
  return (
    <FieldEditor
      {...frame}
      editor={editor}
      panels={fieldPanels}
      firstPanel={hasRoom ? 'fields' : undefined}
      banner={refusal && banner(refusal)}
      actions={!refusal && actions(editor)}
    />
  )
}
