/*
 * Editors for the values of design tokens, and the swatch that previews a color. TokenValueEditor
 * picks the editor by type and hands on the same three props: the boxed value, onChange for every
 * step and onCommit for a finished change. The editors keep no state, so what they show is what
 * the parent last passed in. As the value inside the box is of unknown type, figure, record and
 * colorOf read it with a fallback.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Shadow } from '~/shared/drawing/page/element'
import { TypographyFields } from '~/shared/fonts/TypographyFields'
import { Button } from '~/shared/ui/Button'
import { ColorPanel } from '~/shared/ui/ColorPanel'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { Input } from '~/shared/ui/Input'
import { NumberField } from '~/shared/ui/NumberField'
import { SliderTrack } from '~/shared/ui/SliderTrack'
import type { DesignToken } from './designValues'

type Value = { value: unknown }
type EditorProps = {
  value: Value | undefined
  onChange: (value: Value) => void
  /** Once a change is finished: for editors, which keep a history. */
  onCommit?: () => void
}

/**
 * Anything but a number reads as 0, so a missing or odd value still gives the length fields
 * something to show.
 */
const figure = (value: Value | undefined) => (typeof value?.value === 'number' ? value.value : 0)
/**
 * The second test is for null, whose typeof is "object" too. Fields can then be read from the
 * result without a check, and a missing value acts like an empty object.
 */
const record = (value: Value | undefined): object =>
  typeof value?.value === 'object' && value.value ? value.value : {}

type LengthProps = EditorProps & { label: string; most: number; presets: { value: number; label: string }[] }

function LengthEditor({ value, onChange, onCommit, label, most, presets }: LengthProps) {
  const now = figure(value)
  // An emptied number field gives null, which is stored as 0.
  const set = (next: number | null) => onChange({ value: next ?? 0 })
  // The slider is held to its own maximum while the number field shows the real value: at a radius
  // of 9999 the slider stands at 50. The preset buttons compare with the real value too.
  return (
    <div className="grid gap-3">
      <NumberField hideLabel size="sm" label={label} unit="px" min={0} value={now} onChange={set} onCommit={onCommit} />
      <SliderTrack label={label} min={0} max={most} value={Math.min(now, most)} onChange={set} onCommit={onCommit} />
      <div className="grid grid-cols-4 gap-1">
        {presets.map((preset) => (
          <Button
            key={preset.value}
            size="xs"
            variant={preset.value === now ? 'soft' : 'ghost'}
            aria-pressed={preset.value === now}
            onClick={() => {
              // A click on a preset is a whole change in itself, so the commit follows right away,
              // after the value is set.
              set(preset.value)
              onCommit?.()
            }}
          >
            {preset.label}
          </Button>
        ))}
      </div>
    </div>
  )
}

/**
 * Labels a preset with its own number: 4 becomes the value 4 with the label "4".
 */
const plain = (values: number[]) => values.map((value) => ({ value, label: String(value) }))

export function SpacingTokenEditor(props: EditorProps) {
  const { t } = useTranslation('editor')
  return (
    <LengthEditor
      {...props}
      label={t('values.spacing', 'Spacing')}
      most={100}
      presets={plain([4, 8, 12, 16, 24, 32, 48, 64])}
    />
  )
}

/** Larger than half of any side. */
export const full = 9999

export function RadiusTokenEditor(props: EditorProps) {
  const { t } = useTranslation('editor')
  // The last preset is far above the slider's maximum of 50 and is labelled by a word instead of
  // its number.
  const presets = [...plain([0, 2, 4, 6, 8, 12, 16]), { value: full, label: t('values.full', 'Full') }]
  return (
    <div className="grid gap-3">
      <span
        aria-hidden
        className="size-14 border-2 border-foreground/60 bg-muted"
        style={{ borderRadius: figure(props.value) }}
      />
      <LengthEditor {...props} label={t('values.radius', 'Corner radius')} most={50} presets={presets} />
    </div>
  )
}

