/*
 * Draws the words of an element inside a styled box and asks for the typefaces they need. The box
 * takes its look from the element as a whole, and its content is then drawn as list rows, as
 * highlighted markup, as rich markup, as styled runs or as a plain string, in that order of
 * preference. A text on a curve keeps the box but hands its words to `BentText`. Both forms carry
 * `data-rich-text-root`, by which the measuring code finds the box.
 */
import { type CSSProperties, useEffect } from 'react'
import { hasOtherScripts, scriptFamily } from '~/packages/core/documents/scriptFamily'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { TextRun } from '~/shared/drawing/page/textFields'
import { isGradient, paintToCss } from '~/shared/drawing/paint/cssGradients'
import { applyTextHighlight } from '~/shared/drawing/paint/highlight'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { cleanHtml } from '~/shared/markup/cleanMarkup'
import { BentText } from './BentText'
import { fontVariationSettings } from './fontVariationSettings'
import { listMarkers } from './listMarkers'
import { isListedFromRight, listRowStyles, listStyleOf } from './listRowStyles'
import { runsToHtml } from './runsToHtml'
import { hasMarkup, justifyWrappedLines, textLines } from './textLines'
import { familyStack, textRunStyle } from './textRunStyle'

const defaultLineHeight = 1.2

/** A gradient shows through the letters. */
const gradientText = (element: CanvasElement): CSSProperties | undefined =>
  isGradient(element.fill)
    ? { backgroundImage: paintToCss(element.fill, element), backgroundClip: 'text', color: 'transparent' }
    : undefined

/** Smaller whatever sizes its words have of their own. */
const shifted: Record<string, CSSProperties> = {
  super: { zoom: 0.75, verticalAlign: 'super' },
  sub: { zoom: 0.75, verticalAlign: 'sub' },
}

/** Each paragraph runs as its own script does, so that a full stop ends it on the right side. */
export const textBoxClass = '[unicode-bidi:plaintext] [&_div]:[unicode-bidi:plaintext]'

export function textBoxStyle(element: CanvasElement): CSSProperties {
  // Order matters here: the keys after the first spread replace what `textRunStyle` gave, and
  // `gradientText` comes last so that its transparent colour wins over the one from the fill.
  // `textDecoration` is emptied because line and style are set apart below, and the shorthand
  // would clash with them.
  return {
    ...textRunStyle(element, true),
    lineHeight: textRunStyle(element).lineHeight ?? defaultLineHeight,
    fontFamily: familyStack(element.fontFamily ?? 'Golos Text'),
    fontSize: element.fontSize ?? 16,
    textAlign: element.textAlign,
    textTransform: element.textTransform,
    textShadow: element.textShadow,
    fontStretch: element.fontStretch,
    fontVariantCaps: element.fontVariantCaps,
    fontVariationSettings: fontVariationSettings(element),
    textDecoration: undefined,
    textDecorationLine: element.textDecoration,
    textDecorationStyle: element.underlineStyle ?? element.strikethroughStyle,
    padding: element.textBoxPadding,
    whiteSpace: element.noWrap || element.textResize === 'auto-width' ? 'pre' : 'pre-wrap',
    overflowWrap: 'break-word',
    ...gradientText(element),
  }
}

function Runs({ runs }: { runs: TextRun[] }) {
  return runs.map((run, index) => {
    // These two fields are taken out of the look and set directly on the span, so that they hold
    // whatever `textRunStyle` makes of the remaining ones.
    const { text, highlightColor, verticalAlign, ...look } = run
    return (
      <span key={index} style={{ ...textRunStyle(look), verticalAlign, backgroundColor: highlightColor }}>
        {text}
      </span>
    )
  })
}

