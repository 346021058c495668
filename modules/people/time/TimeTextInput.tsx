import { useState } from 'react'
import type { FieldSize } from '~/shared/ui/fieldBox'
import { FormField, type FieldWords } from '~/shared/ui/FormField'
import { Input } from '~/shared/ui/Input'
import { normalizeTimeText } from './typedTimes'

type Props = FieldWords & { value: string; onChange: (time: string) => void; size?: FieldSize }

/** A time of day, typed as it comes: "930" is half past nine. */
export function TimeTextInput({ value, onChange, size, ...words }: Props) {
  /** Undefined while the field is not being typed in. */
  const [text, setText] = useState<string>()
  const type = (next: string) => {
    setText(next)
    const time = normalizeTimeText(next)
    if (time && time !== value) onChange(time)
  }
  return (
    <FormField {...words}>
      {(control) => (
        <Input
          {...control}
          inputMode="numeric"
          autoComplete="off"
          placeholder="HH:MM"
          size={size}
          value={text ?? value}
          onChange={type}
          onFocus={(event) => event.target.select()}
          onBlur={() => setText(undefined)}
          onKeyDown={(event) => {
            if (event.key === 'Enter') setText(undefined)
          }}
        />
      )}
    </FormField>
  )
}
