/*
 * Turns the text body of a shape into one text element. Each paragraph is first resolved against
 * its styles into runs with a complete look. The look of one run then becomes that of the whole
 * element, and the markup says only where other runs differ from it. Line height, width and height
 * are worked out last, since they depend on that common look. Callers hear of the typefaces before
 * they are asked to measure, and that order has to stay.
 */
import { heightsIn, type Typeface, widthIn } from '~/modules/exchange/services/importing/pdf/pdfTypeface'
import { familyInMarkup } from '~/packages/core/documents/fontNames'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import type { CanvasElement, NewElement } from '~/shared/drawing/page/element'
import { childAt, childrenOf, numberOf } from './officePackage'
import { readColor, type SlideTheme } from './slideColors'

/** Styles of text from the one that counts most to the one that counts least. */
export type TextStyles = (Element | undefined)[]

/**
 * A look with nothing left to inherit: sizes are in pixels and already shrunk to fit, and the
 * fields hold CSS values.
 */
type Look = {
  size: number
  color?: string
  family?: string
  weight: string
  style: string
  decoration: string
  /** Between the letters, in sizes of them. */
  spacing: number
  /** As in x² and H₂O. */
  position?: 'super' | 'sub'
  /**
   * Only the display changes; the text keeps the letters of the file.
   */
  capitals: 'uppercase' | 'none'
}
type Run = Look & { text: string }
/** A share of the line, or pixels. */
type Length = { share?: number; pixels?: number }
/**
 * An undefined field was said by no style, whereas the bullet 'none' was said outright and
 * overrules the styles behind it.
 */
type Paragraph = {
  runs: Run[]
  align?: string
  level: number
  bullet?: 'bullet' | 'ordered' | 'none'
  spacing?: Length
  before?: Length
  after?: Length
}

/** Letters above or below the line are smaller than those on it. */
const raisedSize = 2 / 3

/** Points, in hundredths, to pixels. */
const pixelsOf = (size: number) => (size / 100) * (96 / 72)
const aligns: Record<string, NewElement['textAlign']> = { l: 'left', ctr: 'center', r: 'right', just: 'justify' }

/**
 * A name that starts with +mj or +mn stands for the theme's heading or text font. The result is
 * looked up in small letters among the typefaces the file brings along, so a role can lead to one
 * of those too. Undefined lets the search go on to the next style.
 */
function familyOf(typeface: string | null | undefined, theme: SlideTheme): string | undefined {
  const { headingFont, textFont, ownFonts } = theme
  const family = typeface?.startsWith('+mj') ? headingFont : typeface?.startsWith('+mn') ? textFont : typeface
  return ownFonts?.get(family?.toLowerCase() ?? '') ?? family ?? undefined
}

/**
 * The colour ranks between the two others: a run's own fill beats it, and it beats those of the
 * styles.
 */
type Surroundings = { styles: TextStyles; theme: SlideTheme; scale: number; color?: string }

function readParagraph(paragraph: Element, { styles, theme, scale, color }: Surroundings): Paragraph {
  const own = childAt(paragraph, 'pPr')
  const level = numberOf(own, 'lvl') ?? 0
  // Levels count from 0 but their elements from 1, so level 0 reads lvl1pPr. The paragraph's own
  // properties stand first and win.
  const levels = [own, ...styles.map((style) => childAt(style, `lvl${level + 1}pPr`))]
  const defaults = levels.map((properties) => childAt(properties, 'defRPr'))
  // Only null and undefined pass on to the next style. An explicit b="0" in a run therefore ends
  // the search and switches off the bold of its style.
  const first = <T>(from: (Element | undefined)[], read: (element: Element) => T | null | undefined) => {
    for (const element of from) {
      const found = element && read(element)
      if (found !== undefined && found !== null) return found
    }
    return undefined
  }
  // Called without a run for an empty paragraph, whose look then comes from the styles alone.
  const lookOf = (run: Element | undefined): Look => {
    const from = [childAt(run, 'rPr'), ...defaults]
    const isOn = (name: string) => ['1', 'true'].includes(first(from, (look) => look.getAttribute(name)) ?? '')
    const underline = first(from, (look) => look.getAttribute('u')) ?? 'none'
    const struck = first(from, (look) => look.getAttribute('strike')) ?? 'noStrike'
    const lines = [underline !== 'none' && 'underline', struck !== 'noStrike' && 'line-through'].filter(Boolean)
    // A positive baseline raises the letters, a negative one lowers them, and an explicit 0 puts
    // them back on the line.
    const raised = first(from, (look) => numberOf(look, 'baseline')) ?? 0
    // Without any size it is 18 points, which are 24 pixels.
    const size = pixelsOf(first(from, (look) => numberOf(look, 'sz')) ?? 1800)
    // Becomes a share of the letter size below, so shrinking does not alter it: 150 at a size of
    // 1500 is 2 of 20 pixels, or 0.1.
    const spacing = pixelsOf(first(from, (look) => numberOf(look, 'spc')) ?? 0)
    return {
      size: Math.round(size * scale * (raised === 0 ? 1 : raisedSize) * 10) / 10,
      spacing: size > 0 ? Math.round((spacing / size) * 1000) / 1000 : 0,
      color:
        readColor(childAt(run, 'rPr', 'solidFill'), theme) ??
        color ??
        first(defaults, (look) => readColor(childAt(look, 'solidFill'), theme)),
      family: first(from, (look) => familyOf(childAt(look, 'latin')?.getAttribute('typeface'), theme)),
      weight: isOn('b') ? '700' : '400',
      style: isOn('i') ? 'italic' : 'normal',
      decoration: lines.join(' ') || 'none',
      capitals: first(from, (look) => look.getAttribute('cap')) === 'all' ? 'uppercase' : 'none',
      ...(raised !== 0 && { position: raised > 0 ? ('super' as const) : ('sub' as const) }),
    }
  }
  const lengthOf = (name: string) =>
    first(levels, (properties): Length | undefined => {
      const [share, points] = [childAt(properties, name, 'spcPct'), childAt(properties, name, 'spcPts')]
      // Fixed lengths have to shrink with the letters. Shares need no scale, as they are
      // multiplied by a size that has it already.
      if (points) return { pixels: pixelsOf(numberOf(points, 'val') ?? 0) * scale }
      return share && { share: (numberOf(share, 'val') ?? 100_000) / 100_000 }
    })
  // Whatever holds a t counts as a run, fields included; other children, such as pPr, drop out
  // here.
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
    spacing: lengthOf('lnSpc'),
    before: lengthOf('spcBef'),
    after: lengthOf('spcAft'),
  }
}

