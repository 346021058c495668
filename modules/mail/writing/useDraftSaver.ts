import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { refreshMail } from '~/modules/mail/services/mailQueries'
import type { AskedMail } from '~/shared/mail/writeMail'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { ownMailboxesQuery, writingMailboxes } from '~/shared/signatures/signaturesData'
import { showToast } from '~/shared/ui/showToast'
import { createDraftSaver, type DraftState } from './draftSaver'
import { saveDraft, type MailStart } from './draftsData'
import { keptMail, markSaved, type KeptMail } from './keptMails'

/** Keeps the draft of a mail on the server. What is written without a connection is saved once that is back. */
export function useDraftSaver(asked: AskedMail, start: MailStart) {
  const { t } = useTranslation('writing')
  const queryClient = useQueryClient()
  const { workspaceId } = asked
  const [saved, setSaved] = useState<{ name: DraftState; at: Date }>()
  const [saver] = useState(() => {
    let isListed = start.isBegun
    let stopWaiting: (() => void) | undefined
    /** Also where the mail was closed meanwhile. */
    const saveOnceOnline = () => {
      stopWaiting ??= onlineMonitor.subscribe((isOnline) => {
        if (!isOnline) return
        stopWaiting?.()
        stopWaiting = undefined
        void made.flush().catch(() => undefined)
      })
    }
    let hasMailbox = true
    const made = createDraftSaver<KeptMail>(
      async (changed) => {
        // It may have been closed and opened again before there was a connection.
        const mail = keptMail(asked) ?? changed
        const all = writingMailboxes(await queryClient.ensureQueryData(ownMailboxesQuery(workspaceId)))
        const from = all.find(({ id }) => id === mail.mailboxId) ?? all[0]
        hasMailbox = from !== undefined
        if (!from) throw new Error('There is no mailbox to keep the draft in')
        await saveDraft({ ...start, id: start.draftId, workspaceId }, from, mail)
      },
      (name, error) => {
        setSaved({ name, at: new Date() })
        if (name === 'saved') {
          markSaved(asked)
          if (!isListed) void refreshMail(queryClient)
          isListed = true
        }
        if (name !== 'unsaved') return
        saveOnceOnline()
        // It says that it is kept on this device, and that is all there is to say.
        if (!onlineMonitor.online || !hasMailbox) return
        console.error('[mail] draft', error)
        showToast({ kind: 'error', title: t('mail.couldntSaveDraft', "Couldn't save draft") })
      },
    )
    return made
  })
  return { saver, saved }
}
