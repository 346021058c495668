/*
 * Reads the digital cards of one workspace by display name; the id settles the order of equal
 * names.
 */
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

export const cardsQuery = (workspaceId: string) =>
  backendQuery(['mail-admin', 'cards', workspaceId], () =>
    backendClient.from('digital_cards').select('*').eq('workspace_id', workspaceId).order('display_name').order('id'),
  )
