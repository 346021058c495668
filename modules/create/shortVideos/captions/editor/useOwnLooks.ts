import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { readOwnLooks } from '~/modules/create/shortVideos/captions/captionData'
import type { OwnLook } from '~/modules/create/shortVideos/captions/captionLooks'
import { creatorQuery, keepCreator } from '~/modules/create/shortVideos/postsData'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Json } from '~/packages/db/database.types'

/** The looks that a person has made, which each of their posts offers. */
export function useOwnLooks() {
  const { t } = useTranslation('glinto')
  const userId = useUserId()
  const queryClient = useQueryClient()
  const query = creatorQuery(userId)
  const looks = readOwnLooks(useQuery(query).data?.caption_looks)
  const save = useMutation({
    mutationFn: async (change: (looks: OwnLook[]) => OwnLook[]) => {
      // Another tab may have added some.
      const now = readOwnLooks((await queryClient.fetchQuery({ ...query, staleTime: 0 }))?.caption_looks)
      const caption_looks: Json = JSON.parse(JSON.stringify(change(now)))
      await keepCreator({ user_id: userId, caption_looks })
    },
    meta: { failureTitle: t('captions.lookNotSaved', 'The look could not be saved') },
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['glinto-creator'] }),
  })
  return {
    looks,
    isSaving: save.isPending,
    add: (look: Omit<OwnLook, 'id'>) => save.mutateAsync((before) => [...before, { ...look, id: crypto.randomUUID() }]),
    remove: (id: string) => save.mutate((before) => before.filter((look) => look.id !== id)),
  }
}
