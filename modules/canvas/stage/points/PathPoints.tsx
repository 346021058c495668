import { useLayoutEffect, useRef } from 'react'
import { drawMark } from '~/modules/canvas/stage/overlays/drawMark'
import type { StageView } from '~/modules/canvas/stage/stageView'
import type { Point } from '~/shared/drawing/page/element'
import { commandsToPathString } from '~/shared/drawing/vectors/paths/pathCommands'
import { contoursToCommands } from '~/shared/drawing/vectors/paths/contours'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { createPointEditing } from './pointEditing'

const tenth = (value: number) => value.toFixed(1)

const square = ({ x, y }: Point, half: number) =>
  `M${tenth(x - half)} ${tenth(y - half)}h${2 * half}v${2 * half}h${-2 * half}z`
const circle = ({ x, y }: Point, half: number) =>
  `M${tenth(x - half)} ${tenth(y)}a${half} ${half} 0 1 0 ${2 * half} 0a${half} ${half} 0 1 0 ${-2 * half} 0z`

/** The points of the shape that is being edited, its outline, and the handles of the chosen point. */
export function PathPoints({ view }: { view: StageView }) {
  const half = useMatchMedia('(pointer: coarse)') ? 6 : 4
  const marks = useRef<Record<string, SVGPathElement | null>>({})
  useLayoutEffect(() => {
    const { store, state, camera } = view.design
    const editing = createPointEditing(view)
    const leave = view.editPoints(editing)
    const place = () => {
      const { shaping } = state.get()
      const element = store.find(shaping?.elementId ?? '')
      if (!element) return
      const contours = editing.onScreen(element)
      const nodes = contours.flatMap((contour) => contour.nodes)
      const chosen = nodes.find(({ id }) => id === shaping?.nodeId)
      const seen = nodes.filter(
        ({ x, y }) => x > -half && y > -half && x < camera.viewportWidth + half && y < camera.viewportHeight + half,
      )
      const handles = chosen ? [chosen.handleIn, chosen.handleOut].flatMap((handle) => handle ?? []) : []
      const added = view.marks.newPoint
      const drawn = {
        outline: commandsToPathString(contoursToCommands(contours), tenth),
        points: seen.map((node) => (node.type === 'corner' ? square : circle)(node, half)).join(''),
        chosen: chosen ? (chosen.type === 'corner' ? square : circle)(chosen, half) : '',
        ways: chosen ? handles.map(({ x, y }) => `M${chosen.x} ${chosen.y}L${x} ${y}`).join('') : '',
        handles: handles.map((handle) => circle(handle, half - 0.5)).join(''),
        added: added ? circle(added, half - 1) : '',
      }
      for (const [name, data] of Object.entries(drawn)) drawMark(marks.current[name], data)
    }
    place()
    const stop = view.onFrame(place)
    return () => {
      stop()
      leave()
    }
  }, [view, half])
  const keep = (name: string) => (node: SVGPathElement | null) => {
    marks.current[name] = node
  }
  return (
    <svg className="absolute inset-0 size-full fill-none stroke-primary" strokeWidth={1.5} aria-hidden="true">
      <path ref={keep('outline')} strokeWidth={1} />
      <path ref={keep('points')} className="fill-white" />
      <path ref={keep('added')} className="fill-primary/40" />
      <path ref={keep('ways')} strokeWidth={1} />
      <path ref={keep('chosen')} className="fill-primary" />
      <path ref={keep('handles')} className="fill-white" />
    </svg>
  )
}
