import { useEffect, useMemo, useState } from 'react'
import type { Tool } from '~/modules/canvas/editor/editorState'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import { brushOf } from '~/modules/canvas/tools/brush'
import { usePart } from '~/shared/editor/observable'
import { eraserSize } from './gestures/freehandGestures'
import { brushCursor, commentCursor, crosshairCursor, eraserCursor } from './toolCursors'

/** The pointer over the stage says what a press would do, and how broad. */
export function toolCursor(tool: Tool, strokeWidth: number, strokeColor: string, isDragging: boolean): string {
  switch (tool) {
    case 'select':
      return 'default'
    case 'pan':
      return isDragging ? 'grabbing' : 'grab'
    case 'text':
      return 'text'
    case 'comment':
      return commentCursor()
    case 'eraser':
      return eraserCursor(strokeWidth)
    case 'pen':
    case 'pencil':
    case 'line':
      return strokeWidth <= 2 ? crosshairCursor() : brushCursor(strokeWidth, strokeColor)
    case 'rectangle':
    case 'ellipse':
    case 'polygon':
    case 'arrow':
      return crosshairCursor()
    default:
      return 'crosshair'
  }
}

export const useToolCursor = (tool: Tool, strokeWidth: number, strokeColor: string, isDragging: boolean): string =>
  useMemo(() => toolCursor(tool, strokeWidth, strokeColor, isDragging), [tool, strokeWidth, strokeColor, isDragging])

const widthsOnScreen = new Set<Tool>(['pen', 'pencil', 'line'])

/** The cursor of the open design: a brush as large as it draws at the present zoom, and a hand that closes while it holds. */
export function useStageCursor(design: OpenDesign): string {
  const { state, camera } = design
  const tool = usePart(state, (now) => now.tool)
  const width = usePart(state, () => brushOf(design).strokeWidth)
  const color = usePart(state, () => brushOf(design).strokeColor)
  const [zoom, setZoom] = useState(camera.zoom)
  const [isDragging, setDragging] = useState(false)
  const isMeasured = widthsOnScreen.has(tool)
  useEffect(() => {
    if (!isMeasured) return undefined
    const follow = () => setZoom(Math.round(camera.zoom * 20) / 20 || camera.zoom)
    follow()
    return camera.onChange(follow)
  }, [camera, isMeasured])
  useEffect(() => {
    if (tool !== 'pan') return undefined
    const listening = new AbortController()
    const { signal } = listening
    window.addEventListener('pointerdown', () => setDragging(true), { signal })
    for (const end of ['pointerup', 'pointercancel']) window.addEventListener(end, () => setDragging(false), { signal })
    return () => listening.abort()
  }, [tool])
  // The eraser is as large on the screen at every zoom.
  const size = tool === 'eraser' ? eraserSize / 2 : Math.round(width * zoom)
  return useToolCursor(tool, size, color, isDragging && tool === 'pan')
}
