import { useQuery } from '@tanstack/react-query'
import { translateRefusal } from './translateRefusal'
import { useTranslation } from './useTranslation'

/** Why something failed, as the backend has written it down, in the words of the reader. */
export function useStoredRefusal(words: string | null | undefined): string | undefined {
  const { i18n } = useTranslation()
  const { data } = useQuery({
    queryKey: ['stored-refusal', i18n.language, words],
    queryFn: () => translateRefusal(words!),
    enabled: Boolean(words),
    staleTime: Infinity,
  })
  return data ?? words ?? undefined
}
