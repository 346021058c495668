import { useQueryClient } from '@tanstack/react-query'
import type { HistoryEntry } from './history'
import { insertHistory } from './historyData'

/** Adds to the history of customer records, and to the pages that show it. */
export function useWriteHistory() {
  const queryClient = useQueryClient()
  return async (workspaceId: string, ...entries: HistoryEntry[]): Promise<void> => {
    await insertHistory(workspaceId, ...entries)
    void queryClient.invalidateQueries({ queryKey: ['crm-activities'] })
  }
}
