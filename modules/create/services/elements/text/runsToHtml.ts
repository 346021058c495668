import type { ContentRun, TextRun } from '~/modules/create/services/page/textFields'
import { escapeMarkup } from '~/modules/create/services/paint/markup'
import { familyStack } from './textRunStyle'

function styleOf(run: TextRun | ContentRun): string {
  const { fontWeight, fontStyle, fontSize, fontFamily } = run
  const look = 'color' in run ? { fill: run.color } : (run as TextRun)
  const parts: [name: string, value: string | number | undefined][] = [
    ['font-weight', fontWeight],
    ['font-style', fontStyle],
    ['text-decoration', 'textDecoration' in look ? look.textDecoration : undefined],
    ['color', look.fill],
    ['font-size', fontSize && `${fontSize}px`],
    ['font-family', familyStack(fontFamily)],
    ['background-color', 'highlightColor' in look ? look.highlightColor : undefined],
  ]
  return parts.flatMap(([name, value]) => (value ? [`${name}: ${value}`] : [])).join('; ')
}

/** Runs of text as markup, which says no more than they do. */
export function runsToHtml(runs: (TextRun | ContentRun)[]): string {
  return runs
    .map((run) => {
      const [words, style] = [escapeMarkup(run.text), styleOf(run)]
      return style && run.text !== '\n' ? `<span style="${escapeMarkup(style)}">${words}</span>` : words
    })
    .join('')
}
