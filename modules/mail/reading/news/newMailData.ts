import { frameQuery } from '~/packages/core/workspace/frameAnswer'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** How many mails are unread in the inboxes of the person. */
export const newMailQuery = (workspaceId: string) =>
  frameQuery(
    'mail',
    ['new-mail', workspaceId],
    () => backendClient.rpc('count_new_mail', { p_workspace_id: workspaceId }),
    { workspaceId },
  )

const shortest = 3

export const foundMailQuery = (workspaceId: string, text: string) => {
  const words = text.length < shortest ? '' : text
  return backendQuery(['found-mail', workspaceId, words], () =>
    backendClient.rpc('find_mail', { p_workspace_id: workspaceId, p_query: words }),
  )
}