/**
 * A raised position is always written out, because the element has no field for it. A run without
 * a colour gets no rule and shows that of the element.
 */
function markupOf(run: Run, base: Look): string {
  const { text, size, color, family, weight, style, decoration, spacing, capitals, position } = run
  const rules = [
    size !== base.size && `font-size:${size}px`,
    color !== base.color && color && `color:${color}`,
    family !== base.family && family && `font-family:${familyInMarkup(family)}`,
    weight !== base.weight && `font-weight:${weight}`,
    style !== base.style && `font-style:${style}`,
    decoration !== base.decoration && `text-decoration:${decoration}`,
    spacing !== base.spacing && `letter-spacing:${spacing}em`,
    capitals !== base.capitals && `text-transform:${capitals}`,
    position && `vertical-align:${position}`,
  ].filter(Boolean)
  // Escaping has to come first, or it would turn the line breaks into visible text.
  const words = escapeMarkup(text).replaceAll('\n', '<br>')
  return rules.length ? `<span style="${rules.join(';')}">${words}</span>` : words
}

const typefaceOf = ({ family = 'Golos Text', weight, style }: Look): Typeface => ({
  family,
  weight: Number(weight),
  isItalic: style === 'italic',
})

/**
 * Capitals are wider, so the width must be measured on the letters as they are shown.
 */
const shownText = ({ text, capitals }: Run) => (capitals === 'uppercase' ? text.toLocaleUpperCase() : text)

/** How long the longest line is where nothing breaks it. */
function longestLine(paragraphs: Paragraph[]): number {
  const widths = paragraphs.flatMap(({ runs }) => {
    // The last entry is the line still being filled: the runs 'ab' and 'c\nd' make the lines 'abc'
    // and 'd'.
    const lines = [0]
    for (const run of runs)
      for (const [at, words] of shownText(run).split('\n').entries()) {
        if (at > 0) lines.push(0)
        // The space follows each letter: 0.1 at 20 pixels adds 16 pixels to eight letters.
        const width = widthIn(typefaceOf(run), run.size, words) + run.spacing * run.size * words.length
        lines.push((lines.pop() ?? 0) + width)
      }
    return lines
  })
  return Math.max(...widths)
}

/**
 * A share counts in lines of 1.2 sizes: half a line at 20 pixels is 12. No length at all gives 0.
 */
const pixelsIn = ({ share = 0, pixels }: Length = {}, { size }: Look) => Math.round(pixels ?? 1.2 * share * size)

export type Measuring = {
  /** How high the lines of a text are, once its typefaces are there. */
  heightOf?: (text: CanvasElement) => number
  /** Told of the typefaces that have to be there first. */
  onTypeface?: (typeface: Typeface) => void
}