function ListRows({ element }: { element: CanvasElement }) {
  const lines = textLines(element)
  const markers = listMarkers(element, lines.length)
  const style = listStyleOf(element)
  // The direction is decided once for the whole list, so all its markers stand on one side. Tags
  // and entities are cut out first, as their Latin letters are not words of the text: `<b>طين</b>`
  // is judged as `طين`.
  const isFromRight = isListedFromRight(element, lines.join(' ').replaceAll(/<[^>]*>|&\w+;/g, ''))
  return lines.map((line, index) => {
    const { marker, indentLevel = 0 } = markers[index] ?? {}
    const isBlank = !line
    // A blank line shows no marker, though `listMarkers` has counted it unless `lineBullets` holds
    // false there: the lines `a`, blank, `b` of a numbered list show 1. and 3.
    const hasMarker = !!marker && !isBlank
    const styles = listRowStyles(element, style, { index, hasMarker, indentLevel, isBlank, isFromRight })
    return (
      <div key={index} style={styles.row}>
        {hasMarker && (
          <span data-list-marker style={styles.marker}>
            {marker}
          </span>
        )}
        <span style={styles.content} dangerouslySetInnerHTML={{ __html: line }} />
      </div>
    )
  })
}

const markupOf = ({ richText = '', textAlign }: CanvasElement): string =>
  textAlign === 'justify' ? justifyWrappedLines(richText) : cleanHtml(richText)

/** The text itself, within a box that `textBoxStyle` styles. */
export function TextContent({ element }: { element: CanvasElement }) {
  const { richText, text, content } = element
  const { textBackgroundColor: highlight, highlightPadding, highlightRadius } = element
  // Lists come first because their markers and indents need a row for each line; the branches
  // below draw the text as one piece.
  if (element.listType) return <ListRows element={element} />
  if (highlight && highlight !== 'transparent') {
    const runs = Array.isArray(content) && content.length ? content : [{ text: richText ?? text ?? '' }]
    // The highlight works on markup, so a text without any is turned into it here. `runsToHtml`
    // escapes the words, and a written `<b>` therefore shows as those three characters.
    const markup = hasMarkup(richText) ? markupOf(element) : `<span>${runsToHtml(runs)}</span>`
    const marked = applyTextHighlight(markup, highlight, highlightPadding, highlightRadius)
    // The colour, too, comes from whoever made the design.
    return <div dangerouslySetInnerHTML={{ __html: cleanHtml(marked) }} />
  }
  if (hasMarkup(richText)) return <div dangerouslySetInnerHTML={{ __html: markupOf(element) }} />
  if (Array.isArray(content) && content.length) return <Runs runs={content} />
  // React sets a returned string as a text node, so signs of markup in it are shown and not
  // parsed.
  return richText ?? text ?? (typeof content === 'string' ? content : '')
}

/** Asks for the typefaces of a text and of its words. */
function useFonts({ fontFamily = '', content, text = '', richText = '' }: CanvasElement): void {
  const runs = Array.isArray(content) ? content : []
  // Only the first family of a stack, without its quotes: `"Lora", serif` gives `Lora`. A run
  // without a family gives an empty array, which `flatMap` drops.
  const own = runs.flatMap((run) => run.fontFamily?.split(',')[0]?.replace(/["']/g, '') ?? [])
  const written = [text, richText, typeof content === 'string' ? content : runs.map((run) => run.text)].join()
  // Joined into one string because effects compare their dependencies by identity: a new array on
  // each render would run the effect each time, while an equal string does not.
  const families = [...new Set([fontFamily, ...own, ...(hasOtherScripts(written) ? [scriptFamily] : [])])].join()
  useEffect(() => {
    for (const family of families.split(',')) void ensureFontLoaded(family)
  }, [families])
}

export function TextDrawing({ element }: { element: CanvasElement }) {
  useFonts(element)
  // Raised or lowered text gets a span of its own inside the box, so the zoom does not touch the
  // box itself. Text on a curve returns before this is used.
  const shift = shifted[element.verticalAlign ?? '']
  const content = <TextContent element={element} />
  if (element.textPath) {
    return (
      <div data-rich-text-root className={`bent-text ${textBoxClass}`} style={textBoxStyle(element)}>
        <BentText element={element} />
      </div>
    )
  }
  return (
    <div data-rich-text-root className={textBoxClass} style={textBoxStyle(element)}>
      {shift ? <span style={shift}>{content}</span> : content}
    </div>
  )
}
