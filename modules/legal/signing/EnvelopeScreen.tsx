import { timeThere } from '~/packages/core/calendar/timeThere'
import { useMutation, useQuery } from '@tanstack/react-query'
import { Ban, BellRing, Copy, Download, PencilLine, Send, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useParams } from 'react-router'
import { proposalAddress } from '~/modules/growth/services/proposals'
import { envelopeEditorAddress, isRecalled } from '~/modules/legal/services/signing/envelopes'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { Person } from '~/shared/people/Person'
import { RecordView } from '~/shared/records/RecordView'
import { SigningColors } from '~/modules/legal/services/signing/useBrandColorVariables'
import { BackToList } from '~/shared/ui/BackToList'
import { PageHead } from '~/shared/ui/PageHead'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { BulkCopies } from './BulkCopies'
import { EnvelopeEditorContext, openEnvelopeEditor } from './editor/envelopeEditor'
import { PdfStage } from './editor/PdfStage'
import { TextStage } from './editor/TextStage'
import { EnvelopeBadge } from './EnvelopeBadge'
import { EnvelopeEvents } from './EnvelopeEvents'
import { envelopeList } from './envelopeList'
import { envelopeQuery, type WholeEnvelope } from './envelopesData'
import { RecallDialog } from './RecallDialog'
import { readEnvelopeFile } from './sending/prepareDocument'
import { SendEnvelopeDialog } from './sending/SendEnvelopeDialog'
import { EnvelopeSigners } from './EnvelopeSigners'
import { fetchSigned } from './finishedFiles'
import { DocumentCompletedActions } from './DocumentCompletedActions'
import { copyEnvelope } from './startEnvelope'
import { useEnvelopes } from './useEnvelopes'
import { useSigningRights } from './useSigningRights'
import { showToast } from '~/shared/ui/showToast'

/** One envelope: what is signed, who has to, and what has happened. */
export function EnvelopeScreen() {
  const { t } = useTranslation('esignature')
  const { id = '' } = useParams()
  return (
    <RecordView
      query={useQuery(envelopeQuery(id))}
      failed={t('oneFailed', 'This envelope could not be loaded')}
      missing={t('missing', 'This envelope no longer exists, or you do not have access')}
      list={envelopeList}
    >
      {(found) => <Envelope key={found.id} envelope={found} />}
    </RecordView>
  )
}

