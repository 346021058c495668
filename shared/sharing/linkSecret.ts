import { queryOptions } from '@tanstack/react-query'
import { callFunction } from '~/packages/db/callFunction'

/** What the address of a link for people outside ends in, for whoever may hand it on. `kind` is that of its table. */
export const linkSecretQuery = (kind: string, id: string) =>
  queryOptions({
    queryKey: ['link-secret', kind, id],
    queryFn: async () => (await callFunction('link-address', { kind, id })).secret,
    staleTime: Infinity,
  })

/** Gives a link this password, or with an empty one none. Answers its secret. */
export const setLinkPassword = async (kind: string, id: string, password: string): Promise<string> =>
  (await callFunction('link-address', { kind, id, password })).secret
