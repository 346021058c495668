import { useAIHere } from '~/modules/photos/results/useAIHere'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'

/** Lays the design in hand on what is selected. */
export function useFitArtwork(): () => Promise<void> {
  const editor = usePhotoEditor()
  const { mayUse, isConnected = false } = useAIHere()
  return async () => {
    const { fitArtworkToSurface } = await import('./fitArtwork')
    await fitArtworkToSurface(editor, mayUse && isConnected)
  }
}
