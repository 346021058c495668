import { useEffect } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'

/** Only who stays with a message has read it. */
const untilRead = 1000

/** Lets the colleagues who share a mailbox see that the person has read a message. Nobody hears where that fails. */
export function useMarkReadReceipt(messageId: string): void {
  const workspace_id = useWorkspaceId()
  useEffect(() => {
    const mark = async () => {
      const receipt = { workspace_id, message_id: messageId, read_at: new Date().toISOString() }
      await backendClient.from('mail_read_receipts').upsert(receipt, { onConflict: 'message_id,user_id' })
    }
    const timer = setTimeout(() => void mark().catch(() => undefined), untilRead)
    return () => clearTimeout(timer)
  }, [workspace_id, messageId])
}
