import { useEffect, useState, type ClipboardEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Option } from '~/shared/ui/options'
import type { SuggestionSource } from '~/shared/writing/suggestions/CaretSuggestions'
import { keepDraft, readDraft } from './drafts'
import { loadEmojis } from './emojis'
import { asCode, caretToEnd, fillField, readField, replaceTyped, typeText, wrapSelection } from './fieldText'
import { looksLikeCode } from './looksLikeCode'
import { commands } from './useChatSuggestions'

export const loadMarkup = () => import('./pastedMarkup')

type Asked = {
  draftKey: string
  content?: string
  suggestions: SuggestionSource[]
  hasFocus: boolean
  onType?: () => void
  onText: (text: string) => unknown
  onFiles: (files: File[]) => void
}

/** The field in which a message is written, and what is put there other than by typing. */
export function useMessageField({ draftKey, content, suggestions, hasFocus, onType, onText, onFiles }: Asked) {
  const { i18n } = useTranslation('chat')
  const [field, setField] = useState<HTMLDivElement | null>(null)
  const [isEmpty, setEmpty] = useState(!(content ?? readDraft(draftKey)))
  /** Pasted lines that look like code, until somebody has said whether they are. */
  const [pastedCode, setPastedCode] = useState('')
  useEffect(() => {
    if (!field) return
    const { options } = suggestions.find(({ sign }) => sign === '#') ?? {}
    const channelName = (id: string) => Array.isArray(options) && options.find(({ value }) => value === id)?.label
    fillField(field, content ?? readDraft(draftKey), (id) => channelName(id) || undefined)
    // A menu that somebody opened while the page came stays open.
    if (hasFocus && !document.activeElement?.closest('[role=menu]')) caretToEnd(field)
    // What stands in the field belongs to the person from here on.
    // oxlint-disable-next-line react-hooks/exhaustive-deps
  }, [field, draftKey])

  const follow = () => {
    if (!field) return
    const text = readField(field)
    setEmpty(!text.trim())
    if (draftKey) keepDraft(draftKey, text)
    if (text.trim()) onType?.()
    void onText(text)
    if (pastedCode && !text.includes(pastedCode)) setPastedCode('')
    if (text.includes(':')) loadEmojis(i18n.language)
  }
  const clear = () => {
    if (field) fillField(field, '')
    follow()
  }
  const paste = async (event: ClipboardEvent) => {
    event.preventDefault()
    const { files: pasted, types } = event.clipboardData
    const text = event.clipboardData.getData('text/plain')
    // Cells and text are copied along with a picture of them.
    if (pasted.length > 0 && !text) return onFiles([...pasted])
    const plain = text.replaceAll('\r\n', '\n')
    const isCode = looksLikeCode(text) && !text.includes('```')
    const html = !isCode && types.includes('text/html') && event.clipboardData.getData('text/html')
    const marked = html ? (await loadMarkup()).markedText(html) : ''
    typeText(marked || plain)
    if (isCode) setPastedCode(plain.trim())
  }
  const choose = ({ value, label: name }: Option, sign: string, length: number) => {
    const [before, after] = commands[value] ?? []
    if (sign === '/' && before !== undefined) {
      replaceTyped(length, '')
      wrapSelection(before, after)
    } else if (sign === ':' || value === name) replaceTyped(length, sign === ':' ? value : `${sign}${name} `)
    else replaceTyped(length, { sign, name, id: value })
  }
  const turnIntoCode = () => {
    if (!field) return
    fillField(
      field,
      readField(field).replace(pastedCode, () => asCode(pastedCode)),
    )
    caretToEnd(field)
    setPastedCode('')
    follow()
  }
  const write = (text: string) => {
    if (!field) return
    if (!field.contains(getSelection()?.anchorNode ?? null)) caretToEnd(field)
    field.focus()
    typeText(text)
  }
  const pasted = { isCode: pastedCode !== '', turnIntoCode, keepText: () => setPastedCode('') }
  return { field, setField, isEmpty, follow, clear, paste, choose, write, pasted }
}
