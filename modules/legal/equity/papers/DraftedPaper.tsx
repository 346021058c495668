import { useMutation } from '@tanstack/react-query'
import { Download, FileText } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { useNavigate } from 'react-router'
import { AgreementStyles } from '~/modules/legal/services/signing/AgreementStyles'
import { agreementStyles, agreementText } from '~/modules/legal/services/signing/agreementText'
import { createEnvelope } from '~/modules/legal/services/signing/createEnvelope'
import { envelopeEditorAddress } from '~/modules/legal/services/signing/envelopes'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { MissingAI } from '~/shared/connections/MissingAI'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { showToast } from '~/shared/ui/showToast'
import { agreementType } from '~/modules/legal/equity/agreements/agreements'
import { keepAgreement } from '~/modules/legal/equity/agreements/agreementsData'
import { findPlaceholders, paperTypes } from './papers'

/** A paper as it was written, whatever is filled in by now. */
export type Draft = {
  html: string
  isPlain: boolean
  documentType: string
  jurisdiction: string
  /** The grant that it is about, if that exists. */
  grantId?: string
}

/** The paper as it will print, and what can be done with it. */
export function DraftedPaper({ draft }: { draft?: Draft }) {
  const { t, i18n } = useTranslation('equity')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const paper = useRef<HTMLElement>(null)
  // Whoever asked for it at the end of the form sees it, and what is still empty.
  useEffect(() => {
    paper.current?.scrollIntoView({ block: 'start' })
  }, [draft])
  const send = useMutation({
    mutationFn: async ({ html: contentHtml, documentType, jurisdiction, grantId }: Draft) => {
      const type = paperTypes[documentType]
      const label = type ? t(type.key, type.english) : documentType.replaceAll('_', ' ')
      const envelope = await createEnvelope(workspaceId, {
        templateId: null,
        name: `${label} – ${jurisdiction}`,
        contentHtml,
        contentFormat: 'html',
        fields: [],
        signingOrder: 'sequential',
        importMode: 'vector',
        signers: [],
      })
      // Then the grant tells how far it is.
      if (grantId && documentType === agreementType) await keepAgreement(grantId, contentHtml, envelope.id)
      return envelope
    },
    onSuccess: ({ id }) => {
      showToast({
        title: t('i18n.envelopeDraftCreatedAddSignersAnd', 'Envelope draft created — add signers and fields'),
      })
      void navigate(envelopeEditorAddress(id))
    },
    onError: (error) => console.error('[EquityDocumentGenerator] sendForSigning failed', error),
    meta: { failureTitle: t('paper.notSent', 'The envelope could not be created') },
  })
  if (!draft) {
    return (
      <EmptyState
        icon={FileText}
        title={t('paper.none', 'No draft yet')}
        text={t('paper.noneText', 'Choose a grant, and have its document written with its own terms')}
      />
    )
  }
  const download = async () => {
    // Whoever opens it elsewhere sees it as it looks here, with all its letters.
    const page = `<!doctype html><html><head><meta charset="utf-8"><style>${agreementStyles}</style></head><body><main class="agreement-text">${draft.html}</main></body></html>`
    const file = new Blob([page], { type: 'text/html' })
    await saveBlobToDevice(file, `${draft.documentType}_${draft.jurisdiction}_${Date.now()}.html`)
    showToast({ title: t('i18n.documentDownloaded', 'Document downloaded') })
  }
  const gaps = findPlaceholders(draft.html)
  return (
    <section
      ref={paper}
      aria-label={t('paper.paper', 'Document')}
      className="grid scroll-mt-6 grid-cols-[minmax(0,1fr)] content-start gap-4"
    >
      <div className="flex flex-wrap justify-end gap-2">
        <Button icon={Download} onClick={download}>
          {t('paper.download', 'Download')}
        </Button>
        <Button variant="primary" loading={send.isPending} onClick={() => send.mutate(draft)}>
          {t('paper.send', 'Send for signing')}
        </Button>
      </div>
      {draft.isPlain && (
        <MissingAI
          text={t(
            'paper.plain',
            'AI is not available here yet. This is the stored text with the details filled in, without your wish',
          )}
        />
      )}
      {gaps.length > 0 && (
        <output className="block rounded-md bg-amber-soft p-3 text-sm text-amber-text">
          {t('paper.gaps', 'Still empty: {{names}}', {
            names: new Intl.ListFormat(i18n.language).format(gaps),
          })}
        </output>
      )}
      <div className="mx-auto w-full max-w-form bg-[white] px-6 py-8 text-[black] shadow-sm sm:px-12 sm:py-14">
        <AgreementStyles />
        <article className="agreement-text" dangerouslySetInnerHTML={{ __html: agreementText(draft.html) }} />
      </div>
    </section>
  )
}
