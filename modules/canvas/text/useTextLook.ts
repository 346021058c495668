import { useSyncExternalStore } from 'react'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { TextRun } from '~/shared/drawing/page/textFields'
import { textsInRange } from './styleSpans'
import { familyNameOf, normalStyle, runFieldOf, type StyleKey } from './textPatch'
import { activeText, markedRange, savedTextRange } from './textSelection'

type Look = { [key in StyleKey]?: string }
const keys = [
  'fontFamily',
  'fontSize',
  'fontWeight',
  'fontStyle',
  'textDecoration',
  'fill',
  'textBackgroundColor',
] as const
type Summary = Look & {
  /** As it is written. */
  familyName?: string
  /** What the words or the texts do not have in common. */
  mixed: Set<StyleKey>
}

const lookOfRun = (element: CanvasElement, run?: TextRun): Look =>
  Object.fromEntries(
    keys.map((key) => [
      key,
      normalStyle(key, run?.[runFieldOf(key)] ?? element[key] ?? (key === 'fontSize' ? 16 : undefined)),
    ]),
  )

/** The colour behind a text, which any element around it may have. */
function colorBehind(node: Node, root: Node | null): string {
  for (let around = node.parentElement; around && around !== root; around = around.parentElement) {
    const { backgroundColor } = around.style
    if (backgroundColor && backgroundColor !== 'transparent') return backgroundColor
  }
  return ''
}

/** How marked words look on the screen. */
export function summarizeSelectionStyle(range: Range): Summary {
  const texts: Node[] = textsInRange(range)
  // Between two texts the look is that of the place itself.
  const nodes = texts.length ? texts : [range.startContainer]
  const styleAt = (node?: Node) =>
    getComputedStyle((node instanceof Element ? node : node?.parentElement) ?? document.body)
  const looks = nodes.map((node): Look => {
    const style = styleAt(node)
    const read = {
      fontFamily: style.fontFamily,
      fontSize: style.fontSize,
      fontWeight: style.fontWeight,
      fontStyle: style.fontStyle,
      textDecoration: style.textDecorationLine,
      fill: style.color,
      textBackgroundColor: colorBehind(node, activeText()),
    }
    return Object.fromEntries(keys.map((key) => [key, normalStyle(key, read[key])]))
  })
  return { ...commonOf(looks), familyName: familyNameOf(styleAt(nodes[0]).fontFamily) }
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
