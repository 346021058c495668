import { useQuery } from '@tanstack/react-query'

export const peaksPerSecond = 50

/** The loudest moment of each part of the film's sound, from 0 to 255. */
export function useSoundPeaks(film: Blob, id: string): Uint8Array | undefined {
  const { data } = useQuery({
    queryKey: ['glinto-peaks', id, film.size],
    networkMode: 'always',
    gcTime: 0,
    retry: false,
    staleTime: 'static',
    queryFn: async () => {
      const { soundOfFile } = await import('~/shared/recording/sound/soundOfFile')
      const sound = await soundOfFile(film)
      if (!sound) return null
      const [samples, size] = [sound.getChannelData(0), Math.round(sound.sampleRate / peaksPerSecond)]
      return Uint8Array.from({ length: Math.ceil(samples.length / size) }, (_, index) => {
        let peak = 0
        for (const value of samples.subarray(index * size, (index + 1) * size)) peak = Math.max(peak, Math.abs(value))
        return Math.min(255, Math.round(peak * 255))
      })
    },
  })
  return data ?? undefined
}
