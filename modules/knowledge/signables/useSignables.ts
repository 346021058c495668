/*
 * Wraps the calls of signablesData so that the lists are read anew after each of them. The two
 * that create something also ask place for the workspace first; the others pass their arguments
 * straight on.
 */
import { useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import * as data from './signablesData'

/** What one does with templates and what is sent of them. Every list of them follows. */
export function useSignables() {
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  // Throws while the workspace or user is still empty. It is called inside async functions, so
  // callers get a rejected promise.
  const place = () => {
    if (!workspaceId || !userId) throw new Error('No workspace or user')
    return workspaceId
  }
  const refresh = () =>
    Promise.all(data.signableLists.map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
  const following =
    <Given extends unknown[], Answer>(act: (...given: Given) => Promise<Answer>) =>
    async (...given: Given): Promise<Answer> => {
      try {
        return await act(...given)
      } finally {
        // Runs after a failure too, and the caller's promise waits for it.
        await refresh()
      }
    }
  return {
    createTemplate: following(async (template: data.NewTemplate) => data.createTemplate(place(), template)),
    updateTemplate: following(data.updateTemplate),
    createRequest: following(async (request: data.NewRequest) => data.createRequest(place(), request)),
    sendRequest: following(data.sendRequest),
    remindRequest: following(data.remindRequest),
    makeSignedPaper: following(data.makeSignedPaper),
    recallRequest: following(data.recallRequest),
    changeDraft: following(data.changeDraft),
  }
}
