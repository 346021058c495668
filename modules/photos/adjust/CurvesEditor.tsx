/*
 * Edits the curves of one adjustment as points on a graph, by pointer, arrow keys or number
 * fields. The points themselves live in the config; only the shown channel and the index of the
 * chosen point are kept here. Each gesture works out a whole new list, through move where a point
 * shifts, and put hands it to onChange under the current channel. onCommit comes after the
 * changes, when the pointer is let go, a key is released, a field commits or the curve is reset.
 */
import { RotateCcw } from 'lucide-react'
import { type KeyboardEvent, type PointerEvent, useEffect, useRef, useState } from 'react'
import type { AdjustmentConfigs, CurveChannel, CurvePoint } from '~/modules/photos/model/adjustments'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { drawCurveGraph, drawHistogram } from './drawCurveGraph'
import { useHistogram } from './useHistogram'

type Props = {
  layer: PhotoLayer
  config: AdjustmentConfigs['curves']
  isOff: boolean
  onChange: (config: Partial<AdjustmentConfigs['curves']>) => void
  onCommit: () => void
}

/**
 * The canvas has the 9 to 5 shape of the box around it (576 / 320 = 1.8), so the drawing is scaled
 * but not distorted.
 */
const [wide, high] = [576, 320]
/**
 * Whole numbers from 0 to 255: 255.7 rounds to 256 and ends as 255, and -3 becomes 0.
 */
const within = (value: number) => Math.max(0, Math.min(255, Math.round(value)))

function Graph({ points, counts }: { points: CurvePoint[]; counts: number[] | undefined }) {
  const canvas = useRef<HTMLCanvasElement>(null)
  useEffect(() => {
    const context = canvas.current?.getContext('2d')
    if (!context) return
    context.clearRect(0, 0, wide, high)
    context.globalAlpha = 0.12
    if (counts) drawHistogram(context, counts, wide, high)
    context.lineWidth = 1.5
    context.beginPath()
    for (const share of [0.25, 0.5, 0.75]) {
      context.moveTo(share * wide, 0)
      context.lineTo(share * wide, high)
      context.moveTo(0, share * high)
      context.lineTo(wide, share * high)
    }
    context.stroke()
    context.globalAlpha = 1
    context.lineWidth = 3
    drawCurveGraph(context, points, wide, high)
  }, [points, counts])
  // It is drawn in black, for both themes.
  return <canvas ref={canvas} width={wide} height={high} className="absolute inset-0 size-full dark:invert" />
}

