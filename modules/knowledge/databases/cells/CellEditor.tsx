import { colon } from '~/packages/core/languages/colon'
import { ExternalLink } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from '~/shared/ui/Checkbox'
import { IconLink } from '~/shared/ui/IconLink'
import { readNumber } from '~/packages/core/readNumber'
import { safeLink } from '~/shared/ui/safeLink'
import {
  type Cell,
  dateOn,
  dayIn,
  type Option,
  optionsOf,
  type Property,
} from '~/modules/knowledge/databases/databases'
import { cellDisplayText, type Writing } from './cellText'
import { ChoiceCell } from './ChoiceCell'
import { OptionChip } from './OptionChip'
import { cellFace, TypedCell } from './TypedCell'

type Props = {
  property: Property
  value: Cell | undefined
  /** What the row is called, for screen readers. */
  rowName: string
  writing: Writing
  isTitle?: boolean
  /** Without it the cell can only be read. */
  onChange?: (value: Cell | null) => void
  onCreate?: (option: Option, group?: string) => void
}

/** Numbers stand below each other. */
export const isAtEnd = ({ field_type }: Property) => field_type === 'number'

const idsIn = (value: Cell | undefined): string[] =>
  Array.isArray(value) ? value : typeof value === 'string' ? [value] : []

function ShownCell({ property, value, writing, isTitle, onChange }: Props) {
  const text = cellDisplayText(value, property, writing)
  const address = property.field_type === 'url' ? safeLink(text) : undefined
  if (address && !onChange)
    return (
      <a href={address} target="_blank" rel="noopener" className="truncate text-primary-text hover:underline">
        {text}
      </a>
    )
  if (address) return <span className="truncate text-primary-text">{text}</span>
  if (['select', 'multi_select', 'status'].includes(property.field_type)) {
    const ids = idsIn(value)
    // In the order of the list, whatever was chosen first.
    const chosen = optionsOf(property).filter(({ id }) => ids.includes(id))
    return chosen.map((option) => (
      <OptionChip key={option.id} option={option} isState={property.field_type === 'status'} />
    ))
  }
  return <span className={isTitle ? 'truncate font-medium' : 'truncate'}>{text}</span>
}

/** One cell with the editor that fits its column. */
export function CellEditor(props: Props) {
  const { property, value, rowName, writing, onChange, onCreate } = props
  const { t } = useTranslation('kb')
  const { field_type: type, name } = property
  const shown = <ShownCell {...props} />
  const isEmpty = value === undefined || value === '' || (Array.isArray(value) && value.length === 0)
  const label = t('database.cell', '{{column}} of {{row}}', { column: name, row: rowName })
  const labelWithValue = isEmpty ? label : `${label}${colon()}${cellDisplayText(value, property, writing)}`

  if (type === 'checkbox')
    return (
      <span className={cellFace}>
        <Checkbox
          data-cell
          label={label}
          hideLabel
          value={value === true}
          disabled={!onChange}
          onChange={(isOn) => onChange?.(isOn)}
        />
      </span>
    )
  if (!onChange)
    return (
      <span className={isAtEnd(property) ? `${cellFace} justify-end in-data-beside:justify-start` : cellFace}>
        {shown}
      </span>
    )

  if (type === 'select' || type === 'multi_select' || type === 'status')
    return (
      <ChoiceCell
        label={labelWithValue}
        property={property}
        chosen={idsIn(value)}
        isMultiple={type === 'multi_select'}
        onChange={(ids) => onChange(type === 'multi_select' ? ids : (ids[0] ?? null))}
        onCreate={onCreate}
      >
        {isEmpty ? <Hint>{t('cell.select', 'Select...')}</Hint> : shown}
      </ChoiceCell>
    )

  const hint = <Hint>{t('cell.empty', 'Empty')}</Hint>
  if (type === 'date')
    return (
      <TypedCell
        label={labelWithValue}
        type="date"
        text={dayIn(value) ?? ''}
        onCommit={(day) => {
          if (day && day !== dayIn(value)) onChange(dateOn(day))
        }}
      >
        {isEmpty ? hint : shown}
      </TypedCell>
    )
  if (type === 'number')
    return (
      <TypedCell
        label={labelWithValue}
        inputMode="decimal"
        isEnd
        text={typeof value === 'number' ? value.toLocaleString(writing.locale, { maximumFractionDigits: 20 }) : ''}
        onCommit={(typed) => {
          const number = readNumber(typed, writing.locale)
          if (typeof number === 'number' && Number.isFinite(number) && number !== value) onChange(number)
        }}
      >
        {isEmpty ? hint : shown}
      </TypedCell>
    )
  const text = typeof value === 'object' ? '' : String(value ?? '')
  const address = type === 'url' ? safeLink(text) : undefined
  return (
    <>
      <TypedCell label={labelWithValue} text={text} onCommit={(typed) => typed !== text && onChange(typed)}>
        {isEmpty ? hint : shown}
      </TypedCell>
      {address && (
        <span className="opacity-0 group-hover/row:opacity-100 focus-within:opacity-100 pointer-coarse:opacity-100">
          <IconLink
            icon={ExternalLink}
            size="sm"
            label={t('database.openLink', 'Open {{address}}', { address: text })}
            href={address}
            isBeside
          />
        </span>
      )}
    </>
  )
}

/** Seen where somebody points or stands: a table full of such words would hide what is filled in. */
const Hint = ({ children }: { children: string }) => (
  <span className="truncate text-subtle-foreground opacity-0 group-hover/row:opacity-100 in-focus-visible:opacity-100 in-data-beside:opacity-100 pointer-coarse:opacity-100">
    {children}
  </span>
)
