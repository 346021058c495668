/*
 * Makes a photo layer from an image element. svgImageToLayer gets the bytes through fetchPicture,
 * has readPicture take them into the workspace, then fits the picture into its frame by
 * preserveAspectRatio and carries the result over to photo pixels. Without an address, content or
 * readable picture it gives undefined, which the caller turns into a warning where an address was
 * given.
 */
import { newLayer, type PhotoLayer } from '~/modules/photos/model/photoLayer'
import { middleOf } from '~/modules/photos/model/turned'
import { readPicture } from '~/modules/photos/pixels/readPicture'
import { resolveStorageKeys } from '~/packages/core/files/signedUrls'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { uploadExternalAsset } from '~/shared/drawing/media/uploadExternalAsset'
import { applyMatrix, type Matrix } from '~/shared/drawing/vectors/geometry'
import { attributeOf, numberOf, type SvgNode } from '~/shared/drawing/vectors/svg/svgNode'
import { blobOfDataUrl } from '~/packages/core/files/blobOfDataUrl'

/** Pictures of other sites are fetched by the server, never by this browser. */
async function fetchPicture(address: string): Promise<Blob | undefined> {
  if (address.startsWith('data:')) return blobOfDataUrl(address)
  // Data addresses are done by now; the rest need a signed-in user, and without one there is no
  // picture.
  const userId = getOmnarSession()?.user_id
  const name = address.split(/[?#]/)[0]?.split('/').at(-1) || 'picture'
  const stored = userId && (await uploadExternalAsset(new URL(address, 'https://x').href, userId, name))
  if (!stored) return undefined
  const url = (await resolveStorageKeys([stored.storageKey], 'assets'))[stored.storageKey]
  const answer = url ? await fetch(url) : undefined
  return answer?.ok ? answer.blob() : undefined
}

const whole = { x: 0, y: 0, width: 1, height: 1 }

/** A picture in its frame, turned with it; nothing where it can't be had. */
export async function svgImageToLayer(
  node: SvgNode,
  matrix: Matrix,
  name: string,
  workspaceId: string,
): Promise<PhotoLayer | undefined> {
  const address = attributeOf(node, 'href')?.trim()
  if (!address) return undefined
  // Whatever fails on the way, a malformed address included, counts as no picture, so the import
  // of the other elements goes on.
  const content = await fetchPicture(address).catch(() => undefined)
  const picture = content && (await readPicture(new File([content], name, { type: content.type }), workspaceId))
  if (!picture) return undefined
  const frame = {
    x: numberOf(node, 'x'),
    y: numberOf(node, 'y'),
    width: numberOf(node, 'width') || picture.width,
    height: numberOf(node, 'height') || picture.height,
  }
  const fit = attributeOf(node, 'preserveAspectRatio') ?? 'xMidYMid meet'
  const [across, down] = [frame.width / picture.width, frame.height / picture.height]
  const share = (side: string) => (fit.includes(`${side}Min`) ? 0 : fit.includes(`${side}Max`) ? 1 : 0.5)
  const isCut = fit.includes('slice')
  // A picture of 200 by 100 in a frame of 100 by 100 has ratios 0.5 and 1. Fitting takes 0.5,
  // giving 100 by 50 set 25 down when centred. Slicing takes 1, leaving 100 too much across, so
  // srcCrop starts at 50 / 200 = 0.25 and is 0.5 wide.
  const even = isCut ? Math.max(across, down) : Math.min(across, down)
  const size = fit.includes('none') ? frame : { width: picture.width * even, height: picture.height * even }
  // The capital Y is meant: the attribute spells its values like xMidYMax.
  const free = { x: (frame.width - size.width) * share('x'), y: (frame.height - size.height) * share('Y') }
  const box = isCut ? frame : { ...size, x: frame.x + free.x, y: frame.y + free.y }
  const part = { width: frame.width / size.width, height: frame.height / size.height }
  const srcCrop = isCut ? { ...part, x: -free.x / size.width, y: -free.y / size.height } : whole
  const { a, b, c, d } = matrix
  const [width, height] = [box.width * Math.hypot(a, b), box.height * Math.hypot(c, d)]
  // Bounds are those of the unturned box around the same middle, since rotation is kept apart from
  // them.
  const middle = applyMatrix(matrix, middleOf(box))
  const rotation = Math.round(((Math.atan2(b, a) * 180) / Math.PI) * 10) / 10
  const bounds = { x: middle.x - width / 2, y: middle.y - height / 2, width, height }
  return newLayer(name, bounds, { src: picture.src, ...(isCut && { srcCrop }), ...(rotation !== 0 && { rotation }) })
}
