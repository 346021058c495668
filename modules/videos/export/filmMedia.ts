import type { MediaFiles } from '~/modules/videos/media/mediaFiles'
import { clipsOf, mediaKindOf, type VideoClip, type VideoProject } from '~/modules/videos/model/film'
import type { MediaAddresses } from '~/modules/videos/rendering/mediaSources'
import { currentAccessToken } from '~/packages/db/backendClient'
import { backendAddress, functionsAddress } from '~/packages/db/backendSettings'
import { edgeFunctionHeaders } from '~/packages/db/edgeFunctionHeaders'

/** Workers can't draw these, so they get a picture. */
async function drawnSvg(source: Blob | string): Promise<Blob | string> {
  const image = new Image()
  image.crossOrigin = 'anonymous'
  image.src = source instanceof Blob ? URL.createObjectURL(source) : source
  await image.decode()
  const scale = 2160 / Math.max(1, image.naturalHeight)
  const canvas = new OffscreenCanvas(Math.max(1, Math.round(image.naturalWidth * scale)), 2160)
  canvas.getContext('2d')?.drawImage(image, 0, 0, canvas.width, canvas.height)
  return canvas.convertToBlob()
}

const isOutside = (address: string) =>
  /^https?:/.test(address) && ![location.origin, new URL(backendAddress).origin].includes(new URL(address).origin)

/** Where a worker finds each file of a film. */
export async function mediaOf(film: VideoProject, files: Pick<MediaFiles, 'sourceOf'>): Promise<MediaAddresses> {
  const clips = new Map<string, VideoClip>()
  for (const clip of clipsOf(film)) {
    const key = clip.storageKey ?? clip.src
    if (key) clips.set(key, clip)
  }
  const found = await Promise.all(
    [...clips].map(async ([key, clip]) => {
      const source = clip.storageKey ? await files.sourceOf(clip.storageKey) : clip.src
      if (!source) return undefined
      const isDrawing =
        /\.svg($|\?)|^data:image\/svg/i.test(key) || (source instanceof Blob && source.type === 'image/svg+xml')
      const address = typeof source === 'string' ? new URL(source, document.baseURI).href : source
      return [key, isDrawing ? await drawnSvg(address).catch(() => address) : address] as const
    }),
  )
  const proxies = [...clips].flatMap(([key, clip]) => {
    if (clip.storageKey || !isOutside(key)) return []
    const name = mediaKindOf(clip) === 'image' ? 'image-proxy' : 'media-proxy'
    return [[key, `${functionsAddress}/${name}?url=${encodeURIComponent(key)}`] as const]
  })
  return {
    files: new Map(found.filter((one) => one !== undefined)),
    proxies: new Map(proxies),
    headers: edgeFunctionHeaders(await currentAccessToken()),
  }
}
