import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'

type Card = Database['public']['Tables']['digital_cards']['Insert'] & { id: string }

/** Stores a digital card. Answers "taken" where its address belongs to another one, of whatever company. */
export async function storeCard(card: Card): Promise<'saved' | 'taken'> {
  const { error } = await backendClient.from('digital_cards').upsert(card).select('id').single()
  if (error?.code === '23505') return 'taken'
  if (error) throw error
  return 'saved'
}
