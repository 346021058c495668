import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CompactFillPicker } from '~/shared/drawing/fill/CompactFillPicker'
import { FillPickerDialog } from '~/shared/drawing/fill/FillPickerDialog'
import { Input } from '~/shared/ui/Input'
import type { Option } from '~/shared/ui/options'
import { Select } from '~/shared/ui/Select'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { ClearButton } from './fields'

type Props = {
  label: string
  /** Empty where nothing is set. */
  value: string
  /** What is there then. */
  seen?: string
  onChange: (value: string) => void
  onClear: () => void
}

function Row({ label, value, onClear, children }: Omit<Props, 'onChange' | 'seen'> & { children: ReactNode }) {
  return (
    <div className="grid min-h-7 grid-cols-[6.5rem_minmax(0,1fr)_1.5rem] items-center gap-2">
      <span aria-hidden className="truncate text-xs text-muted-foreground">
        {label}
      </span>
      {children}
      {value && <ClearButton label={label} onClear={onClear} />}
    </div>
  )
}

export function GlobalStyleColorRow(props: Props) {
  const { label, value, seen, onChange, onClear } = props
  const isWide = useMatchMedia('(min-width: 48rem)')
  const [isOpen, setOpen] = useState(false)
  const color = value || seen || '#000000'
  return (
    <Row {...props}>
      <span className="flex items-center gap-2">
        {isWide ? (
          <span className="w-9 shrink-0 overflow-hidden">
            <CompactFillPicker disableGradient size="sm" label={label} value={color} onChange={onChange} />
          </span>
        ) : (
          <button
            type="button"
            aria-label={label}
            onClick={() => setOpen(true)}
            className="touch-target relative size-7 shrink-0 rounded-sm border"
            style={{ background: color }}
          />
        )}
        <span dir="ltr" className="truncate font-mono text-2xs text-muted-foreground">
          {value || seen || '—'}
        </span>
      </span>
      <FillPickerDialog
        open={isOpen}
        onOpenChange={setOpen}
        value={color}
        title={label}
        onChange={onChange}
        onClear={onClear}
      />
    </Row>
  )
}

/** "18" is one in pixels. */
const sizeOf = (typed: string) => (/^\d+([.,]\d+)?$/.test(typed) ? `${typed.replace(',', '.')}px` : typed)
const isSize = (size: string) => /^\d+(\.\d+)?(px|em|rem|%|pt)$/.test(size)

export function GlobalStyleSizeRow(props: Props) {
  const { label, value, seen, onChange, onClear } = props
  const { t } = useTranslation('website')
  const [typed, setTyped] = useState<string>()
  const finish = () => {
    const size = sizeOf((typed ?? value).trim())
    setTyped(undefined)
    if (size === '' && value) onClear()
    else if (size !== value && isSize(size)) onChange(size)
  }
  return (
    <Row {...props}>
      <Input
        size="sm"
        aria-label={label}
        placeholder={seen || t('globalStyles.sizePlaceholder', 'e.g. 16px')}
        value={typed ?? value}
        onChange={setTyped}
        onBlur={finish}
        onKeyDown={(event) => event.key === 'Enter' && finish()}
      />
    </Row>
  )
}

const standard = '_default'

export function GlobalStyleSelectRow({ options, ...props }: Props & { options: Option<string>[] }) {
  const { label, value, onChange, onClear } = props
  const { t } = useTranslation('website')
  const usual = t('globalStyles.default', 'Default')
  return (
    <Row {...props}>
      <Select
        inset
        hideLabel
        size="sm"
        label={label}
        placeholder={usual}
        value={value || standard}
        options={[{ value: standard, label: usual }, ...options]}
        onChange={(next) => (next === standard ? onClear() : onChange(next))}
      />
    </Row>
  )
}

export function GlobalStyleDecorationRow(props: Props) {
  const { t } = useTranslation('website')
  return (
    <GlobalStyleSelectRow
      {...props}
      options={[
        { value: 'none', label: t('globalStyles.decorationNone', 'None') },
        { value: 'underline', label: t('globalStyles.decorationUnderline', 'Underline') },
        { value: 'line-through', label: t('globalStyles.decorationLineThrough', 'Line-through') },
      ]}
    />
  )
}
