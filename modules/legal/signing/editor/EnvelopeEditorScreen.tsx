import { useQuery, useQueryClient } from '@tanstack/react-query'
import { Save, Send, Users } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useSearchParams } from 'react-router'
import { envelopeAddress } from '~/modules/legal/services/signing/envelopes'
import { envelopeList } from '~/modules/legal/signing/envelopeList'
import {
  envelopeQueries,
  envelopeQuery,
  fetchEnvelope,
  type WholeEnvelope,
} from '~/modules/legal/signing/envelopesData'
import { TemplateEditorScreen } from '~/modules/legal/signing/templates/TemplateEditorScreen'
import { SendEnvelopeDialog } from '~/modules/legal/signing/sending/SendEnvelopeDialog'
import { text } from '~/packages/core/text'
import { RecordView } from '~/shared/records/RecordView'
import { editorPanel } from '~/shared/editor/frame/editorPanel'
import { useObservable } from '~/shared/editor/observable'
import { useSavedId } from '~/shared/editor/saving/lastSaves'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { checkFieldsBeforeSend } from './checkFieldsBeforeSend'
import { openEnvelopeEditor, refusalOf, type Refusal } from './envelopeEditor'
import { FieldEditor } from './FieldEditor'
import { fieldPanels } from './fieldPanels'

const panels = [
  editorPanel({
    id: 'recipients',
    order: 10,
    icon: Users,
    label: text('esignature:recipients', 'Recipients'),
    load: () => import('./RecipientsPanel').then((file) => file.RecipientsPanel),
  }),
  ...fieldPanels,
]

/** Where the sender says who signs, and places their fields on the document. */
export function EnvelopeEditorScreen() {
  const [address] = useSearchParams()
  const templateId = address.get('template')
  return templateId ? (
    <TemplateEditorScreen key={templateId} id={templateId} />
  ) : (
    <OneEnvelope id={address.get('id') ?? ''} />
  )
}

function OneEnvelope({ id }: { id: string }) {
  const { t } = useTranslation('esignature')
  const envelope = useQuery(envelopeQuery(useSavedId(id)))
  const [round, setRound] = useState(0)
  return (
    <RecordView
      query={id ? envelope : { ...envelope, data: null, isPending: false }}
      isEdited
      failed={t('oneFailed', 'This envelope could not be loaded')}
      missing={t('missing', 'This envelope no longer exists, or you do not have access')}
      list={envelopeList}
    >
      {(found) => (
        <Editor
          key={`${found.id} ${round}`}
          envelope={found}
          onReload={() => void envelope.refetch().then(() => setRound(round + 1))}
        />
      )}
    </RecordView>
  )
}

function Editor({ envelope, onReload }: { envelope: WholeEnvelope; onReload: () => void }) {
  const { t } = useTranslation('esignature')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const [editor] = useState(() => openEnvelopeEditor(envelope))
  const { saveDocument } = editor
  const { fields, signers, isBulk } = useObservable(editor.content)
  const refusal = useObservable(editor.refusal)
  const hasRoom = useMatchMedia('(min-width: 1024px)')
  const [firstPanel] = useState(() => {
    if (signers.length === 0) return 'recipients'
    if (hasRoom) return signers.some(({ email }) => email) ? 'fields' : 'recipients'
    return undefined
  })
  const [isSending, setSending] = useState(false)
  const isWide = useMatchMedia('(min-width: 48rem)')

  // Another window has sent or planned it: nothing that is written here could be stored any more.
  const closed = refusalOf(envelope.status)
  useEffect(() => {
    if (closed && !isSending) editor.refusal.set(closed)
  }, [closed, editor, isSending])

  /** Stores the draft and leaves: where it was begun from a template, to that one. */
  async function saveEnvelopeDraft(): Promise<void> {
    if ((await saveDocument('manual')) !== true) {
      showToast({ kind: 'error', title: t('envelopeEditor.toasts.failedToSaveEnvelope', 'Failed to save envelope') })
      return
    }
    showToast({ title: t('envelopeEditor.toasts.envelopeSavedAsDraft', 'Envelope saved as draft') })
    const highlight = envelope.template_id ? `&highlight=${encodeURIComponent(envelope.template_id)}` : ''
    void navigate(`/ops/documents?tab=templates${highlight}`)
  }
  async function askToSend(): Promise<void> {
    const problem = checkFieldsBeforeSend(fields, signers, isBulk)
    if (problem) return showToast({ kind: 'error', title: problem })
    if ((await saveDocument('manual')) === true) {
      await queryClient.invalidateQueries({ queryKey: ['envelopes', 'one', envelope.id] })
      setSending(true)
    } else {
      showToast({ kind: 'error', title: t('envelopeEditor.toasts.failedToSaveEnvelope', 'Failed to save envelope') })
    }
  }
  return (
    <FieldEditor
      editor={editor}
      pdfPath={envelope.pdf_url}
      panels={panels}
      firstPanel={firstPanel}
      lists={envelopeQueries}
      backHref={envelopeList.href}
      backLabel={t('backToList', 'Back to the envelopes')}
      banner={refusal && <RefusalBanner refusal={refusal} id={envelope.id} onReload={onReload} />}
      actions={
        !refusal && (
          <>
            {isWide ? (
              <Button loading={false} onClick={() => saveEnvelopeDraft()}>
                {t('saveAsDraft', 'Save as draft')}
              </Button>
            ) : (
              <IconButton
                icon={Save}
                label={t('saveAsDraft', 'Save as draft')}
                onClick={() => void saveEnvelopeDraft()}
              />
            )}
            <Button variant="primary" icon={Send} loading={false} onClick={() => askToSend()}>
              {t('send', 'Send')}
            </Button>
          </>
        )
      }
    >
      {isSending && (
        <SendEnvelopeDialog
          id={envelope.id}
          onClose={() => {
            setSending(false)
            // The document may have been laid out before it failed: this draft goes on from there.
            void fetchEnvelope(envelope.id).then(({ updated_at }) => editor.goOnFrom(updated_at))
          }}
          onSent={() => void navigate(envelopeAddress(envelope.id))}
        />
      )}
    </FieldEditor>
  )
}

/** Why nothing can be changed here any more. */
function RefusalBanner({ refusal, id, onReload }: { refusal: Refusal; id: string; onReload: () => void }) {
  const { t } = useTranslation('esignature')
  const navigate = useNavigate()
  const words = {
    newer: t('isNewer', 'This envelope was changed in another window. Load it to go on from there.'),
    sent: t('isSent', 'This envelope was sent. What people sign no longer changes.'),
    scheduled: t('isScheduled', 'This envelope waits to be sent. Call that off to change it.'),
    closed: t('isClosed', 'This envelope is closed. Make a copy to send it again.'),
  }[refusal]
  return (
    <div
      role="alert"
      className="flex flex-wrap items-center gap-3 border-b bg-amber-soft px-4 py-2 text-sm text-amber-text"
    >
      <span className="flex-1">{words}</span>
      <Button size="sm" onClick={refusal === 'newer' ? onReload : () => void navigate(envelopeAddress(id))}>
        {refusal === 'newer' ? t('load', 'Load') : t('open', 'Open envelope')}
      </Button>
    </div>
  )
}
