import { createPictures, type LoadedPicture, type Pictures } from '~/modules/exchange/services/drawn/pictures'

/** All pictures that are painted together wait this long, and not for each other. */
const patience = 300

/** Stands where a picture can't be loaded. */
const placeholder = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="120" height="120" fill="none" stroke="#475569" stroke-linecap="round" stroke-linejoin="round">' +
    '<path fill="#e2e8f0" stroke="none" d="M0 0h120v120H0z"/>' +
    '<path stroke-opacity=".5" stroke-width="1.5" d="M51 48h18a3 3 0 0 1 3 3v18a3 3 0 0 1-3 3H51a3 3 0 0 1-3-3V51a3 3 0 0 1 3-3zM57 55.5a1.5 1.5 0 1 1-3 0 1.5 1.5 0 0 1 3 0M72 65l-4-4a2 2 0 0 0-3 0L54 72"/></svg>',
)}`

/** The pictures in one element that is being painted. */
export type ElementPictures = Pictures & {
  /** What to show for a picture: itself, what stands for a missing one, or nothing while it is on its way. */
  addressOf: (address: string) => Promise<string | undefined>
}

/** Files of pictures. What shows one that takes long is painted without it, and again as soon as it is there. */
export function createCanvasPictures(paintAgain: (ids: Iterable<string>) => void) {
  let files = createPictures()
  let lacking = new Set<string>()

  function tryAgain(): void {
    const ids = lacking
    lacking = new Set()
    files = createPictures()
    paintAgain(ids)
  }
  window.addEventListener('online', tryAgain)

  return {
    /** For elements that are painted together. */
    begin(): (id: string) => ElementPictures {
      const end = new Promise<'late'>((resolve) => setTimeout(() => resolve('late'), patience))
      return (id) => {
        async function addressOf(address: string): Promise<string | undefined> {
          const loading = files.load(address)
          const picture = await Promise.race([loading, end])
          if (picture === 'late') {
            void loading.then(() => paintAgain([id]))
            return undefined
          }
          if (!picture) lacking.add(id)
          return picture ? address : placeholder
        }
        async function load(address: string): Promise<LoadedPicture | undefined> {
          const shown = await addressOf(address)
          return shown ? files.load(shown) : undefined
        }
        return { ...files, load, addressOf }
      }
    },
    destroy: () => window.removeEventListener('online', tryAgain),
  }
}

export type CanvasPictures = ReturnType<typeof createCanvasPictures>
