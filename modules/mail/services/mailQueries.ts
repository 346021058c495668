import { queryOptions, type QueryClient } from '@tanstack/react-query'
import { callFunction } from '~/packages/db/callFunction'

/** What shows mail: lists, their numbers, and conversations. */
const mailQueries = ['mail-list', 'mail-counts', 'mail-conversation', 'mail-storage']

export const refreshMail = (queryClient: QueryClient) =>
  Promise.all(mailQueries.map((name) => queryClient.invalidateQueries({ queryKey: [name] })))

/** What a mail says, where that is known before its conversation shows it. */
export const keepBody = (queryClient: QueryClient, id: string, bodyHtml: string) =>
  queryClient.setQueryData(['mail-body', id], { id, body_html: bodyHtml, body_text: null, headers: null })

/** Whether mail to others leaves this copy. */
export const mailConnectionQuery = queryOptions({
  queryKey: ['mail-connection'],
  queryFn: () => callFunction('mail-connection', {}),
  staleTime: Infinity,
})
