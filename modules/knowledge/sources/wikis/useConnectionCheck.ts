import { useQueryClient } from '@tanstack/react-query'

/** Looks whether a connection has ended meanwhile, where the service could not be asked: then its row offers a new one. */
export function useConnectionCheck() {
  const queryClient = useQueryClient()
  return async <Answer>(answer: Promise<Answer>): Promise<Answer> => {
    try {
      return await answer
    } catch (error) {
      void queryClient.invalidateQueries({ queryKey: ['omnar-connections'] })
      throw error
    }
  }
}
