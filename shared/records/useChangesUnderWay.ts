import { useMutationState } from '@tanstack/react-query'

/** Changes that are still on their way, in their order: what is read meanwhile doesn't know them yet. */
export const useChangesUnderWay = <Change>(mutationKey: string[]): Change[] =>
  useMutationState({
    filters: { mutationKey, status: 'pending' },
    select: ({ state }) => state.variables as Change,
  })
