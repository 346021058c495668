import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { rowOfCard } from './cards'

export const cardsQuery = (workspaceId: string) =>
  backendQuery(['mail-admin', 'cards', workspaceId], () =>
    backendClient.from('digital_cards').select('*').eq('workspace_id', workspaceId).order('display_name').order('id'),
  )

type Whose = { id: string; workspace_id: string; user_id: string }

/** Stores a card. "taken" where its address belongs to another one, of whatever company. */
export async function saveCard(whose: Whose, row: ReturnType<typeof rowOfCard>): Promise<'saved' | 'taken'> {
  const { error } = await backendClient
    .from('digital_cards')
    .upsert({ ...whose, ...row })
    .select('id')
    .single()
  if (error?.code === '23505') return 'taken'
  if (error) throw error
  return 'saved'
}
