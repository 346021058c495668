import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showFailure } from '~/shared/notices/showFailure'
import type { ChatMessage } from '~/modules/chat/messages/chatMessage'
import { savedQuery, setSaved } from './savedData'

/** Messages kept for later. A change shows at once, and goes back where it was refused. */
export function useSaved(isShown = true) {
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const query = savedQuery(workspaceId)
  const saved = useQuery({ ...query, enabled: isShown && workspaceId !== '' })
  const isSaved = ({ id }: ChatMessage) => saved.data?.some((message) => message.id === id) ?? false
  const toggleSaved = async (message: ChatMessage) => {
    const isNew = !isSaved(message)
    queryClient.setQueryData(query.queryKey, (messages) =>
      isNew ? [message, ...(messages ?? [])] : messages?.filter(({ id }) => id !== message.id),
    )
    try {
      await setSaved(workspaceId, message.id, isNew)
    } catch (error) {
      showFailure(error)
    }
    void queryClient.invalidateQueries({ queryKey: query.queryKey })
  }
  return { saved, isSaved, toggleSaved }
}
