import { useState } from 'react'
import { useObservable } from '~/shared/editor/observable'
import { type BuilderView, zoomBounds } from './builderView'

const { least, most, step } = zoomBounds

/** The zoom of the stage, by buttons and as a number that somebody types. */
export function useCanvasZoom({ zoom, shownZoom }: BuilderView) {
  const zoomPercentage = useObservable(shownZoom)
  const [typed, setTyped] = useState<string>()
  const setZoomPercentage = (percent: number) => {
    setTyped(undefined)
    zoom.set(Math.min(most, Math.max(least, percent)))
  }
  return {
    zoomPercentage,
    zoomInput: typed ?? String(zoomPercentage),
    setZoomPercentage,
    handleZoomIn: () => setZoomPercentage(zoomPercentage + step),
    handleZoomOut: () => setZoomPercentage(zoomPercentage - step),
    handleZoomToFit: () => {
      setTyped(undefined)
      zoom.set(undefined)
    },
    handleZoomInputChange: setTyped,
    handleZoomInputCommit() {
      const percent = parseInt(typed ?? '', 10)
      if (Number.isNaN(percent)) setTyped(undefined)
      else setZoomPercentage(percent)
    },
  }
}