function Envelope({ envelope }: { envelope: WholeEnvelope }) {
  const { t, i18n } = useTranslation('esignature')
  const navigate = useNavigate()
  const { canSend } = useSigningRights()
  const { askToDelete, remind, refresh, updateEnvelope } = useEnvelopes()
  const [asks, setAsks] = useState<'send' | 'recall'>()
  const { id, name, status, signers } = envelope
  const { source_type, proposal_id } = envelope.metadata
  const isProposal = source_type === 'proposal'
  const isOpen = status === 'draft' || status === 'scheduled'
  usePageTitle(name)

  const waiting = signers.filter((one) => ['notified', 'viewed', 'in_progress'].includes(one.status))
  const copy = useMutation({
    mutationFn: () => copyEnvelope(envelope, crypto.randomUUID()),
    onSuccess: (made) => {
      void refresh()
      void navigate(envelopeEditorAddress(made))
    },
    meta: { failureTitle: t('notCopied', 'The envelope could not be copied') },
  })
  const callOff = useMutation({
    mutationFn: () => updateEnvelope({ id, updates: { status: 'draft' } }),
    onSuccess: () => showToast({ title: t('calledOff', 'Called off. It is a draft again') }),
    meta: { failureTitle: t('notCalledOff', 'It could not be called off') },
  })
  const download = useMutation({
    mutationFn: async () => {
      if (status === 'completed') {
        const { blob, filename } = await fetchSigned(envelope)
        await saveBlobToDevice(blob, filename)
        return
      }
      const path = envelope.pdf_url
      if (!path) throw new Error(t('noFile', 'There is no file yet'))
      await saveBlobToDevice(new Blob([await readEnvelopeFile(path)], { type: 'application/pdf' }), `${name}.pdf`)
    },
    meta: { failureTitle: t('envelopeDetails.toasts.failedToDownloadFile', 'Failed to download file') },
  })
  const main = !canSend ? null : status === 'draft' && signers.length === 0 ? (
    <Button variant="primary" icon={PencilLine} onClick={() => void navigate(envelopeEditorAddress(id))}>
      {t('edit', 'Edit')}
    </Button>
  ) : isOpen ? (
    <Button variant="primary" icon={Send} onClick={() => setAsks('send')}>
      {t('send', 'Send')}
    </Button>
  ) : status === 'sent' && waiting.length > 0 && !isProposal ? (
    <Button
      variant="primary"
      icon={BellRing}
      loading={remind.isPending}
      onClick={() => {
        for (const signer of waiting) remind.mutate({ envelope, signer })
      }}
    >
      {t('remind', 'Remind')}
    </Button>
  ) : status === 'completed' && envelope.pdf_url ? (
    <Button variant="primary" icon={Download} loading={download.isPending} onClick={() => download.mutate()}>
      {t('download', 'Download')}
    </Button>
  ) : null

  return (
    <main className="flex min-h-0 min-w-0 flex-1 flex-col bg-card [--ground:hsl(var(--card))]">
      <SigningColors />
      <PageHead
        hasLine
        title={name}
        path={<BackToList href={envelopeList.href} />}
        beside={<EnvelopeBadge status={status} />}
        actions={
          <>
            {main}
            <MoreMenu
              entries={[
                canSend &&
                  status === 'draft' && {
                    label: t('edit', 'Edit'),
                    icon: PencilLine,
                    href: envelopeEditorAddress(id),
                  },
                canSend &&
                  status === 'scheduled' && {
                    label: t('callOff', 'Call off'),
                    icon: Ban,
                    onSelect: () => callOff.mutate(),
                  },
                envelope.pdf_url !== null && {
                  label: t('downloadDocument', 'Download document'),
                  icon: Download,
                  onSelect: () => download.mutate(),
                },
                canSend &&
                  !isOpen &&
                  !isProposal && { label: t('copy', 'Make a copy'), icon: Copy, onSelect: () => copy.mutate() },
                canSend &&
                  status === 'sent' &&
                  !isProposal &&
                  !envelope.is_bulk_send && {
                    label: t('recall', 'Recall'),
                    icon: Ban,
                    danger: true,
                    onSelect: () => setAsks('recall'),
                  },
                canSend &&
                  (status === 'draft' || isRecalled(status)) && {
                    label: t('common:delete', 'Delete'),
                    icon: Trash2,
                    danger: true,
                    onSelect: () => void askToDelete([envelope], () => void navigate(envelopeList.href)),
                  },
              ]}
            />
          </>
        }
      />
      <div className="flex min-h-0 flex-1 max-lg:flex-col max-lg:overflow-y-auto">
        <aside className="order-last bg-card px-5 py-5 max-lg:order-first lg:w-panel lg:shrink-0 lg:overflow-y-auto lg:border-s">
          {status === 'scheduled' && envelope.scheduled_send_at && (
            <p className="mb-4 rounded-md bg-purple-soft px-3 py-2 text-sm text-purple-text">
              {t('goesOut', 'Goes out on {{time}}', {
                time: new Date(envelope.scheduled_send_at).toLocaleString(i18n.language, {
                  dateStyle: 'full',
                  timeStyle: 'short',
                }),
              })}
              <span className="block text-xs">
                {timeThere(envelope.scheduled_send_at, envelope.scheduled_send_at, envelope.scheduled_timezone)}
              </span>
            </p>
          )}
          {status === 'completed' && !isProposal && envelope.pdf_url && (
            <DocumentCompletedActions envelope={envelope} onRefresh={refresh} />
          )}
          {envelope.is_bulk_send && status === 'sent' ? (
            <BulkCopies envelope={envelope} />
          ) : (
            <EnvelopeSigners envelope={envelope} />
          )}
          <div className="mt-5 border-t pt-3">
            <PropertyList>
              <Property
                label={t('sender', 'Sender')}
                value={envelope.created_by}
                show={(person) => person && <Person id={person} />}
              />
              {!isOpen && (
                <>
                  <Property
                    label={t('sentOn', 'Sent')}
                    value={envelope.sent_at}
                    show={(day) => day && <Day value={day} />}
                  />
                  <Property
                    label={t('until', 'Sign by')}
                    value={envelope.expires_at}
                    show={(day) => day && <Day value={day} />}
                  />
                </>
              )}
            </PropertyList>
          </div>
          {!isOpen && (
            <div className="mt-5 border-t pt-4">
              <h2 className="mb-1 text-sm font-semibold">{t('events', 'What happened')}</h2>
              <EnvelopeEvents id={id} />
            </div>
          )}
        </aside>
        <div className="flex-1 bg-background px-4 py-6 md:px-8 lg:overflow-y-auto">
          <div className="mx-auto max-w-[840px]">
            {isProposal && typeof proposal_id === 'string' ? (
              <p className="text-center text-sm text-muted-foreground">
                <Button onClick={() => void navigate(proposalAddress(proposal_id))}>
                  {t('openProposal', 'Open the proposal')}
                </Button>
              </p>
            ) : (
              <ShownDocument key={envelope.updated_at} envelope={envelope} />
            )}
          </div>
        </div>
      </div>
      {asks === 'send' && <SendEnvelopeDialog id={id} onClose={() => setAsks(undefined)} />}
      {asks === 'recall' && <RecallDialog id={id} onClose={() => setAsks(undefined)} />}
    </main>
  )
}

/** The document with its fields, as the editor has it, where nothing can be changed. */
function ShownDocument({ envelope }: { envelope: WholeEnvelope }) {
  const signed = envelope.final_document_url
  const [shown] = useState(() => {
    // What people have filled in stands on the signed document itself.
    const editor = openEnvelopeEditor(signed ? { ...envelope, fields: [] } : envelope)
    editor.refusal.set('closed')
    return editor
  })
  const isText = envelope.content_format === 'html' && (envelope.status === 'draft' || !envelope.pdf_url)
  return (
    <EnvelopeEditorContext value={shown}>
      {isText ? <TextStage /> : <PdfStage path={signed ?? envelope.pdf_url} />}
    </EnvelopeEditorContext>
  )
}
