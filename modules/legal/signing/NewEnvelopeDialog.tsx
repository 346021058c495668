import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { envelopeEditorAddress } from '~/modules/legal/services/signing/envelopes'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { ChooseDocumentDialog, type ChosenDocument } from './ChooseDocumentDialog'
import { startFromDocument, startFromFile, startFromTemplate } from './startEnvelope'
import { useEnvelopes } from './useEnvelopes'

/** Begins an envelope with what people are to sign. The agreement that the workspace uses most stands there already. */
export function NewEnvelopeDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('esignature')
  const workspaceId = useWorkspaceId()
  const [address] = useSearchParams()
  const { refresh } = useEnvelopes()
  const { default_msa_template_id: usual } = useWorkspaceSettings().settings
  const [id] = useState(() => crypto.randomUUID())
  const dealId = address.get('deal')
  const start = { workspaceId, id, ...(dealId && { metadata: { deal_id: dealId } }) }

  async function begin(chosen: ChosenDocument): Promise<string | undefined> {
    const made =
      'file' in chosen
        ? await startFromFile(start, chosen.file)
        : 'documentId' in chosen
          ? await startFromDocument(start, chosen.documentId)
          : await startFromTemplate(start, chosen.template)
    if (!made) return undefined
    void refresh()
    return envelopeEditorAddress(made)
  }
  return (
    <ChooseDocumentDialog
      title={t('nav:newEnvelope', 'New Envelope')}
      text={t('newText', 'Choose what people are to sign. Then you place their fields.')}
      // What is signed for a deal is its contract.
      purpose={dealId ? 'contract' : 'signature'}
      usualTemplate={typeof usual === 'string' ? usual : null}
      begin={begin}
      onClose={onClose}
    />
  )
}
