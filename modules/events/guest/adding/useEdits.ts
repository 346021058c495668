import { useState } from 'react'
import { type PhotoOverlay, usualCaption } from './renderPhotoEdits'

/** What lies on each of some photos, and which of it is chosen on the one in view. */
export function useEdits(count: number) {
  const [at, setAt] = useState(0)
  const [overlays, setOverlays] = useState<PhotoOverlay[][]>(() => Array.from({ length: count }, () => []))
  const [chosen, setChosen] = useState(-1)
  const own = overlays[at] ?? []
  const changeOwn = (next: PhotoOverlay[]) =>
    setOverlays((before) => before.map((all, place) => (place === at ? next : all)))
  return {
    at,
    overlays,
    own,
    chosen,
    current: own[chosen],
    setChosen,
    go(step: number) {
      setAt((before) => Math.min(count - 1, Math.max(0, before + step)))
      setChosen(-1)
    },
    /** Without `next` it is taken off. */
    change(place: number, next: PhotoOverlay | undefined) {
      changeOwn(
        next ? own.map((one, index) => (index === place ? next : one)) : own.filter((_, index) => index !== place),
      )
      if (!next) setChosen(-1)
    },
    put(type: PhotoOverlay['type'], content: string) {
      const more = type === 'caption' ? usualCaption : {}
      changeOwn([...own, { type, content, x: 50, y: type === 'caption' ? 75 : 40, rotation: 0, scale: 1, ...more }])
      setChosen(own.length)
    },
  }
}

export type Edits = ReturnType<typeof useEdits>
