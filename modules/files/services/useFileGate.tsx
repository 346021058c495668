import { useState, type ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { PendingApprovalDialog } from '~/shared/flow/approvals/PendingApprovalDialog'
import { readApprovalByEntity } from '~/shared/flow/approvals/approvalByEntity'
import { RequestApprovalDialog } from '~/shared/flow/approvals/RequestApprovalDialog'
import { verifyWorkflowApproval } from '~/shared/flow/triggers/verifyWorkflowApproval'
import { showToast } from '~/shared/ui/showToast'
import { storedFile, type LibraryFile } from './libraryFile'
import { approvalKinds, type FileRules, type GatedAction } from './rules'
import { useFileRules } from './rulesData'

type Question = { kind: string; file: LibraryFile; pendingId?: string; act: () => void }

export type FileGate = {
  /** Undefined while they are being read. */
  rulesOf: (file: Pick<LibraryFile, 'id'>) => FileRules | undefined
  hasFailed: boolean
  retry: () => void
  /** Does something with a file as soon as that is allowed, or says what stands in its way. */
  attempt: (action: GatedAction, file: LibraryFile, act: () => void) => void
  /** What is being asked of the person. */
  dialog: ReactNode
}

/** What whoever decides sees of a file. */
function factsOf(file: LibraryFile) {
  const { mimeType, previewKey, thumbKey } = storedFile(file)
  const thumbnail_url = previewKey ?? thumbKey ?? file.thumbnail_url
  return { file_name: file.name, file_type: mimeType ?? file.type, thumbnail_url }
}

/** Holds what people do with files to the rules of each. */
export function useFileGate(files: Pick<LibraryFile, 'id'>[]): FileGate {
  const { t } = useTranslation('files')
  const book = useFileRules(files.map(({ id }) => id))
  const [question, setQuestion] = useState<Question>()
  const refuse = (title: string, text?: string) => showToast({ kind: 'error', title, text })

  const cannot = (action: GatedAction, reason: string) => {
    const words = {
      download: t('assetDetail.cannotDownloadReason', 'Cannot download: {{reason}}', { reason }),
      share: t('assetDetail.cannotShareReason', 'Cannot share: {{reason}}', { reason }),
      print: t('assetDetail.cannotPrintReason', 'Cannot print: {{reason}}', { reason }),
    }
    refuse(words[action])
  }
  const blocked = {
    download: t('restrictedDownload', 'Downloading this file is restricted'),
    share: t('dam:share.restricted', 'Sharing this file is restricted'),
    print: t('restrictedPrint', 'Printing this file is restricted'),
  }

  async function askForApproval(action: GatedAction, file: LibraryFile, act: () => void) {
    const kind = approvalKinds[action]
    const { status, approvalId } = await readApprovalByEntity(kind, file.id, file.workspace_id)
    if (status === 'approved' && approvalId) {
      const { verified, reason } = await verifyWorkflowApproval(approvalId, 'approved', kind, file.id)
      if (verified) act()
      else cannot(action, reason ?? t('assetDetail.approvalNotVerified', 'Approval could not be verified'))
    } else if (approvalId && ['pending', 'under_review'].includes(status)) {
      setQuestion({ kind, file, pendingId: approvalId, act })
    } else setQuestion({ kind, file, act })
  }

  const close = () => setQuestion(undefined)
  return {
    rulesOf: ({ id }) => book.rulesOf(id),
    hasFailed: book.hasFailed,
    retry: book.retry,
    attempt(action, file, act) {
      const rule = book.rulesOf(file.id)?.[action]
      if (rule === 'allow') return act()
      if (rule === 'deny') return refuse(blocked[action])
      if (!rule) {
        showToast({
          kind: 'error',
          title: t('rulesNotRead', 'The permissions of this file could not be read'),
          action: { label: t('common:tryAgain', 'Try again'), onClick: book.retry },
        })
        return
      }
      askForApproval(action, file, act).catch((error: unknown) => {
        console.warn('[files] the approval could not be read:', error)
        cannot(action, t('assetDetail.approvalNotVerified', 'Approval could not be verified'))
      })
    },
    dialog: question?.pendingId ? (
      <PendingApprovalDialog
        approvalId={question.pendingId}
        onClose={close}
        onApproved={() => {
          close()
          question.act()
        }}
      />
    ) : (
      question && (
        <RequestApprovalDialog
          kind={question.kind}
          entityId={question.file.id}
          name={question.file.name}
          app="dam"
          facts={factsOf(question.file)}
          onClose={close}
        />
      )
    ),
  }
}
