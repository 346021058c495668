import { useEffect } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { ownChange } from '~/shared/live/ownChanges'

/** Only who stays with a message has read it. */
const untilRead = 1000

/** Lets the colleagues who share a mailbox see that the person has read a message. Nobody hears where that fails. */
export function useMarkReadReceipt(messageId: string): void {
  const workspace_id = useWorkspaceId()
  useEffect(() => {
    const mark = async () => {
      const receipt = { workspace_id, message_id: messageId, read_at: new Date().toISOString() }
      const marked = backendClient.from('mail_read_receipts').upsert(receipt, { onConflict: 'message_id,user_id' })
      await ownChange(
        marked
          .select('id, updated_at')
          .single()
          .throwOnError()
          .then(({ data }) => data),
      )
    }
    const timer = setTimeout(() => void mark().catch(() => undefined), untilRead)
    return () => clearTimeout(timer)
  }, [workspace_id, messageId])
}
