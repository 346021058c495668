import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import type { ElementPatch } from '~/shared/drawing/page/element'

type ListedPicture = { picture: string; src: string; fields: ElementPatch }

/** The pictures that a rule lists, by address or as stored files: how each is shown, and what an element takes from it. */
export function useListedPictures(list: string[]): ListedPicture[] {
  const { designId } = useCanvasEditor()
  const isAddress = (picture: string) => resolveMediaSrc(picture) !== ''
  const { getUrl } = useBatchSignedUrls(
    list.filter((picture) => !isAddress(picture)),
    'assets',
    designId,
  )
  return list.map((picture) => {
    if (isAddress(picture)) {
      return { picture, src: resolveMediaSrc(picture), fields: { imageSrc: picture, imageStorageKey: undefined } }
    }
    const src = getUrl(picture) ?? ''
    return { picture, src, fields: { imageSrc: src, imageStorageKey: picture } }
  })
}
