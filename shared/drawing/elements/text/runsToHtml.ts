/*
 * Writes runs as a string of spans with inline styles. Words and styles are escaped separately,
 * and a run without any style stays bare text.
 */
import type { TextRun } from '~/shared/drawing/page/textFields'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { familyStack } from './textRunStyle'

function styleOf(run: TextRun): string {
  const { fontWeight, fontStyle, fontSize, fontFamily, textDecoration, fill, highlightColor } = run
  const { letterSpacing, verticalAlign } = run
  const parts: [name: string, value: string | number | undefined][] = [
    ['font-weight', fontWeight],
    ['font-style', fontStyle],
    ['text-decoration', textDecoration],
    ['color', fill],
    ['font-size', fontSize && `${fontSize}px`],
    ['font-family', familyStack(fontFamily)],
    ['letter-spacing', letterSpacing && `${letterSpacing}em`],
    ['vertical-align', verticalAlign],
    ['background-color', highlightColor],
  ]
  // Values may come from files of others: none may begin another rule.
  const safe = (value: string | number) => String(value).replace(/[;{}]/g, '')
  // Falsy values are left out, so a letter spacing of 0 writes no rule.
  return parts.flatMap(([name, value]) => (value ? [`${name}: ${safe(value)}`] : [])).join('; ')
}

/** Runs of text as markup, which says no more than they do. */
export function runsToHtml(runs: TextRun[]): string {
  return runs
    .map((run) => {
      const [words, style] = [escapeMarkup(run.text), styleOf(run)]
      // The style is escaped as well, since quotes around a font family would end the attribute. A
      // lone line break gets no span, whatever look it carries.
      return style && run.text !== '\n' ? `<span style="${escapeMarkup(style)}">${words}</span>` : words
    })
    .join('')
}
