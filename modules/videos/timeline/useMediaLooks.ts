import { useQuery } from '@tanstack/react-query'
import { mediaLooks } from '~/modules/videos/media/mediaLooks'
import type { Wave } from '~/modules/videos/media/mediaWorker'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'

export type ShownFrame = { time: number; address: string }

const forGood = {
  staleTime: 'static',
  gcTime: Infinity,
  networkMode: 'always',
  // A colleague may still be sending the file.
  retry: 6,
  structuralSharing: false,
} as const

/** Pictures of a film along its length. Their addresses live as long as the page: many clips show the same ones. */
export function useMediaFrames(storageKey = '', isWanted = true): ShownFrame[] | undefined {
  const { files } = useFilmEditor()
  const { data } = useQuery({
    ...forGood,
    queryKey: ['film-frames', storageKey],
    queryFn: async (): Promise<ShownFrame[]> => {
      const frames = await mediaLooks('frames', storageKey, () => files.sourceOf(storageKey))
      return (frames ?? []).map(({ time, picture }) => ({ time, address: URL.createObjectURL(picture) }))
    },
    enabled: isWanted && storageKey !== '',
  })
  return data
}

export function useMediaWave(storageKey = ''): Wave | undefined {
  const { files } = useFilmEditor()
  const { data } = useQuery({
    ...forGood,
    queryKey: ['film-wave', storageKey],
    queryFn: () => mediaLooks('wave', storageKey, () => files.sourceOf(storageKey)),
    enabled: storageKey !== '',
  })
  return data ?? undefined
}
