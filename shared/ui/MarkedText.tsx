import { cloneElement, type ReactElement } from 'react'
import { fillPlaceholders } from '~/packages/core/languages/fillPlaceholders'

type Props = {
  /** As "<b>{{who}}</b> called": what stands between marks is drawn within their elements. */
  text: string
  marks: Record<string, ReactElement>
  values?: Record<string, unknown>
}

/** A sentence of which some words are set off, or lead somewhere. */
export function MarkedText({ text, marks, values = {} }: Props) {
  // Every third piece stands outside of all marks, and is followed by a mark and its words.
  const pieces = text.split(/<(\w+)>(.*?)<\/\1>/)
  return pieces.map((piece, index) => {
    if (index % 3 === 0) return fillPlaceholders(piece, values)
    const mark = index % 3 === 1 && marks[piece]
    return mark && cloneElement(mark, { key: index }, fillPlaceholders(pieces[index + 1]!, values))
  })
}
