import { type ReactNode, useId } from 'react'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { ResolveStorageUrl } from '~/shared/drawing/elements/pictureOf'
import { ClipMaskShape, isMaskedByPixels } from './ClipMaskShape'

type Props = { mask?: CanvasElement; resolveStorageUrl?: ResolveStorageUrl; children: ReactNode }

/** What lies in a container, seen through one of its members where that is its mask. */
export function MaskedMembers({ mask, resolveStorageUrl, children }: Props) {
  const id = useId()
  if (!mask) return children
  const shape = <ClipMaskShape element={mask} resolveStorageUrl={resolveStorageUrl} />
  const hasPixels = isMaskedByPixels(mask)
  return (
    <div className="absolute inset-0" style={hasPixels ? { mask: `url(#${id})` } : { clipPath: `url(#${id})` }}>
      <svg className="absolute size-0" aria-hidden="true">
        {hasPixels ? (
          <mask id={id} style={{ maskType: 'alpha' }}>
            {shape}
          </mask>
        ) : (
          <clipPath id={id}>{shape}</clipPath>
        )}
      </svg>
      {children}
    </div>
  )
}
