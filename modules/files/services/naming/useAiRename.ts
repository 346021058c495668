import { useState } from 'react'
import { suggestFileNames, type NamedFile, type NameProposal } from './suggestFileNames'

type Options = { context?: string; signal?: AbortSignal }

/** Asks for better names of files, and leaves out those that stay as they are. */
export function useAiRename() {
  const [isLoading, setLoading] = useState(false)
  const [error, setError] = useState<string>()
  const suggest = async (files: NamedFile[], { context, signal }: Options = {}): Promise<NameProposal[]> => {
    if (files.length === 0) return []
    setLoading(true)
    setError(undefined)
    try {
      const names = await suggestFileNames(files, context, signal)
      return files.flatMap(({ id, name }) => {
        const suggestion = names.get(id)
        return suggestion && suggestion !== name ? [{ id, original: name, suggestion }] : []
      })
    } catch (failure) {
      setError((failure instanceof Error && failure.message) || 'AI rename failed')
      throw failure
    } finally {
      setLoading(false)
    }
  }
  return { suggest, isLoading, error }
}
