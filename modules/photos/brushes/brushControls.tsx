import { ChevronDown, ChevronRight, PenTool } from 'lucide-react'
import { type PointerEvent, type ReactNode, useEffect, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from '~/shared/ui/Checkbox'
import { classes } from '~/shared/ui/classes'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { Slider } from '~/shared/ui/Slider'
import { Tooltip } from '~/shared/ui/Tooltip'
import { controlLabels, type ControlSource } from './brushRecord'
import { getBrushTexturePattern } from './brushTextures'
import { buildBrushTip, type TipShape, tipSize } from './brushTip'

type ControlProps = {
  value: ControlSource
  onChange: (source: ControlSource) => void
  controls: readonly ControlSource[]
  label: string
}

/** What a setting of the brush follows while it paints. */
export function BrushControlSelect({ value, onChange, controls, label }: ControlProps) {
  const { t } = useTranslation('photos')
  const name = t(controlLabels[value].key, controlLabels[value].english)
  return (
    <DropdownMenu
      align="end"
      trigger={
        <IconButton
          size="sm"
          icon={PenTool}
          iconSize={14}
          label={t('control.follows', '{{setting}} follows: {{source}}', { setting: label, source: name })}
          aria-pressed={value !== 'off'}
        />
      }
      entries={controls.map((source) => ({
        label: t(controlLabels[source].key, controlLabels[source].english),
        checked: source === value,
        onSelect: () => onChange(source),
      }))}
    />
  )
}

type SliderProps = {
  label: string
  value: number
  min?: number
  max?: number
  step?: number
  suffix?: string
  disabled?: boolean
  onChange: (value: number) => void
  control?: ControlSource
  controls?: readonly ControlSource[]
  onControlChange?: (source: ControlSource) => void
}

export const BrushSliderRow = ({ suffix = '%', control, controls, onControlChange, ...slider }: SliderProps) => (
  <div className="flex items-center gap-1">
    <div className="min-w-0 flex-1">
      <Slider size="sm" unit={suffix} {...slider} />
    </div>
    {control && controls && onControlChange ? (
      <BrushControlSelect label={slider.label} value={control} controls={controls} onChange={onControlChange} />
    ) : (
      controls !== undefined && <span className="w-7 shrink-0" />
    )}
  </div>
)

type SectionProps = {
  checked: boolean
  onChange: (isOn: boolean) => void
  label: string
  expanded?: boolean
  expandable?: boolean
  onExpandClick?: () => void
  right?: ReactNode
}

/** A part of the brush that can be on or off, with settings that unfold. */
export function BrushSectionRow(props: SectionProps) {
  const { checked, onChange, label, expanded = false, expandable = true, onExpandClick, right } = props
  const Fold = expanded ? ChevronDown : ChevronRight
  return (
    <div className="flex min-h-7 items-center gap-2">
      <Checkbox label={label} hideLabel value={checked} onChange={onChange} />
      {expandable ? (
        <button
          type="button"
          aria-expanded={expanded}
          onClick={onExpandClick}
          className="flex flex-1 items-center gap-1 rounded-sm text-start text-sm hover:text-foreground"
        >
          <span className="flex-1">{label}</span>
          <Fold size={14} className="text-subtle-foreground rtl:-scale-x-100" aria-hidden />
        </button>
      ) : (
        <span className="flex-1 text-sm">{label}</span>
      )}
      {right}
    </div>
  )
}

/** Turns the tip by its needle. The field beside it does the same for the keyboard. */
export function BrushAngleDial({ angle, onChange }: { angle: number; onChange: (angle: number) => void }) {
  const turn = (event: PointerEvent<HTMLElement>) => {
    const { left, top, width, height } = event.currentTarget.getBoundingClientRect()
    const [x, y] = [event.clientX - left - width / 2, event.clientY - top - height / 2]
    onChange(Math.round((Math.atan2(y, x) * 180) / Math.PI))
  }
  return (
    <span
      aria-hidden
      onPointerDown={(event) => {
        event.currentTarget.setPointerCapture(event.pointerId)
        turn(event)
      }}
      onPointerMove={(event) => event.currentTarget.hasPointerCapture(event.pointerId) && turn(event)}
      className="relative size-13 shrink-0 cursor-grab touch-none rounded-full border bg-muted"
    >
      <span className="absolute inset-0 flex items-center" style={{ rotate: `${angle}deg` }}>
        <span className="ms-[50%] h-0.5 w-1/2 bg-primary" />
      </span>
    </span>
  )
}

type PresetProps = {
  preset: { size: number; hardness: number }
  label: string
  active: boolean
  onClick: () => void
}

export function BrushPresetButton({ preset: { size, hardness }, label, active, onClick }: PresetProps) {
  const across = Math.min(26, Math.max(3, size * 0.32))
  const edge = `rgb(255 255 255 / ${0.2 + (0.75 * hardness) / 100})`
  const fill = `radial-gradient(circle closest-side, rgb(255 255 255 / 95%), ${edge} ${hardness}%, transparent)`
  return (
    <Tooltip text={`${label}, ${size}px / ${hardness}%`}>
      <button
        type="button"
        aria-label={label}
        aria-pressed={active}
        onClick={onClick}
        className={classes(
          'on-ink flex size-10 items-center justify-center rounded-md',
          active && 'outline-2 outline-offset-1 outline-primary',
        )}
      >
        <span className="rounded-full" style={{ width: across, height: across, background: fill }} />
      </button>
    </Tooltip>
  )
}

type SwatchProps = { name: string; label: string; active: boolean; onClick: () => void }

export function BrushTextureSwatch({ name, label, active, onClick }: SwatchProps) {
  const canvas = useRef<HTMLCanvasElement>(null)
  useEffect(() => {
    const { size, data } = getBrushTexturePattern(name)
    const grey = new ImageData(size, size)
    for (const [at, value] of data.entries()) grey.data.set([value, value, value, 255], at * 4)
    canvas.current?.getContext('2d')?.putImageData(grey, 0, 0)
  }, [name])
  return (
    <Tooltip text={label}>
      <button
        type="button"
        aria-label={label}
        aria-pressed={active}
        onClick={onClick}
        className={classes('rounded-sm', active && 'outline-2 outline-offset-1 outline-primary')}
      >
        <canvas ref={canvas} width={64} height={64} className="size-7 rounded-sm [image-rendering:pixelated]" />
      </button>
    </Tooltip>
  )
}

type TipProps = { size: number; hardness: number; angle: number; roundness: number; shape?: TipShape }

const room = 52

/** The tip as it will press. */
export function BrushTipPreview({ size, hardness, angle, roundness, shape }: TipProps) {
  const canvas = useRef<HTMLCanvasElement>(null)
  useEffect(() => {
    const context = canvas.current?.getContext('2d')
    const shown = Math.min(48, Math.max(6, size * 0.5))
    const n = tipSize(shown)
    const tip = buildBrushTip(shown, hardness, angle, roundness / 100, { shape })
    const pixels = new ImageData(n, n)
    for (const [at, coverage] of tip.entries()) pixels.data.set([255, 255, 255, coverage], at * 4)
    context?.clearRect(0, 0, room, room)
    context?.putImageData(pixels, Math.floor((room - n) / 2), Math.floor((room - n) / 2))
  }, [size, hardness, angle, roundness, shape])
  return (
    <span className="on-ink shrink-0 rounded-md">
      <canvas ref={canvas} width={room} height={room} aria-hidden className="block size-13" />
    </span>
  )
}
