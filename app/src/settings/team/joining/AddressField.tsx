/*
 * Turns typed, pasted or left-behind text into a list of email addresses. The parent owns both the
 * list and the unfinished text. Keys, changes, pastes and blur all end in add, which moves
 * complete addresses to the list and leaves the rest as text.
 */
import type { KeyboardEvent } from 'react'
import { FormField, type FieldWords } from '~/shared/ui/FormField'
import { TagsBox } from '~/shared/ui/TagsBox'
import { readAddresses } from '~/packages/core/people/readAddresses'

type Props = FieldWords & {
  emails: string[]
  onEmails: (emails: string[]) => void
  /** What is not a complete address yet. */
  text: string
  onText: (text: string) => void
  onSubmit: () => void
}

/**
 * Keys that may finish an address. Tab is among them, so it moves on only when there is nothing
 * complete to add.
 */
const endings = [',', ' ', 'Enter', 'Tab', ';']

/** Addresses become chips as soon as they are complete; an unfinished one stays to be mended. */
export function AddressField({ emails, onEmails, text, onText, onSubmit, ...words }: Props) {
  // Addresses already listed are dropped silently. Both callbacks can run in one go, so the parent
  // must merge the second change into the first, not overwrite it.
  const add = (typed: string) => {
    const found = readAddresses(typed)
    const added = found.emails.filter((email) => !emails.includes(email))
    if (added.length > 0) onEmails([...emails, ...added])
    onText(found.rest)
  }
  const press = (event: KeyboardEvent<HTMLInputElement>) => {
    // While an input method is composing, Enter or space confirms a character and must not end the
    // address.
    if (!endings.includes(event.key) || event.nativeEvent.isComposing) return
    const { emails: complete, rest } = readAddresses(text)
    if (complete.length > 0 && !rest) {
      event.preventDefault()
      add(text)
    } else if (event.key === 'Enter') {
      // Enter would otherwise submit the surrounding form with half an address in the box. It
      // submits only when the box is empty.
      event.preventDefault()
      if (!text.trim()) onSubmit()
    }
  }
  return (
    <FormField {...words}>
      {(control) => (
        <TagsBox
          {...control}
          inputMode="email"
          autoCapitalize="none"
          spellCheck={false}
          autoComplete="off"
          tags={emails.map((email) => ({ value: email, label: email }))}
          onRemove={(tag) => onEmails(emails.filter((email) => email !== tag.value))}
          value={text}
          onChange={(typed) => {
            // The keyboards of phones don't say which key was pressed.
            const isEnded = /[,;\s]$/.test(typed) && typed.length > text.length
            // The text must also have grown: deleting from "anna b" back to "anna " ends in a
            // space but is no new ending.
            if (isEnded && readAddresses(typed).emails.length > 0 && !readAddresses(typed).rest) add(typed)
            else onText(typed)
          }}
          onKeyDown={press}
          onPaste={(event) => {
            const pasted = event.clipboardData.getData('text')
            // A paste without any address is left to the browser and arrives through onChange.
            if (readAddresses(pasted).emails.length === 0) return
            event.preventDefault()
            // Text typed before the paste is read along with it, so an unfinished start isn't
            // lost.
            add(`${text} ${pasted}`)
          }}
          onBlur={() => readAddresses(text).emails.length > 0 && add(text)}
        />
      )}
    </FormField>
  )
}
