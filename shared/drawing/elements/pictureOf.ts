import type { CanvasElement } from '~/shared/drawing/page/element'

/** Where a stored picture is loaded from; nothing while its address is not known. */
export type ResolveStorageUrl = (storageKey: string) => string | undefined

export function pictureOf({ imageStorageKey, imageSrc, src }: CanvasElement, resolve?: ResolveStorageUrl): string {
  return (imageStorageKey && resolve?.(imageStorageKey)) || imageSrc || src || ''
}