function ShadowTokenEditor({ value, onChange, onCommit }: EditorProps) {
  const { t } = useTranslation('editor')
  const shadow: Shadow = record(value)
  // Lays the changed part over the whole shadow. Setting blur to 8 keeps offsets, spread and
  // color, which would be lost if the part were passed on alone.
  const set = (part: Shadow) => onChange({ value: { ...shadow, ...part } })
  // Blur is the one field given a minimum of 0. Offsets may be negative to move the shadow left or
  // up, and a negative spread makes it smaller.
  const number = (field: 'offsetX' | 'offsetY' | 'blur' | 'spread', label: string, min?: number) => (
    <NumberField
      inset
      label={label}
      min={min}
      value={shadow[field] ?? 0}
      onChange={(next) => set({ [field]: next ?? 0 })}
      onCommit={onCommit}
    />
  )
  return (
    <div className="grid grid-cols-2 gap-2">
      {number('offsetX', 'X')}
      {number('offsetY', 'Y')}
      {number('blur', t('effects.blur', 'Blur'), 0)}
      {number('spread', t('effects.spread', 'Spread'))}
      <div className="col-span-2">
        <ColorPicker
          withOpacity
          hideLabel
          size="sm"
          label={t('effects.shadowColor', 'Shadow color')}
          value={shadow.color ?? '#121a2b33'}
          onChange={(color) => set({ color })}
          onCommit={onCommit}
        />
      </div>
    </div>
  )
}

/** The field for a value of any type. */
export function TokenValueEditor({ type, ...editor }: EditorProps & { type: string }) {
  const { t } = useTranslation('editor')
  const { value, onChange, onCommit } = editor
  switch (type) {
    // The panel needs a color to start from, so a missing value shows as black. Nothing is stored
    // until the user picks one.
    case 'color':
      return (
        <ColorPanel
          value={colorOf(value) ?? '#000000'}
          onChange={(color) => onChange({ value: color })}
          onCommit={onCommit}
        />
      )
    case 'spacing':
      return <SpacingTokenEditor {...editor} />
    case 'radius':
      return <RadiusTokenEditor {...editor} />
    // TypographyFields reports just the part that changed, so it is merged into the stored style,
    // as with shadows.
    case 'typography':
      return (
        <TypographyFields
          style={record(value)}
          onChange={(part) => onChange({ value: { ...record(value), ...part } })}
          onCommit={onCommit}
        />
      )
    case 'shadow':
      return <ShadowTokenEditor {...editor} />
    // Types without an editor of their own get a plain text field. Text and numbers are shown as
    // text, anything else as an empty field, and what is typed is stored as a string.
    default:
      return (
        <Input
          size="sm"
          aria-label={t('values.value', 'Value')}
          value={typeof value?.value === 'string' || typeof value?.value === 'number' ? String(value.value || '') : ''}
          onChange={(next) => onChange({ value: next })}
        />
      )
  }
}

/** A colour as text, or as an object with its channels; nothing where there is no value. */
function colorOf(value: Value | undefined): string | undefined {
  // An empty string counts as no value too, so the swatch draws nothing.
  if (!value?.value) return undefined
  if (typeof value.value === 'string') return value.value
  // The cast only names the fields to look for; their types are tested below, since the object may
  // hold anything.
  const { type, r, g, b } = { ...record(value) } as { type?: string; r?: unknown; g?: unknown; b?: unknown }
  // With type "rgb" and channels 49, 85 and 140 this gives "rgb(49, 85, 140)". Objects of another
  // form turn transparent, which still counts as a color: the swatch then shows its ring alone.
  return type === 'rgb' && typeof r === 'number' ? `rgb(${r}, ${String(g)}, ${String(b)})` : 'transparent'
}

export function TokenSwatch({ token, mode }: { token: DesignToken; mode: string }) {
  const color = colorOf(token.modes[mode])
  return color ? (
    <span aria-hidden className="size-4 shrink-0 rounded-xs ring-1 ring-foreground/15" style={{ background: color }} />
  ) : null
}
