import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useCallback, useEffect, useMemo, useState } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { catchUpKey, catchUpQuery } from '~/shared/catchUp/catchUpData'
import type { OfferedAction, OfferedItem } from '~/shared/catchUp/catchUpOffers'
import { useFeatures } from '~/shared/nav/featureContext'
import { useFeatureParts } from '~/shared/nav/FeatureParts'
import { useToday } from '~/shared/ui/useToday'
import { offeredItem, type CatchUpItem } from './catchUp'

/** Where modules hand in what waits there, by `useCatchUpOffer`. */
export const offerPlace = 'catch up items'

/** So long everything else waits for a module that does not answer, in milliseconds. */
const patience = 3000

/** Modules hand in their new lists a moment after these are read: until then the old ones would show again what is done. */
const rest = 400

type Offers = { isDone: boolean; kinds: Record<string, CatchUpItem[]> }

/** What waits in other modules, or was done there lately. What is done here leaves the list at once. */
export function useOfferedItems(isDone: boolean, markRead: (ids: string[]) => Promise<unknown>) {
  const queryClient = useQueryClient()
  const parts = useFeatureParts(offerPlace)
  const areKnown = useFeatures().complete === undefined
  const [isPatient, setPatient] = useState(true)
  useEffect(() => {
    const timer = setTimeout(() => setPatient(false), patience)
    return () => clearTimeout(timer)
  }, [])
  // Asked for here, so that it is on its way while the parts are fetched.
  const query = useQuery(catchUpQuery(useWorkspaceId(), useToday(), isDone))
  const [offers, setOffers] = useState<Offers>({ isDone, kinds: {} })
  const [gone, setGone] = useState<string[]>([])
  const offer = useCallback(
    (kind: string, items: OfferedItem[]) =>
      setOffers((all) => ({
        isDone,
        kinds: { ...(all.isDone === isDone ? all.kinds : {}), [kind]: items.map(offeredItem) },
      })),
    [isDone],
  )
  const kinds = offers.isDone === isDone ? Object.values(offers.kinds) : []
  return {
    query,
    place: useMemo(() => ({ isDone, offer }), [isDone, offer]),
    items: kinds.flat().filter(({ id }) => !gone.includes(id)),
    /** Whether more may come: entries that stand there already would move under the pointer. */
    isLoading: isPatient && !query.isError && (query.isLoading || !areKnown || kinds.length < parts.length),
    async act({ id, notices }: CatchUpItem, { run }: OfferedAction) {
      setGone((all) => [...all, id])
      try {
        await run()
        if (notices) void markRead(notices)
        await queryClient.invalidateQueries({ queryKey: [catchUpKey] })
        await new Promise((resolve) => setTimeout(resolve, rest))
      } catch {
        // The module has said so; the entry is back.
      } finally {
        setGone((all) => all.filter((one) => one !== id))
      }
    },
  }
}

export type OfferedItems = ReturnType<typeof useOfferedItems>