/** A curve for all colours, then one for each. Pressing on it adds a point; one that is dragged out goes away. */
export function CurvesEditor({ layer, config, isOff, onChange, onCommit }: Props) {
  const { t } = useTranslation('photos')
  const [channel, setChannel] = useState<CurveChannel>('rgb')
  const [chosen, setChosen] = useState(0)
  const counts = useHistogram(layer)
  // Sorted by input, because move takes the entries before and after an index as neighbours;
  // toSorted leaves the config's own list as it is.
  const points = config[channel].toSorted(([one], [other]) => one - other)
  const point = points[chosen] ?? points[0] ?? [0, 0]
  const put = (next: CurvePoint[]) => onChange({ [channel]: next })

  /** Between its neighbours, so that no point passes another. */
  const move = (all: CurvePoint[], at: number, input: number, output: number): CurvePoint[] => {
    // The ends have no neighbour on one side, where -1 and 256 leave the full range open. Between
    // inputs 100 and 104 a point asked to go to 120 stops at 103.
    const [least = -1, most = 256] = [all[at - 1]?.[0], all[at + 1]?.[0]]
    const next: CurvePoint = [Math.max(least + 1, Math.min(most - 1, within(input))), within(output)]
    return all.map((one, place) => (place === at ? next : one))
  }
  const drag = (event: PointerEvent<HTMLElement>) => {
    if (isOff || event.button !== 0) return
    const square = event.currentTarget
    // Captured, the pointer keeps reporting to the square when it leaves it, which dragging a
    // point out depends on.
    square.setPointerCapture(event.pointerId)
    const { left, top, width, height } = square.getBoundingClientRect()
    // Screen positions grow downwards and outputs upwards, hence the flip: a quarter down from the
    // top gives 255 - 0.25 * 255 = 191.25. Rounding is left to within.
    const valueAt = ({ clientX, clientY }: { clientX: number; clientY: number }): CurvePoint => [
      ((clientX - left) / width) * 255,
      255 - ((clientY - top) / height) * 255,
    ]
    const [input, output] = valueAt(event)
    // Measured in curve units, not in screen pixels. With a point at [100, 100], a press at [110,
    // 110] is about 14 away and takes it; one at [112, 112] is about 17 away and adds another.
    const near = points.findIndex(([x, y]) => Math.hypot(x - input, y - output) < 16)
    const added = [...points, [within(input), within(output)] as CurvePoint].toSorted(([one], [other]) => one - other)
    const all = near >= 0 ? points : added
    const at = near >= 0 ? near : added.findIndex(([x]) => x === within(input))
    setChosen(at)
    if (near < 0) put(all)
    const dragging = new AbortController()
    const { signal } = dragging
    square.addEventListener(
      'pointermove',
      (next: globalThis.PointerEvent) => {
        const [x, y] = valueAt(next)
        // A point goes once it is more than 40 units outside, but not the first or last.
        const isOut = (y < -40 || y > 295 || x < -40 || x > 295) && all.length > 2 && at > 0 && at < all.length - 1
        // Each step starts from the list as it was at the press, so a point that was dragged out
        // returns when the pointer comes back.
        put(isOut ? all.filter((_, place) => place !== at) : move(all, at, x, y))
      },
      { signal },
    )
    square.addEventListener(
      'lostpointercapture',
      () => {
        dragging.abort()
        onCommit()
      },
      { signal },
    )
  }
  const press = (event: KeyboardEvent, at: number) => {
    const [x, y] = { ArrowLeft: [-1, 0], ArrowRight: [1, 0], ArrowUp: [0, 1], ArrowDown: [0, -1] }[event.key] ?? []
    const here = points[at]
    if (!here || isOff) return
    // Two points must remain, since drawCurveGraph draws nothing with fewer.
    const isGone = (event.key === 'Delete' || event.key === 'Backspace') && points.length > 2
    if (x === undefined || y === undefined) {
      if (!isGone) return
      put(points.filter((_, place) => place !== at))
    } else {
      const by = event.shiftKey ? 10 : 1
      put(move(points, at, here[0] + x * by, here[1] + y * by))
    }
    // Keeps the arrows from scrolling and handlers further up from acting on the same key.
    event.preventDefault()
    event.stopPropagation()
  }
  const field = (side: 0 | 1, label: string) => (
    <NumberField
      label={label}
      inset
      size="sm"
      min={0}
      max={255}
      decimals={0}
      disabled={isOff}
      value={point[side]}
      onChange={(value) =>
        value !== null &&
        put(move(points, Math.min(chosen, points.length - 1), side ? point[0] : value, side ? value : point[1]))
      }
      onCommit={onCommit}
    />
  )
  return (
    <div className="grid gap-2">
      <div className="flex items-center justify-between gap-2">
        <SegmentedRadioGroup
          size="sm"
          label={t('curve.channel', 'Channel')}
          hideLabel
          value={channel}
          onChange={(next) => {
            setChannel(next)
            // An index from the other channel's list says nothing about this one.
            setChosen(0)
          }}
          options={[
            { value: 'rgb', label: t('curve.all', 'All') },
            { value: 'red', label: t('setting.red', 'Red') },
            { value: 'green', label: t('setting.green', 'Green') },
            { value: 'blue', label: t('setting.blue', 'Blue') },
          ]}
        />
        <IconButton
          size="sm"
          icon={RotateCcw}
          iconSize={14}
          disabled={isOff}
          label={t('curve.reset', 'Reset curve')}
          onClick={() => {
            // A straight line from corner to corner, where each input gives itself; the other
            // channels keep theirs.
            put([
              [0, 0],
              [255, 255],
            ])
            onCommit()
          }}
        />
      </div>
      <div
        dir="ltr"
        data-curve={channel}
        onPointerDown={drag}
        className="relative mx-1.5 aspect-[9/5] cursor-crosshair touch-none rounded-sm bg-muted"
      >
        <Graph points={points} counts={counts} />
        {points.map(([input, output], at) => (
          <button
            key={at}
            type="button"
            aria-label={t('curve.point', 'Point at {{input}}, {{output}}', { input, output })}
            onFocus={() => setChosen(at)}
            onKeyDown={(event) => press(event, at)}
            onKeyUp={onCommit}
            className={classes(
              'absolute size-2.5 -translate-1/2 rounded-full border-[1.5px] border-foreground',
              at === chosen ? 'border-primary bg-primary' : 'bg-card',
            )}
            style={{ left: `${(input / 255) * 100}%`, top: `${100 - (output / 255) * 100}%` }}
          />
        ))}
      </div>
      <div className="grid grid-cols-2 gap-2">
        {field(0, t('curve.in', 'In'))}
        {field(1, t('curve.out', 'Out'))}
      </div>
    </div>
  )
}
