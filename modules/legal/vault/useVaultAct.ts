import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'

const lists = ['vault-user-keys', 'vault-collections', 'vault-people', 'vault-items', 'vault-audit']

/**
 * Does something with the vault, tells the person where it fails, and reads the lists anew. A mutation would keep what it was called
 * with, and contents must stay nowhere.
 */
export function useVaultAct(failureTitle: string) {
  const queryClient = useQueryClient()
  const [isBusy, setBusy] = useState(false)
  /** Whether it worked. */
  const act = async (work: () => Promise<unknown>): Promise<boolean> => {
    setBusy(true)
    const notices = import('~/shared/notices/showFailure')
    try {
      await work()
      void notices.then((file) => file.endFailure(failureTitle))
      return true
    } catch (error) {
      void notices.then((file) => file.showFailure(error, failureTitle))
      return false
    } finally {
      setBusy(false)
      for (const name of lists) void queryClient.invalidateQueries({ queryKey: [name] })
    }
  }
  return { isBusy, act }
}
