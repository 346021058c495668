import { useEffect, useRef } from 'react'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { brushTools, selectingBrushes } from '~/modules/photos/tools/toolLayout'
import { useObservable } from '~/shared/editor/observable'

/** The brush as large as it paints, where the pointer is. */
export function BrushCursor() {
  const { tool, view, maskBrush, brush } = usePhotoEditor()
  const current = useObservable(tool)
  const isShown = current === 'mask' || selectingBrushes.has(current) || brushTools.has(current)
  const { zoom } = useObservable(view)
  const [maskSize, ownSize] = [useObservable(maskBrush).size, useObservable(brush).size]
  const size = current === 'mask' ? maskSize : ownSize
  const ring = useRef<SVGSVGElement>(null)
  useEffect(() => {
    const stage = ring.current?.closest<HTMLElement>('[role="application"]')
    if (!stage || !isShown) return undefined
    const follow = ({ clientX, clientY, pointerType }: PointerEvent) => {
      const { left, top } = stage.getBoundingClientRect()
      if (!ring.current) return
      ring.current.style.translate = `${clientX - left}px ${clientY - top}px`
      ring.current.style.visibility = pointerType === 'mouse' ? 'visible' : 'hidden'
    }
    const hide = () => ring.current?.style.setProperty('visibility', 'hidden')
    stage.addEventListener('pointermove', follow)
    stage.addEventListener('pointerleave', hide)
    return () => {
      stage.removeEventListener('pointermove', follow)
      stage.removeEventListener('pointerleave', hide)
    }
  }, [isShown])
  if (!isShown) return null
  const radius = (size / 2) * zoom
  return (
    <svg ref={ring} className="pointer-events-none invisible absolute top-0 left-0 size-px overflow-visible">
      <circle r={radius} fill="none" stroke="rgb(255 255 255 / 70%)" />
      <circle r={radius} fill="none" stroke="rgb(0 0 0 / 40%)" strokeDasharray="3 3" />
      <circle r={1} fill="rgb(255 255 255 / 80%)" />
    </svg>
  )
}