/** The text in a shape, as wide as given and as high as its lines; nothing for a shape without words. */
export function readText(
  body: Element | undefined,
  styles: TextStyles,
  theme: SlideTheme,
  width: number,
  /** That of the shape, for words that say none of their own. */
  color?: string,
  { heightOf, onTypeface }: Measuring = {},
): (NewElement & { width: number; height: number }) | undefined {
  // How far the presentation shrank the text to fit its shape: a fontScale of 90000 means letters
  // at nine tenths of their size.
  const fitted = childAt(body, 'bodyPr', 'normAutofit')
  const scale = (numberOf(fitted, 'fontScale') ?? 100_000) / 100_000
  const closer = (numberOf(fitted, 'lnSpcReduction') ?? 0) / 100_000
  // The list styles of the body itself outrank the ones handed in.
  const all = [childAt(body, 'lstStyle'), ...styles]
  const paragraphs = childrenOf(body, 'p').map((paragraph) =>
    readParagraph(paragraph, { styles: all, theme, scale, color }),
  )
  const text = paragraphs.map(({ runs }) => runs.map((run) => run.text).join('')).join('\n')
  const written = paragraphs.flatMap(({ runs }) => runs.filter((run) => run.text))
  // Raised letters are smaller, so they lend their look to the element only where nothing stands
  // on the line.
  const first = written.find((run) => !run.position) ?? written[0]
  if (!text.trim() || !first) return undefined
  // A line under or through the whole text could not be taken from some of its words.
  const isEven = written.every(({ decoration }) => decoration === first.decoration)
  // With a struck '199' beside a plain '10' the element has no decoration, and the markup strikes
  // only the '199'.
  const base = isEven ? first : { ...first, decoration: 'none' }
  for (const { runs } of paragraphs) for (const run of runs) onTypeface?.(typefaceOf(run))
  // The first paragraph aligns the element; others say so in the markup where they differ.
  const textAlign = aligns[paragraphs[0]?.align ?? 'l'] ?? 'left'
  const lines = paragraphs.map(({ runs, align, before }, at) => {
    // The space after one paragraph and that before the next add up. The first has no gap above
    // it.
    const gap = at > 0 ? pixelsIn(paragraphs[at - 1]?.after, base) + pixelsIn(before, base) : 0
    const own = aligns[align ?? 'l'] ?? 'left'
    const rules = [own !== textAlign && `text-align:${own}`, gap > 0 && `margin-top:${gap}px`].filter(Boolean)
    const words = runs.map((run) => markupOf(run, base)).join('')
    return `<div${rules.length ? ` style="${rules.join(';')}"` : ''}>${words || '<br>'}</div>`
  })
  // One paragraph without rules or tags says no more than its text does, so it needs no markup.
  const isPlain = lines.length === 1 && /^<div>[^<]*<\/div>$/.test(lines[0] ?? '')
  const hasBullet = ({ bullet = 'none' }: Paragraph) => bullet !== 'none'
  // Measured at size 100, the heights are hundredths of any size. A sum of 120 with a share of 0.9
  // and a reduction of 0.1 gives a line height of 0.96. A fixed 30 pixels at size 20 gives 1.5,
  // without the reduction.
  const { above, below } = heightsIn(typefaceOf(base), 100)
  const { share = 1, pixels } = paragraphs[0]?.spacing ?? {}
  const lineHeight = Math.round(pixels ? (100 * pixels) / base.size : (above + below) * (share - closer)) / 100
  // The first paragraph with a bullet sets the kind of the whole list; lineBullets tells which
  // paragraphs take part.
  const listed = paragraphs.find(hasBullet)
  // What the file keeps on one line stays there, whatever typeface shows it.
  const noWrap = childAt(body, 'bodyPr')?.getAttribute('wrap') === 'none'
  const element = {
    type: 'text' as const,
    name: text.trim().split('\n')[0]?.slice(0, 40),
    text,
    richText: isPlain ? undefined : lines.join(''),
    fontFamily: base.family,
    fontSize: base.size,
    fontWeight: base.weight,
    fontStyle: base.style,
    textDecoration: base.decoration === 'none' ? undefined : base.decoration,
    ...(base.spacing !== 0 && { letterSpacing: base.spacing }),
    ...(base.capitals === 'uppercase' && { textTransform: base.capitals }),
    fill: base.color ?? '#000000',
    textAlign,
    lineHeight,
    width: noWrap ? Math.max(width, Math.ceil(longestLine(paragraphs))) : width,
    ...(noWrap && { noWrap }),
    ...(listed && {
      listType: listed.bullet === 'ordered' ? ('ordered' as const) : ('bullet' as const),
      lineBullets: paragraphs.map(hasBullet),
      lineIndentLevels: paragraphs.map(({ level }) => level),
    }),
  }
  // Without a measure, each paragraph counts as a single line.
  const height = heightOf?.({ ...element, id: '' }) ?? paragraphs.length * base.size * lineHeight
  return { ...element, height: Math.ceil(height) }
}
