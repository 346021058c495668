/*
 * Reads the starred files of the person as a list of ids and switches single stars on or off. A
 * switch shows in the cached list at once, is then written to the table, and is followed by a
 * fresh read.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { backendClient } from '~/packages/db/backendClient'

/** The files that the person keeps at hand, and how they come there. */
export function useStars() {
  const { t } = useTranslation('files')
  const userId = useUserId()
  const queryClient = useQueryClient()
  // Holds the user id, so that each person has a separate cache entry.
  const queryKey = ['starred-files', userId]
  const { data: starred = [] } = useQuery({
    queryKey,
    queryFn: async ({ signal }) => {
      const { data } = await backendClient.from('starred_assets').select('asset_id').abortSignal(signal).throwOnError()
      return data.map((row) => row.asset_id)
    },
  })
  const toggle = useMutation({
    mutationFn: async ({ id, isOn }: { id: string; isOn: boolean }) => {
      const rows = backendClient.from('starred_assets')
      // Starring a file that already has its star changes nothing and raises no error.
      if (isOn)
        await rows.upsert({ asset_id: id }, { onConflict: 'user_id,asset_id', ignoreDuplicates: true }).throwOnError()
      else await rows.delete().eq('asset_id', id).throwOnError()
    },
    // Changes the cache before the request is sent, starting from an empty list if nothing was
    // read yet.
    onMutate: ({ id, isOn }) => {
      queryClient.setQueryData<string[]>(queryKey, (before = []) =>
        isOn ? [...before, id] : before.filter((other) => other !== id),
      )
    },
    // Runs after failure too, where reading again replaces the star that was shown too early.
    onSettled: () => {
      void queryClient.invalidateQueries({ queryKey })
      void queryClient.invalidateQueries({ queryKey: ['library-files'] })
    },
    meta: { failureTitle: t('starNotSaved', 'The star could not be saved') },
  })
  return {
    isStarred: (id: string) => starred.includes(id),
    // Asks for the opposite of what the list holds at this render.
    toggleStar: (id: string) => toggle.mutate({ id, isOn: !starred.includes(id) }),
  }
}
