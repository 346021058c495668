import { queryOptions } from '@tanstack/react-query'
import { loadImagePixels } from '~/shared/brand/readLogo'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'

const [side, most] = [32, 5]

/** The colours of which a picture shows most; none where this page may not read it. */
export const pictureColorsQuery = (address: string) =>
  queryOptions({
    queryKey: ['picture-colors', address],
    enabled: address !== '',
    staleTime: Infinity,
    queryFn: async (): Promise<string[]> => {
      const pixels = await loadImagePixels(resolveMediaSrc(address), side)
      const found = new Map<string, { count: number; sums: [number, number, number] }>()
      const { data = new Uint8ClampedArray() } = pixels ?? {}
      for (let at = 0; at + 3 < data.length; at += 4) {
        const [red = 0, green = 0, blue = 0] = data.subarray(at, at + 3)
        // Shades that nobody tells apart count together.
        const key = [red, green, blue].map((part) => part >> 6).join()
        const { count, sums } = found.get(key) ?? { count: 0, sums: [0, 0, 0] }
        found.set(key, { count: count + 1, sums: [sums[0] + red, sums[1] + green, sums[2] + blue] })
      }
      return [...found.values()]
        .toSorted((one, other) => other.count - one.count)
        .slice(0, most)
        .map(({ count, sums }) => {
          const parts = sums.map((sum) =>
            Math.round(sum / count)
              .toString(16)
              .padStart(2, '0'),
          )
          return `#${parts.join('')}`
        })
    },
  })
