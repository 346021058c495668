import { toRenderImageUrl } from '~/packages/db/renderImageUrl'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'

/** The largest side of a picture in a list. */
const pictureSize = 480

export const templatePictureAddress = (thumbnail: string): string =>
  toRenderImageUrl(resolveMediaSrc(thumbnail), pictureSize)
