import { useSyncExternalStore } from 'react'
import type { CanvasElement } from '~/modules/create/services/page/element'
import type { TextRun } from '~/modules/create/services/page/textFields'
import { textsInRange } from './styleSpans'
import { familyNameOf, normalStyle, type StyleKey } from './textPatch'
import { markedRange, savedTextRange } from './textSelection'

type Look = { [key in StyleKey]?: string }
const keys = ['fontFamily', 'fontSize', 'fontWeight', 'fontStyle', 'textDecoration', 'fill'] as const
type Summary = Look & {
  /** As it is written. */
  familyName?: string
  /** What the words or the texts do not have in common. */
  mixed: Set<StyleKey>
}

const lookOfRun = (element: CanvasElement, run?: TextRun): Look =>
  Object.fromEntries(
    keys.map((key) => [key, normalStyle(key, run?.[key] ?? element[key] ?? (key === 'fontSize' ? 16 : undefined))]),
  )

/** How marked words look on the screen. */
export function summarizeSelectionStyle(range: Range): Summary {
  const looks = textsInRange(range).map((node): Look => {
    const style = getComputedStyle(node.parentElement ?? document.body)
    const read = {
      fontFamily: style.fontFamily,
      fontSize: style.fontSize,
      fontWeight: style.fontWeight,
      fontStyle: style.fontStyle,
      textDecoration: style.textDecorationLine,
      fill: style.color,
    }
    return Object.fromEntries(keys.map((key) => [key, normalStyle(key, read[key])]))
  })
  const family = getComputedStyle(textsInRange(range)[0]?.parentElement ?? document.body).fontFamily
  return { ...commonOf(looks), familyName: familyNameOf(family) }
}

function commonOf(looks: Look[]): Summary {
  const [first = {}] = looks
  return { ...first, mixed: new Set(keys.filter((key) => looks.some((look) => look[key] !== first[key]))) }
}

const looksOf = (element: CanvasElement): Look[] => {
  const { content } = element
  const runs = Array.isArray(content) ? content.filter(({ text }) => text.trim()) : []
  return runs.length ? runs.map((run) => lookOfRun(element, run)) : [lookOfRun(element)]
}

/** How the marked words look, or else the chosen texts. */
export function useTextLook(elements: CanvasElement[]): Summary {
  // A caret that moves marks nothing, and draws nothing anew.
  const range = useSyncExternalStore(savedTextRange.subscribe, markedRange)
  if (range) return summarizeSelectionStyle(range)
  return { ...commonOf(elements.flatMap(looksOf)), familyName: elements[0]?.fontFamily }
}
