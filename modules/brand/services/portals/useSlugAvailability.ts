import { useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { useSettled } from '~/shared/ui/useSettled'

const shortest = 2

/** Whether nobody has an address yet, asked while it is being typed; null as long as that is not known. */
export function usePortalSlugAvailability(slug: string, excludeId?: string) {
  const typed = slug.trim()
  const wanted = useSettled(typed, 250)
  const isLongEnough = typed.length >= shortest
  const { data, isFetching } = useQuery({
    queryKey: ['portal-slug-check', wanted, excludeId ?? null],
    queryFn: async ({ signal }) => {
      const wish = { p_slug: wanted, p_exclude_id: excludeId }
      return (await backendClient.rpc('check_portal_slug_available', wish).abortSignal(signal).throwOnError()).data
    },
    enabled: wanted.length >= shortest,
    staleTime: 10_000,
  })
  const isKnown = isLongEnough && wanted === typed
  return { isAvailable: isKnown ? (data ?? null) : null, isChecking: isLongEnough && (isFetching || !isKnown) }
}
