import { useMutation } from '@tanstack/react-query'
import { Signature } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { writeText } from '~/modules/documents/body/writeText'
import { refreshReferences } from '~/modules/documents/schema/references/keepCurrent'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { suggestionsIn } from '~/modules/documents/suggestions/suggestions'
import { stepToSuggestion } from '~/modules/documents/suggestions/trackChanges'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useRecordAddress } from '~/shared/nav/useRecordAddress'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { sendDocumentToESign } from './sendDocumentToESign'

/** Sends the document to be signed, for those who may do that and where envelopes have a page to go on at. */
export function useSendToSign(beforeShowing?: () => void) {
  const { t } = useTranslation('editor')
  const navigate = useNavigate()
  const { editor, project, name, settings, isStored } = useDocumentEditor()
  const canSign = useModuleAccess().canAccess('esignature', 'contribute')
  const addressOf = useRecordAddress()
  const [id, setId] = useState(() => crypto.randomUUID())
  const { mutate, isPending } = useMutation({
    mutationFn: () => {
      refreshReferences(editor)
      const projectId = isStored.get() ? project.id : undefined
      return sendDocumentToESign({ id, name, html: writeText(editor.state.doc), settings: settings.get(), projectId })
    },
    onSuccess: ({ envelopeId, signingUrl }) => {
      setId(crypto.randomUUID())
      void navigate(addressOf('envelope', envelopeId) ?? signingUrl)
    },
    meta: { failureTitle: t('sign.notSent', 'The document could not be sent to eSign') },
  })
  if (!canSign || !addressOf('envelope', id)) return undefined

  /** Nobody may sign a clause that is struck out. */
  async function send(): Promise<void> {
    const { length: count } = suggestionsIn(editor.state.doc)
    if (count === 0) return mutate()
    const isShown = await askToConfirm({
      title: t('sign.settleFirst', 'Settle the suggestions first'),
      text: t('sign.open', {
        defaultValue_one:
          '{{count}} suggestion is still open. Accept or reject it, so that everybody signs the same text.',
        defaultValue_other:
          '{{count}} suggestions are still open. Accept or reject them, so that everybody signs the same text.',
        count,
      }),
      action: t('sign.showThem', 'Show suggestions'),
      danger: false,
    })
    if (!isShown) return undefined
    beforeShowing?.()
    stepToSuggestion(editor, 1)
    return undefined
  }
  return {
    icon: Signature,
    label: t('menu.sendToESign', 'Send to eSign…'),
    disabled: isPending,
    onSelect: () => void send(),
  }
}
