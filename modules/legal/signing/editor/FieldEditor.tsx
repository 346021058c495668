import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EditorFrame } from '~/shared/editor/frame/EditorFrame'
import type { EditorPanel } from '~/shared/editor/frame/editorPanel'
import { useObservable } from '~/shared/editor/observable'
import { useRecordSaving } from '~/shared/editor/saving/useRecordSaving'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { EnvelopeEditorContext, type EnvelopeEditor } from './envelopeEditor'
import { FieldInspector } from './FieldInspector'
import { PdfStage } from './PdfStage'
import { TextStage } from './TextStage'

type Props = {
  editor: EnvelopeEditor
  /** The file of the document, unless it is a text. */
  pdfPath: string | null
  panels: EditorPanel[]
  firstPanel?: string
  /** The queries to be read again when it closes. */
  lists: string[]
  backHref: string
  backLabel: string
  /** Why nothing can be changed any more. */
  banner?: ReactNode
  actions: ReactNode
  /** Dialogs. */
  children?: ReactNode
}

/** Where fields are placed on a document, whatever becomes of it: an envelope, a link, or a template. */
export function FieldEditor(props: Props) {
  const { editor, pdfPath, panels, firstPanel, lists, backHref, backLabel, banner, actions, children } = props
  const { t } = useTranslation('esignature')
  const { name, fields } = useObservable(editor.content)
  const selectedId = useObservable(editor.selected)
  const refusal = useObservable(editor.refusal)
  const hasRoom = useMatchMedia('(min-width: 1024px)')
  const [panel, setPanel] = useState(firstPanel)
  /** On small screens the panel lies over the place at which the person wants to tap. */
  const isPlacing = useObservable(editor.placing) !== undefined
  const selected = fields.find(({ id }) => id === selectedId)
  usePageTitle(name)
  useRecordSaving(editor, lists)
  return (
    <EnvelopeEditorContext value={editor}>
      <EditorFrame
        name={name || t('untitled', 'Untitled')}
        backHref={backHref}
        backLabel={backLabel}
        saving={refusal ? undefined : editor}
        history={editor.history}
        panels={panels}
        panel={isPlacing && !hasRoom ? undefined : panel}
        onPanel={setPanel}
        keys={[{ keys: 'Escape', run: () => editor.placing.set(undefined) }]}
        banner={banner}
        inspector={selected && !refusal && <FieldInspector key={selected.id} field={selected} pdfPath={pdfPath} />}
        actions={actions}
      >
        <div className="min-w-0 flex-1 overflow-y-auto bg-muted px-4 py-6 md:px-8">
          <div className="mx-auto max-w-[840px]">
            {editor.format === 'html' ? <TextStage /> : <PdfStage path={pdfPath} />}
          </div>
        </div>
      </EditorFrame>
      {children}
    </EnvelopeEditorContext>
  )
}
