/*
 * Reads a typed range and offers a text field that reports it once it is valid and differs from
 * the current value.
 */
import { useState } from 'react'
import { boundsOf, isInGrid, parseCellKey, rangeName, type RangeBounds } from '~/modules/sheets/model/address'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { TextField } from '~/shared/ui/TextField'

/** "J4:K9" as an area; nothing for what is none. */
export function readRange(typed: string): RangeBounds | undefined {
  // Case, dollar signs and outer spaces do not matter: " $j$4:k9 " becomes "J4" and "K9". A single
  // "B2" serves as both corners and gives the area B2:B2.
  const [first = '', last = first] = typed.trim().toUpperCase().replaceAll('$', '').split(':')
  const [start, end] = [parseCellKey(first), parseCellKey(last)]
  // Both corners must be readable and lie in the grid; one bad corner makes the whole text
  // invalid.
  return start && end && isInGrid(start) && isInGrid(end) ? boundsOf({ start, end }) : undefined
}

type Props = {
  label: string
  value: RangeBounds
  onChange: (range: RangeBounds) => void
}

/** A range that is typed. */
export function TypedRange({ label, value, onChange }: Props) {
  const { t } = useTranslation('sheets')
  const [typed, setTyped] = useState(rangeName(value))
  const [isWrong, setWrong] = useState(false)
  const keep = () => {
    const range = readRange(typed)
    setWrong(!range)
    // Ranges are objects, so they are compared by name. Typing "j4:k9" over J4:K9 reports nothing.
    if (range && rangeName(range) !== rangeName(value)) onChange(range)
  }
  return (
    <TextField
      size="sm"
      label={label}
      value={typed}
      onChange={setTyped}
      problem={isWrong ? t('range.wrong', 'Enter a range such as A1:B8') : undefined}
      onBlur={keep}
      onKeyDown={(event) => event.key === 'Enter' && keep()}
    />
  )
}
