import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { AnswerOf } from '~/packages/db/answerOf'

/** Addresses from which campaigns are sent, beside the mailboxes of the workspace. */
export const senderAddressesQuery = (workspaceId: string) =>
  backendQuery(['campaign-senders', workspaceId, 'own'], () =>
    backendClient
      .from('hub_sender_addresses')
      .select('id, email, name, reply_to')
      .eq('workspace_id', workspaceId)
      .order('email'),
  )

export type SenderAddress = AnswerOf<typeof senderAddressesQuery>[number]

/** Repeated with the same id after a lost answer it is still one address. */
export async function keepSenderAddress(address: SenderAddress & { workspace_id: string }): Promise<void> {
  await backendClient.from('hub_sender_addresses').upsert(address).throwOnError()
}
