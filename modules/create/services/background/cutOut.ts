import { modelAddress, removeBackgroundOnDevice, type TellProgress } from './removeBackgroundOnDevice'
import { removeBackgroundRemote } from './removeBackgroundRemote'

const fetched = async (made: { url: string } | { blob: Blob }) =>
  'blob' in made ? made.blob : (await fetch(made.url)).blob()

/** What a picture shows, without its background: by the server; where that fails and this copy has a model, on this device. */
export async function cutOut(source: string, tell: TellProgress, isAborted: () => boolean): Promise<Blob> {
  try {
    return await fetched(await removeBackgroundRemote(source))
  } catch (error) {
    if (!modelAddress || isAborted()) throw error
    return removeBackgroundOnDevice(source, tell, isAborted)
  }
}
