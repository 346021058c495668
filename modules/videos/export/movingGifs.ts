import { clipsOf, type VideoProject } from '~/modules/videos/model/film'
import type { MediaAddresses } from '~/modules/videos/rendering/mediaSources'

/** What stands before each picture of a GIF that has a time of its own. */
const pictureStart = /!\xF9[^]{5}\0[!,]/g

export const isMovingGif = (file: ArrayBuffer): boolean =>
  (new TextDecoder('latin1').decode(file).match(pictureStart)?.length ?? 0) > 1

/** The names of clips that move in the editor, but not in a file: there a picture is drawn once. */
export async function movingGifs(film: VideoProject, files: MediaAddresses['files']): Promise<string[]> {
  const found = clipsOf(film).map(async ({ storageKey, src, name }) => {
    const key = storageKey ?? src ?? ''
    const source = files.get(key)
    if (!source || !/\.gif($|\?)/i.test(key)) return []
    const file = source instanceof Blob ? source : await fetch(source)
    return isMovingGif(await file.arrayBuffer()) ? [name] : []
  })
  const names = await Promise.allSettled(found)
  return [...new Set(names.flatMap((one) => (one.status === 'fulfilled' ? one.value : [])))]
}
