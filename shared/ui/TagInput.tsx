import { useState } from 'react'
import { pastedList } from '~/packages/core/languages/typedList'
import type { FieldSize } from './fieldBox'
import { FormField, type FieldWords } from './FormField'
import { TagsBox } from './TagsBox'

type Props = FieldWords & {
  value: string[]
  onChange: (tags: string[]) => void
  placeholder?: string
  size?: FieldSize
  disabled?: boolean
}

/** The tags in what somebody types or pastes. Addresses of people hold no spaces, so these part them, too. */
export const typedTags = (typed: string): string[] =>
  pastedList(typed).flatMap((part) => {
    const words = part.split(' ').filter(Boolean)
    return words.length > 1 && words.every((word) => word.indexOf('@') > 0) ? words : part
  })

/** Free words as removable tags. Enter, a comma or leaving the field ends a tag; a pasted list becomes several. */
export function TagInput({ value, onChange, placeholder, size, disabled, ...words }: Props) {
  const [text, setText] = useState('')
  const add = (typed: string) => {
    const names = typedTags(typed)
    const isNew = (name: string, index: number, all: string[]) => {
      const sameName = (other: string) => other.toLowerCase() === name.toLowerCase()
      return name !== '' && !value.some(sameName) && all.findIndex(sameName) === index
    }
    const added = names.filter(isNew)
    if (added.length > 0) onChange([...value, ...added])
    setText('')
  }
  return (
    <FormField {...words}>
      {(control) => (
        <TagsBox
          {...control}
          tags={value.map((tag) => ({ value: tag, label: tag }))}
          onRemove={(tag) => onChange(value.filter((other) => other !== tag.value))}
          value={text}
          // Those of East Asia may still be part of a word that is being chosen.
          onChange={(typed) => (/[,;،؛]/.test(typed) ? add(typed) : setText(typed))}
          onPaste={(event) => {
            const pasted = event.clipboardData.getData('text')
            if (!/[\n\t]/.test(pasted.trim())) return
            event.preventDefault()
            add(text + pasted)
          }}
          onKeyDown={(event) => {
            if (event.key !== 'Enter' || !text.trim()) return
            event.preventDefault()
            add(text)
          }}
          onBlur={() => add(text)}
          placeholder={placeholder}
          size={size}
          disabled={disabled}
        />
      )}
    </FormField>
  )
}
