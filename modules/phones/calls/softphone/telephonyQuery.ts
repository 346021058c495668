import { queryOptions } from '@tanstack/react-query'
import { callFunction } from '~/packages/db/callFunction'

/** Who carries the calls of a workspace, and whether an operator has opened telephony for it, where a provider is paid. */
export const telephonyQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['telephony', workspaceId],
    queryFn: async () => {
      const { telephony, isOpen } = await callFunction('telecom-voice-token', { workspaceId })
      return { telephony, isOpen }
    },
    enabled: workspaceId !== '',
    staleTime: 5 * 60_000,
  })
