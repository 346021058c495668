import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'

/** Lays the design in hand on what is selected. */
export function useFitArtwork(): () => Promise<void> {
  const editor = usePhotoEditor()
  return async () => {
    const { fitArtworkToSurface } = await import('./fitArtwork')
    await fitArtworkToSurface(editor)
  }
}
