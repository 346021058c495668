import { cloneElement, Fragment, isValidElement, type ReactElement, type ReactNode } from 'react'
import { fillPlaceholders } from '~/packages/core/languages/fillPlaceholders'

type Props = {
  /** As "<b>{{who}}</b> called": what stands between marks is drawn within their elements. */
  text: string
  marks?: Record<string, ReactElement>
  /** Words, or elements that stand in their place. */
  values?: Record<string, unknown>
}

/** A name such as "Halden Inc." ends its sentence by itself, also where it is marked. */
const withOneStop = (text: string, values: Record<string, unknown>) =>
  text.replace(/(\{\{(\w+)\}\}(?:<\/\w+>)?)\.(?!\.)/g, (whole, place: string, name: string) =>
    typeof values[name] === 'string' && /\.\u200f?$/.test(values[name]) ? place : whole,
  )

/** Every second piece is the name of a place. */
function fill(words: string, values: Record<string, unknown>, sentence: string): ReactNode[] {
  return words.split(/\{\{(\w+)\}\}/).map((piece, index) => {
    if (index % 2 === 0) return piece
    const value = values[piece]
    if (isValidElement(value)) return <Fragment key={index}>{value}</Fragment>
    return fillPlaceholders(`{{${piece}}}`, values, sentence)
  })
}

/** A whole sentence of which some words are set off, lead somewhere, or are drawn in another way. */
export function MarkedText({ text, marks = {}, values = {} }: Props) {
  // Every third piece stands outside of all marks, and is followed by a mark and its words.
  const pieces = withOneStop(text, values).split(/<(\w+)>(.*?)<\/\1>/)
  return pieces.map((piece, index) => {
    if (index % 3 === 0) return fill(piece, values, text)
    const mark = index % 3 === 1 && marks[piece]
    return mark && cloneElement(mark, { key: index }, ...fill(pieces[index + 1]!, values, text))
  })
}
