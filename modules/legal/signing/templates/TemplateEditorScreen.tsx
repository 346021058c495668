/*
 * Loads an agreement template and opens it in the field editor, with panels for signers and
 * fields. The screen holds the query and a round number; the inner Editor creates its editing
 * state once per mount and keeps it. When the editor reports a refusal, a banner replaces the Done
 * button, and loading again fetches the template and raises the round, which mounts a new Editor
 * on the fresh data.
 */
import { useQuery } from '@tanstack/react-query'
import { Users } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { FieldEditor } from '~/modules/legal/signing/editor/FieldEditor'
import { fieldPanels } from '~/modules/legal/signing/editor/fieldPanels'
import { envelopeList } from '~/modules/legal/signing/envelopeList'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'
import { useObservable } from '~/shared/editor/observable'
import { useSavedId } from '~/shared/editor/saving/lastSaves'
import { RecordView } from '~/shared/records/RecordView'
import { Button } from '~/shared/ui/Button'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { agreementTemplateQuery, type AgreementTemplate } from './agreementTemplates'
import { openTemplateEditor } from './openTemplateEditor'

/**
 * Built once outside the components, so the editor gets the same array at each render. The signers
 * panel fetches its code when load is called.
 */
const panels = [
  editorPanel({
    id: 'signers',
    order: 10,
    icon: Users,
    label: text('esignature:signers', 'Signers'),
    load: () => import('./TemplateSigners').then((file) => file.TemplateSigners),
  }),
  ...fieldPanels,
]

/** The text, the signers and the fields with which envelopes of a template begin. */
export function TemplateEditorScreen({ id }: { id: string }) {
  const { t } = useTranslation('esignature')
  // Fetching again on window focus is off, so coming back to the window doesn't swap the template
  // under somebody who is editing it.
  const template = useQuery({ ...agreementTemplateQuery(useSavedId(id)), refetchOnWindowFocus: false })
  // Serves as the key of Editor. It goes up after the refetch has ended, not before, because a new
  // Editor reads its template while mounting.
  const [round, setRound] = useState(0)
  return (
    <RecordView
      query={template}
      isEdited
      failed={t('templateFailed', 'This template could not be loaded')}
      missing={t('templateMissing', 'This template no longer exists, or you do not have access')}
      list={envelopeList}
    >
      {(found) => (
        <Editor key={round} template={found} onReload={() => void template.refetch().then(() => setRound(round + 1))} />
      )}
    </RecordView>
  )
}

const lists = ['agreement-templates']
/**
 * Both the back link and the end of editing lead here.
 */
const templatesAddress = '/ops/documents'

function Editor({ template, onReload }: { template: AgreementTemplate; onReload: () => void }) {
  const { t } = useTranslation('esignature')
  const navigate = useNavigate()
  // The initializer runs on the first render alone. A later template prop doesn't reach this
  // editor, so new data needs a new mount through the key.
  const [editor] = useState(() => openTemplateEditor(template))
  const refusal = useObservable(editor.refusal)
  // On a window of 1024 pixels or more a panel is open from the start: a template with two signers
  // opens on 'fields', one with none on 'signers', since fields are given to signers. At 800
  // pixels no first panel is named.
  const hasRoom = useMatchMedia('(min-width: 1024px)')
  const finish = async () => {
    // Leaves only when the save returns exactly true. With any other result the person stays here
    // with the work still open. The id in the address lets the list point out the template.
    if ((await editor.saveDocument('manual')) === true) await navigate(`${templatesAddress}?highlight=${template.id}`)
  }
  return (
    <FieldEditor
      editor={editor}
      pdfPath={template.content.pdfPath ?? null}
      panels={panels}
      firstPanel={hasRoom ? (template.content.signers.length > 0 ? 'fields' : 'signers') : undefined}
      lists={lists}
      backHref={templatesAddress}
      backLabel={t('toTemplates', 'Back to the templates')}
      banner={
        refusal && (
          <div
            role="alert"
            className="flex items-center gap-3 border-b bg-amber-soft px-4 py-2 text-sm text-amber-text"
          >
            <span className="flex-1">
              {t('templateNewer', 'This template was changed in another window. Load it to go on from there.')}
            </span>
            <Button size="sm" onClick={onReload}>
              {t('load', 'Load')}
            </Button>
          </div>
        )
      }
      actions={
        !refusal && (
          <Button variant="primary" loading={false} onClick={finish}>
            {t('done', 'Done')}
          </Button>
        )
      }
    />
  )
}
