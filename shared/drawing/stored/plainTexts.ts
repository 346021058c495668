import { runsToHtml } from '~/shared/drawing/elements/text/runsToHtml'
import { hasMarkup } from '~/shared/drawing/elements/text/textLines'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { TextRun } from '~/shared/drawing/page/textFields'

/** The runs of each line, none of which holds a line break. */
function linesOfRuns(runs: TextRun[]): TextRun[][] {
  const lines: TextRun[][] = [[]]
  for (const { text, ...look } of runs) {
    for (const [index, part] of text.split('\n').entries()) {
      if (index > 0) lines.push([])
      if (part) lines.at(-1)?.push({ ...look, text: part })
    }
  }
  return lines
}

/** Older texts are one string, with runs and the signs of a list beside it. */
function convertText(element: CanvasElement): CanvasElement {
  const { type, richText, text, content, contentRuns, lineBullets, listType, listIndent, ...others } = element ?? {}
  const isPlain = typeof content === 'string' && text === undefined
  if (type !== 'text' || richText !== undefined || !(isPlain || contentRuns?.length)) return element
  const plain = typeof content === 'string' ? content : (text ?? '')
  const runs = contentRuns?.length ? contentRuns.map(({ color, ...run }): TextRun => ({ ...run, fill: color })) : []
  const lines = linesOfRuns(runs.length ? runs : [{ text: plain }])
  const isList = lineBullets?.some(Boolean)
  return {
    ...others,
    type,
    text: lines.map((line) => line.map((run) => run.text).join('')).join('\n'),
    richText: lines.map((line) => `<div>${runsToHtml(line) || '<br>'}</div>`).join(''),
    content: lines.flatMap((line, index) => (index > 0 ? [{ text: '\n' }, ...line] : line)),
    ...(isList && {
      listType: listType ?? 'bullet',
      listIndent,
      lineBullets: lines.map((_line, index) => lineBullets?.[index] === true),
      lineIndentLevels: lines.map(() => (listIndent ? 1 : 0)),
    }),
  }
}

/** Words used to keep the colour in which they were typed, when the text as a whole got another one. */
function followText(element: CanvasElement): CanvasElement {
  const { type, fill, content, richText } = element ?? {}
  if (type !== 'text' || typeof fill !== 'string' || !Array.isArray(content) || hasMarkup(richText)) return element
  const [own, ...others] = new Set(content.map((run) => run.fill))
  if (!own || own === fill || others.length > 0) return element
  return { ...element, content: content.map(({ fill: _typed, ...run }) => run) }
}

/** Gives all texts the form in which they are drawn and written. Pages without older ones stay the very same. */
export function convertPlainTexts<Page extends DesignPage>(pages: Page[]): Page[] {
  return pages.map((page) => {
    const elements = page.elements.map((element) => followText(convertText(element)))
    return elements.some((element, index) => element !== page.elements[index]) ? { ...page, elements } : page
  })
}
