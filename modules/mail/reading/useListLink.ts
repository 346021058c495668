import { useMailPlace } from './useMailPlace'

/** The way to a list of the mailbox, and whether one is there. */
export function useListLink(onChosen?: () => void) {
  const { view, addressOf } = useMailPlace()
  return (target: string) => ({
    to: addressOf({ view: target === 'inbox' ? undefined : target, message: undefined, q: undefined }),
    isCurrent: target === view || (target === 'inbox' && view === 'other'),
    onChosen,
  })
}

export type ListLink = ReturnType<typeof useListLink>
