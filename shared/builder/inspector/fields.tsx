/*
 * Supplies the inspector with a titled section, a labelled select, a number input for sizes and a
 * reset button. They keep no state themselves: values come in as props and changes leave through
 * callbacks. The size input alone works on a PartStyle, previewing while the number changes and
 * committing when the input reports that it is done.
 */
import { X } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PartStyle } from '~/shared/builder/parts/usePartStyle'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import type { Option } from '~/shared/ui/options'
import { Select } from '~/shared/ui/Select'

export const panelSection = 'grid gap-2.5 border-b px-4 py-4'

export function PanelSection({ title, end, children }: { title: string; end?: ReactNode; children: ReactNode }) {
  return (
    <section className={panelSection}>
      <div className="flex min-h-5 items-center justify-between">
        <h3 className="text-sm font-semibold">{title}</h3>
        {end}
      </div>
      {children}
    </section>
  )
}

type ChoiceProps<Value extends string> = {
  label: string
  options: Option<Value>[]
  value: Value | undefined
  placeholder?: string
  onChange: (value: Value) => void
}

/** One of several, with its name before it. */
export function ChoiceField<Value extends string>({ label, ...select }: ChoiceProps<Value>) {
  // Select gets the same label for screen readers, so the visible one is hidden from them and
  // isn't read out twice.
  return (
    <div className="grid grid-cols-[4.5rem_1fr] items-center gap-2">
      <span aria-hidden className="truncate text-xs text-muted-foreground">
        {label}
      </span>
      <Select inset hideLabel size="sm" label={label} {...select} />
    </div>
  )
}

type PixelProps = {
  style: PartStyle
  /** One field may set several at once, such as both sides. */
  names: [string, ...string[]]
  label: string
  /**
   * Put behind the number on writing. Reading drops whatever unit stands there and converts
   * nothing.
   */
  unit?: string
  min?: number
}

/** A size in pixels, as it is on the device in view. */
export function PixelField({ style, names, label, unit = 'px', min = 0 }: PixelProps) {
  // Only the first name is read, so where two sides differ the field shows the first, and an edit
  // sets both. "12.6px" shows as 13; "auto" gives NaN and thus an empty field.
  const shown = parseFloat(style.read(names[0]))
  // With two names and the value 8, preview gets both at "8px" in one call. An emptied field
  // yields null and leaves the style as it is.
  return (
    <NumberField
      inset
      size="sm"
      label={label}
      min={min}
      decimals={0}
      value={Number.isFinite(shown) ? Math.round(shown) : null}
      onChange={(value) =>
        value !== null && style.preview(Object.fromEntries(names.map((name) => [name, `${value}${unit}`])))
      }
      onCommit={style.commit}
    />
  )
}

/** Takes back what was set here. */
export function ClearButton({ label, onClear }: { label: string; onClear: () => void }) {
  const { t } = useTranslation('builder')
  return <IconButton size="xs" icon={X} label={t('look.clear', 'Reset: {{name}}', { name: label })} onClick={onClear} />
}
