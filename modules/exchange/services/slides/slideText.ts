import type { NewElement } from '~/shared/drawing/page/element'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { childAt, childrenOf, numberOf } from './officePackage'
import { readColor, type SlideTheme } from './slideColors'

/** Styles of text from the one that counts most to the one that counts least. */
export type TextStyles = (Element | undefined)[]

type Look = { size: number; color?: string; family?: string; weight: string; style: string; decoration: string }
type Run = Look & { text: string }
type Paragraph = {
  runs: Run[]
  align?: string
  level: number
  bullet?: 'bullet' | 'ordered' | 'none'
  spacing?: number
}

/** Points, in hundredths, to pixels. */
const pixelsOf = (size: number) => (size / 100) * (96 / 72)
const aligns: Record<string, NewElement['textAlign']> = { l: 'left', ctr: 'center', r: 'right', just: 'justify' }

function familyOf(typeface: string | null | undefined, theme: SlideTheme): string | undefined {
  if (typeface?.startsWith('+mj')) return theme.headingFont
  return typeface?.startsWith('+mn') ? theme.textFont : (typeface ?? undefined)
}

type Surroundings = { styles: TextStyles; theme: SlideTheme; scale: number; color?: string }

function readParagraph(paragraph: Element, { styles, theme, scale, color }: Surroundings): Paragraph {
  const own = childAt(paragraph, 'pPr')
  const level = numberOf(own, 'lvl') ?? 0
  const levels = [own, ...styles.map((style) => childAt(style, `lvl${level + 1}pPr`))]
  const defaults = levels.map((properties) => childAt(properties, 'defRPr'))
  const first = <T>(from: (Element | undefined)[], read: (element: Element) => T | null | undefined) => {
    for (const element of from) {
      const found = element && read(element)
      if (found !== undefined && found !== null) return found
    }
    return undefined
  }
  const lookOf = (run: Element | undefined): Look => {
    const from = [childAt(run, 'rPr'), ...defaults]
    const isOn = (name: string) => ['1', 'true'].includes(first(from, (look) => look.getAttribute(name)) ?? '')
    const underline = first(from, (look) => look.getAttribute('u')) ?? 'none'
    return {
      size: Math.round(pixelsOf(first(from, (look) => numberOf(look, 'sz')) ?? 1800) * scale * 10) / 10,
      color:
        readColor(childAt(run, 'rPr', 'solidFill'), theme) ??
        color ??
        first(defaults, (look) => readColor(childAt(look, 'solidFill'), theme)),
      family: first(from, (look) => familyOf(childAt(look, 'latin')?.getAttribute('typeface'), theme)),
      weight: isOn('b') ? '700' : '400',
      style: isOn('i') ? 'italic' : 'normal',
      decoration: underline === 'none' ? 'none' : 'underline',
    }
  }
  const runs = Array.from(paragraph.children).flatMap((run): Run[] => {
    if (run.localName === 'br') return [{ ...lookOf(run), text: '\n' }]
    const text = childAt(run, 't')?.textContent
    return text ? [{ ...lookOf(run), text }] : []
  })
  const bullet = first(levels, (properties) => {
    if (childAt(properties, 'buNone')) return 'none' as const
    if (childAt(properties, 'buAutoNum')) return 'ordered' as const
    return childAt(properties, 'buChar') ? ('bullet' as const) : undefined
  })
  return {
    runs: runs.length ? runs : [{ ...lookOf(undefined), text: '' }],
    align: first(levels, (properties) => properties.getAttribute('algn')),
    level,
    bullet,
    spacing: first(levels, (properties) => numberOf(childAt(properties, 'lnSpc', 'spcPct'), 'val')),
  }
}

function markupOf({ text, size, color, family, weight, style, decoration }: Run, base: Look): string {
  const rules = [
    size !== base.size && `font-size:${size}px`,
    color !== base.color && color && `color:${color}`,
    family !== base.family && family && `font-family:${family.replaceAll(/["'<>;]/g, '')}`,
    weight !== base.weight && `font-weight:${weight}`,
    style !== base.style && `font-style:${style}`,
    decoration !== base.decoration && `text-decoration:${decoration}`,
  ].filter(Boolean)
  const words = escapeMarkup(text).replaceAll('\n', '<br>')
  return rules.length ? `<span style="${rules.join(';')}">${words}</span>` : words
}

let measuring: CanvasRenderingContext2D | null | undefined

/** How many lines a paragraph fills in that width. */
function linesOf({ runs }: Paragraph, width: number): number {
  measuring ??= document.createElement('canvas').getContext('2d')
  let [lines, filled] = [1, 0]
  for (const { text, weight, size, family } of runs) {
    if (measuring) measuring.font = `${weight} ${size}px "${family ?? 'Golos Text'}", sans-serif`
    for (const word of text.split(/(?<=\s)/)) {
      const length = measuring?.measureText(word).width ?? word.length * size * 0.5
      if (word.endsWith('\n') || (filled > 0 && filled + length > width)) {
        lines += 1
        filled = 0
      }
      filled += length
    }
  }
  return lines
}

/** The text in a shape, as wide as given and as high as its lines; nothing for a shape without words. */
export function readText(
  body: Element | undefined,
  styles: TextStyles,
  theme: SlideTheme,
  width: number,
  /** That of the shape, for words that say none of their own. */
  color?: string,
): (NewElement & { height: number }) | undefined {
  const scale = (numberOf(childAt(body, 'bodyPr', 'normAutofit'), 'fontScale') ?? 100_000) / 100_000
  const all = [childAt(body, 'lstStyle'), ...styles]
  const paragraphs = childrenOf(body, 'p').map((paragraph) =>
    readParagraph(paragraph, { styles: all, theme, scale, color }),
  )
  const text = paragraphs.map(({ runs }) => runs.map((run) => run.text).join('')).join('\n')
  const base = paragraphs.find(({ runs }) => runs[0]?.text)?.runs[0]
  if (!text.trim() || !base) return undefined
  const lines = paragraphs.map(({ runs }) => runs.map((run) => markupOf(run, base)).join(''))
  const isPlain = lines.length === 1 && !lines[0]?.includes('<')
  const hasBullet = ({ bullet = 'none' }: Paragraph) => bullet !== 'none'
  const lineHeight = Math.round(1.2 * ((paragraphs[0]?.spacing ?? 100_000) / 100_000) * 100) / 100
  const listed = paragraphs.find(hasBullet)
  const inner = listed ? width - base.size * 1.5 : width
  const heights = paragraphs.map(
    (paragraph) => linesOf(paragraph, inner) * Math.max(...paragraph.runs.map(({ size }) => size)) * lineHeight,
  )
  return {
    type: 'text',
    name: text.trim().split('\n')[0]?.slice(0, 40),
    text,
    richText: isPlain ? undefined : lines.map((line) => `<div>${line || '<br>'}</div>`).join(''),
    fontFamily: base.family,
    fontSize: base.size,
    fontWeight: base.weight,
    fontStyle: base.style,
    textDecoration: base.decoration === 'none' ? undefined : base.decoration,
    fill: base.color ?? '#000000',
    textAlign: aligns[paragraphs[0]?.align ?? 'l'] ?? 'left',
    lineHeight,
    width,
    height: Math.ceil(heights.reduce((sum, height) => sum + height, 0)),
    ...(listed && {
      listType: listed.bullet === 'ordered' ? 'ordered' : 'bullet',
      lineBullets: paragraphs.map(hasBullet),
      lineIndentLevels: paragraphs.map(({ level }) => level),
    }),
  }
}
