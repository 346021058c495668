/*
 * Decides whether an action on a file runs, is refused or goes through an approval first. With
 * rules at hand, attempt passes straight to hold, which makes that decision. Otherwise it asks for
 * them and calls hold when they arrive, noting the press in a ref meanwhile so that a repeated one
 * is ignored. The dialog returned belongs to the approval and has to be rendered by the caller.
 */
import { type ReactNode, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useApprovedAct } from '~/shared/flow/approvals/useApprovedAct'
import { showToast } from '~/shared/ui/showToast'
import { storedFile, type LibraryFile } from './libraryFile'
import { approvalKinds, type FileRules, type GatedAction } from './rules'
import { useFileRules } from './rulesData'

export type FileGate = {
  /** Undefined while they are being read. */
  rulesOf: (file: Pick<LibraryFile, 'id'>) => FileRules | undefined
  /** Waits for them; undefined where they cannot be read. */
  askRules: (file: Pick<LibraryFile, 'id'>) => Promise<FileRules | undefined>
  /**
   * Comes with retry straight from the rules reader, for callers that show the failure themselves.
   */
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
  // Takes the stored preview first, then the stored thumbnail, and the address on the record only
  // if neither key exists. The field can therefore hold a storage key instead of an address.
  const thumbnail_url = previewKey ?? thumbKey ?? file.thumbnail_url
  return { file_name: file.name, file_type: mimeType ?? file.type, thumbnail_url }
}

/** Holds what people do with files to the rules of each. */
export function useFileGate(files: Pick<LibraryFile, 'id'>[]): FileGate {
  const { t } = useTranslation('files')
  const book = useFileRules(files.map(({ id }) => id))
  const approved = useApprovedAct()
  /** What was pressed before the rules were there. */
  const waiting = useRef(new Set<string>())
  const refuse = (title: string, text?: string) => showToast({ kind: 'error', title, text })

  // Words a failed approval for the action that was tried, while blocked below holds the titles
  // for a plain denial.
  const cannot = (action: GatedAction, reason: string) => {
    const words = {
      download: t('assetDetail.cannotDownloadReason', 'Cannot download: {{reason}}', { reason }),
      share: t('assetDetail.cannotShareReason', 'Cannot share: {{reason}}', { reason }),
      publish: t('assetDetail.cannotPublishReason', 'Cannot publish: {{reason}}', { reason }),
      print: t('assetDetail.cannotPrintReason', 'Cannot print: {{reason}}', { reason }),
    }
    refuse(words[action])
  }
  const blocked = {
    download: t('restrictedDownload', 'Downloading this file is restricted'),
    share: t('dam:share.restricted', 'Sharing this file is restricted'),
    publish: t('restrictedPublish', 'Publishing this file is restricted'),
    print: t('restrictedPrint', 'Printing this file is restricted'),
  }

  // Takes one of four ways: 'allow' acts at once, 'deny' refuses, a missing rule offers to read
  // the rules again, and any other value starts an approval.
  const hold = (rules: FileRules | undefined, action: GatedAction, file: LibraryFile, act: () => void) => {
    const rule = rules?.[action]
    if (rule === 'allow') return act()
    if (rule === 'deny') return refuse(blocked[action])
    // Unknown rules never let the action through. Trying again only reads the rules, so the person
    // has to press once more afterwards.
    if (!rule) {
      showToast({
        kind: 'error',
        title: t('rulesNotRead', 'The permissions of this file could not be read'),
        action: { label: t('common:tryAgain', 'Try again'), onClick: book.retry },
      })
      return
    }
    // From here act is in the hands of the approval, which gets it together with the facts about
    // the file.
    void approved.attempt({
      kind: approvalKinds[action],
      entityId: file.id,
      workspaceId: file.workspace_id,
      name: file.name,
      app: 'dam',
      facts: factsOf(file),
      act,
      onFailed: (reason) =>
        cannot(action, reason ?? t('assetDetail.approvalNotVerified', 'Approval could not be verified')),
    })
  }

  return {
    rulesOf: ({ id }) => book.rulesOf(id),
    askRules: ({ id }) => book.ask(id),
    hasFailed: book.hasFailed,
    retry: book.retry,
    attempt(action, file, act) {
      const known = book.rulesOf(file.id)
      if (known) return hold(known, action, file, act)
      // Action and file together, as in 'share a1', so waiting to share a file does not block a
      // download of the same one.
      const asked = `${action} ${file.id}`
      if (waiting.current.has(asked)) return
      waiting.current.add(asked)
      void book.ask(file.id).then((rules) => {
        // Removed before hold runs, so that a later press is taken up again even if this one ends
        // in a refusal.
        waiting.current.delete(asked)
        hold(rules, action, file, act)
      })
    },
    dialog: approved.dialog,
  }
}
