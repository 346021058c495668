import { isLabelled } from '~/shared/drawing/elements/text/isLabelled'
import { hasMarkup, plainLines } from '~/shared/drawing/elements/text/textLines'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { SayReady } from '~/packages/core/templates/readyTexts'

/** The texts of a template in one language: those of each run of one style, with what stood there when they were written. */
export type TemplateTranslation = { [segmentId: string]: { original: string; text: string } | undefined }

export const segmentIdOf = (elementId: string, index: number) => `${elementId}__seg_${index}`

function open(markup: string): { template: HTMLTemplateElement; runs: Text[] } {
  const template = document.createElement('template')
  template.innerHTML = markup
  const walker = document.createTreeWalker(template.content, NodeFilter.SHOW_TEXT)
  const runs: Text[] = []
  while (walker.nextNode()) if (walker.currentNode instanceof Text) runs.push(walker.currentNode)
  return { template, runs }
}

const plainOf = ({ richText, text, content }: CanvasElement) =>
  richText ?? text ?? (typeof content === 'string' ? content : (content ?? []).map((run) => run.text).join(''))

/** What a text says, cut where its style changes; of a table, what each cell says. */
export function styledRuns(element: CanvasElement): string[] {
  const { tableConfig, richText } = element
  if (element.type === 'table') return tableConfig?.cells.flat().map(({ text = '' }) => text) ?? []
  return hasMarkup(richText) ? open(richText).runs.map(({ data }) => data) : [plainOf(element)]
}

/** Texts that a translator leaves alone have none; the blanks around a run stay as they were. */
function translated(id: string, index: number, run: string, translation: TemplateTranslation): string | undefined {
  const found = translation[segmentIdOf(id, index)]
  // Whoever changed the template since then means something else.
  if (!found || found.original !== run || !found.text.trim()) return undefined
  const [before = '', after = ''] = [/^\s*/, /\s*$/].map((blanks) => blanks.exec(run)?.[0])
  return before + found.text.trim() + after
}

function translateTable(table: CanvasElement, translation: TemplateTranslation): CanvasElement {
  const { id, tableConfig } = table
  if (!tableConfig) return table
  let [index, isChanged] = [0, false]
  const cells = tableConfig.cells.map((row) =>
    row.map((cell) => {
      const text = translated(id, index++, cell.text ?? '', translation)
      isChanged ||= text !== undefined
      return text === undefined ? cell : { ...cell, text }
    }),
  )
  return isChanged ? { ...table, tableConfig: { ...tableConfig, cells } } : table
}

function translateElement(element: CanvasElement, translation: TemplateTranslation): CanvasElement {
  const { id, type, richText } = element
  if (type === 'table') return translateTable(element, translation)
  if (type !== 'text' && !isLabelled(element)) return element
  if (!hasMarkup(richText)) {
    const text = translated(id, 0, plainOf(element), translation)
    return text === undefined ? element : { ...element, text, richText: undefined, content: undefined }
  }
  const { template, runs } = open(richText)
  const words = runs.map(({ data }, index) => translated(id, index, data, translation))
  if (words.every((word) => word === undefined)) return element
  for (const [index, run] of runs.entries()) run.data = words[index] ?? run.data
  const next = { ...element, richText: template.innerHTML, content: undefined }
  return { ...next, text: plainLines(next) }
}

/** The pages with their texts in another language. What is not translated, and all looks, stay. */
export const translatePages = (pages: DesignPage[], translation: TemplateTranslation): DesignPage[] =>
  pages.map((page) => ({
    ...page,
    elements: page.elements.map((element) => translateElement(element, translation)),
  }))

/** The texts of a template that everybody has, as if its author had translated them. */
export const readyTranslation = (pages: DesignPage[], say: SayReady): TemplateTranslation =>
  Object.fromEntries(
    pages
      .flatMap(({ elements }) => elements)
      .flatMap((element) =>
        styledRuns(element).flatMap((original, index): [string, { original: string; text: string }][] => {
          const text = say(original)
          return text === original ? [] : [[segmentIdOf(element.id, index), { original, text }]]
        }),
      ),
  )

/** What such a template asks for, and the samples that make way for what the company says of itself. */
export const withReadyFields = (pages: DesignPage[], say: SayReady): DesignPage[] =>
  pages.map((page) => ({
    ...page,
    elements: page.elements.map((element) => {
      const { name, mergeTag, brandAssetSnapshot: sample } = element
      return {
        ...element,
        ...(name && mergeTag && { name: say(name) }),
        ...(typeof sample === 'string' && { brandAssetSnapshot: say(sample) }),
      }
    }),
  }))
