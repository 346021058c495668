import type { MediaFiles } from '~/modules/videos/media/mediaFiles'
import { mediaLooks } from '~/modules/videos/media/mediaLooks'
import { mediaKindOf, type VideoClip, type VideoProject, wholePicture } from '~/modules/videos/model/film'
import { detectFaceCentre, findFocalPoint, type Point } from './focalPoint'

type Files = Pick<MediaFiles, 'sourceOf' | 'addressOf'>

async function pictureOf(clip: VideoClip, files: Files): Promise<Blob | undefined> {
  const key = clip.storageKey ?? ''
  if (mediaKindOf(clip) === 'image') {
    const source = await files.sourceOf(key)
    return typeof source === 'string' ? (await fetch(source)).blob() : source
  }
  const frames = await mediaLooks('frames', key, () => files.sourceOf(key))
  const middle = clip.trimStart + (clip.duration * (clip.playbackRate ?? 1)) / 2
  return (frames?.findLast(({ time }) => time <= middle) ?? frames?.[0])?.picture
}

/** Where the subject of a clip is: the faces, or else what stands out. */
export async function findSubject(clip: VideoClip, files: Files): Promise<Point | undefined> {
  try {
    const picture = clip.storageKey ? await pictureOf(clip, files) : undefined
    const bitmap = picture && (await createImageBitmap(picture))
    if (!bitmap) return undefined
    const found = (await detectFaceCentre(bitmap)) ?? findFocalPoint(bitmap, true) ?? findFocalPoint(bitmap)
    bitmap.close()
    return found
  } catch {
    return undefined
  }
}

const fillsPicture = ({ transform = wholePicture }: VideoClip) =>
  Object.entries(wholePicture).every(([name, value]) => transform[name as keyof typeof wholePicture] === value)

/** The tracks of a film in another shape: pictures that filled it still do, with their subject in view. */
export async function framedTracks(film: VideoProject, files: Files): Promise<VideoProject['tracks']> {
  return Promise.all(
    film.tracks.map(async (track) => {
      const clips = await Promise.all(
        track.clips.map(async (clip) => {
          const isPicture = clip.type === 'video' || clip.type === 'image'
          if (!isPicture || !fillsPicture(clip)) return clip
          const focalPoint = clip.focalPoint ?? (await findSubject(clip, files))
          return { ...clip, fitMode: 'cover' as const, focalPoint }
        }),
      )
      return { ...track, clips }
    }),
  )
}
