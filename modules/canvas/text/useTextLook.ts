import { useSyncExternalStore } from 'react'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { TextRun } from '~/shared/drawing/page/textFields'
import { pitchesOf } from './lineHeight'
import { textsInRange } from '~/shared/drawing/elements/text/styleSpans'
import { decorationsOf, familyNameOf, normalStyle, runFieldOf, type StyleKey } from './textPatch'
import { activeText, markedRange, savedTextRange } from './textSelection'

type LookKey = StyleKey | 'lineHeight'
type Look = { [key in LookKey]?: string }
const keys = [
  'fontFamily',
  'fontSize',
  'fontWeight',
  'fontStyle',
  'textDecoration',
  'fill',
  'textBackgroundColor',
  'letterSpacing',
] as const
type Summary = Look & {
  /** As it is written. */
  familyName?: string
  /** What the words or the texts do not have in common. */
  mixed: Set<LookKey>
}

const usual: Record<string, number> = { fontSize: 16, letterSpacing: 0 }

const lookOfRun = (element: CanvasElement, run?: TextRun): Look =>
  Object.fromEntries(keys.map((key) => [key, normalStyle(key, run?.[runFieldOf(key)] ?? element[key] ?? usual[key])]))

/** The colour behind a text, which any element around it may have. */
function colorBehind(node: Node, root: Node | null): string {
  for (let around = node.parentElement; around && around !== root; around = around.parentElement) {
    const { backgroundColor } = around.style
    if (backgroundColor && backgroundColor !== 'transparent') return backgroundColor
  }
  return ''
}

/** The lines under and through a text, which any element around it may draw. */
function linesOn(node: Node, root: Node | null): string {
  const found = new Set<string>()
  for (let around = node.parentElement; around; around = around === root ? null : around.parentElement)
    for (const line of decorationsOf(getComputedStyle(around).textDecorationLine)) found.add(line)
  return [...found].toSorted().join(' ')
}

/** In em, as texts keep it. */
const spacingOf = ({ letterSpacing, fontSize }: CSSStyleDeclaration) =>
  Math.round(((Number.parseFloat(letterSpacing) || 0) / Number.parseFloat(fontSize)) * 1000) / 1000

/** In pixels, from line to line. */
function pitchAt(node: Node): string {
  const line = node.parentElement?.closest('div, p, li')
  return String(Math.round(Number.parseFloat(line ? getComputedStyle(line).lineHeight : '')))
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
      textDecoration: linesOn(node, activeText()),
      fill: style.color,
      textBackgroundColor: colorBehind(node, activeText()),
      letterSpacing: spacingOf(style),
    }
    const look: Look = Object.fromEntries(keys.map((key) => [key, normalStyle(key, read[key])]))
    return { ...look, lineHeight: pitchAt(node) }
  })
  return { ...commonOf(looks), familyName: familyNameOf(styleAt(nodes[0]).fontFamily) }
}

function commonOf(looks: Look[]): Summary {
  const [first = {}] = looks
  return {
    ...first,
    mixed: new Set(([...keys, 'lineHeight'] as const).filter((key) => looks.some((look) => look[key] !== first[key]))),
  }
}

const looksOf = (element: CanvasElement): Look[] => {
  const { content } = element
  const runs = Array.isArray(content) ? content.filter(({ text }) => text.trim()) : []
  const looks = runs.length ? runs.map((run) => lookOfRun(element, run)) : [lookOfRun(element)]
  const [first, ...others] = pitchesOf(element).map(String)
  return [
    ...looks.map((look) => ({ ...look, lineHeight: first })),
    ...others.map((lineHeight) => ({ ...looks[0], lineHeight })),
  ]
}

/** How the marked words look, or else the chosen texts. */
export function useTextLook(elements: CanvasElement[]): Summary {
  // A caret that moves marks nothing, and draws nothing anew.
  const range = useSyncExternalStore(savedTextRange.subscribe, markedRange)
  if (range) return summarizeSelectionStyle(range)
  return { ...commonOf(elements.flatMap(looksOf)), familyName: elements[0]?.fontFamily }
}
