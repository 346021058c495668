import { type Text, text } from '~/packages/core/text'
import type { EditAnswer } from '~/modules/canvas/assistant/editResult'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'

export const fidelities = ['exact', 'improved', 'redesigned'] as const
export type Fidelity = (typeof fidelities)[number]
export const parts = ['headers', 'images', 'pageNumbers'] as const
export type Part = (typeof parts)[number]

/** In pixels, upright. */
export const paperSizes = { a4: { width: 794, height: 1123 }, letter: { width: 816, height: 1056 } }
export type OutputSize = 'same' | keyof typeof paperSizes

export type RemakeWish = { words: string; presets: string[]; fidelity: Fidelity; size: OutputSize; keeps: Part[] }

export const mostPresets = 3

type Preset = { id: string; label: Text; says: string }
/** Looks to choose from, and what a model is told of each. */
export const presets: Preset[] = [
  {
    id: 'professional',
    label: text('pdfRemake:presets.professional', 'Professional'),
    says: 'calm and professional: one typeface, clear headings, restrained colors',
  },
  {
    id: 'modern',
    label: text('pdfRemake:presets.modern', 'Modern'),
    says: 'modern: large headings in a geometric typeface, one strong color',
  },
  {
    id: 'minimal',
    label: text('pdfRemake:presets.minimal', 'Minimal'),
    says: 'minimal: black on white, light weights, no ornaments',
  },
  {
    id: 'elegant',
    label: text('pdfRemake:presets.elegant', 'Elegant'),
    says: 'elegant: a serif typeface for headings, muted warm colors',
  },
  {
    id: 'bold',
    label: text('pdfRemake:presets.bold', 'Bold'),
    says: 'bold: heavy headings and strong contrasts',
  },
  {
    id: 'friendly',
    label: text('pdfRemake:presets.friendly', 'Friendly'),
    says: 'friendly: soft, light colors and a rounded typeface',
  },
  {
    id: 'readable',
    label: text('pdfRemake:presets.readable', 'Easy to read'),
    says: 'easy to read: larger text, more line height, high contrast',
  },
]

const limits: Record<Fidelity, string> = {
  exact:
    'Keep every word and the place and size of everything. Change only typefaces, weights, colors, lines and the background.',
  improved:
    'Keep every word. You may also move and resize things for a clearer layout, and add plain shapes behind them.',
  redesigned: 'You may lay the page out anew and improve its words, but keep what it says. Invent nothing.',
}

/** What a model is asked for each page. */
export const requestOf = ({ words, presets: chosen, fidelity }: RemakeWish): string =>
  [
    words.trim(),
    ...presets.flatMap(({ id, says }) => (chosen.includes(id) ? `The look is ${says}.` : [])),
    limits[fidelity],
    'The same rules hold for all pages of the document: the same kind of text looks the same everywhere.',
  ]
    .filter(Boolean)
    .join('\n')

const pageNumber = /^(?:\D{0,10}\s)?\d{1,4}(?:\s?(?:\/|of|av|von|de)\s?\d{1,4})?$/i

/** What stays as it is, because the person wants to keep it. */
export function keptIds({ elements, height: page }: DesignPage, keeps: Part[]): Set<string> {
  const isInMargin = ({ y = 0, height = 0 }: CanvasElement, share: number) =>
    y + height <= page * share || y >= page * (1 - share)
  const isKept = (element: CanvasElement) =>
    (keeps.includes('images') && element.type === 'image') ||
    (keeps.includes('headers') && isInMargin(element, 0.08)) ||
    (keeps.includes('pageNumbers') && isInMargin(element, 0.12) && pageNumber.test(element.text?.trim() ?? ''))
  return new Set(elements.filter(isKept).map(({ id }) => id))
}

/** The paper for a page, which lies as the page does. */
export function paperFor({ width, height }: DesignPage, size: OutputSize): { width: number; height: number } {
  if (size === 'same') return { width, height }
  const paper = paperSizes[size]
  return width > height ? { width: paper.height, height: paper.width } : paper
}

const looks = new Set(
  [
    'fill fontFamily fontWeight fontStyle textDecoration letterSpacing stroke strokeWidth borderRadius opacity',
    'headerColor stripeColor lineColor colors textColor',
  ].flatMap((line) => line.split(' ')),
)
const words = new Set(['text', 'richText', 'textTransform', 'cells'])
/** Nobody makes pictures here: a place for one would stay empty. */
const drawn = new Set<unknown>(['text', 'rectangle', 'circle', 'ellipse', 'shape', 'path', 'svg-path'])

/** An answer without what goes beyond the wish, whatever the model has made of it. */
export function withinWish(answer: EditAnswer, { fidelity }: RemakeWish, kept: ReadonlySet<string>): EditAnswer {
  const isOpen = ({ elementId }: { elementId: string }) => !kept.has(elementId)
  const mayChange = (property: string) =>
    fidelity === 'exact' ? looks.has(property) : fidelity === 'redesigned' || !words.has(property)
  const isNew = fidelity === 'redesigned'
  return {
    ...answer,
    edits: answer.edits?.filter((edit) => isOpen(edit) && mayChange(edit.property)),
    creations: answer.creations?.filter(
      ({ type }) => drawn.has(type) && (isNew || (fidelity === 'improved' && type !== 'text')),
    ),
    deletions: isNew ? answer.deletions?.filter(isOpen) : [],
    duplications: [],
    imageGenerations: [],
  }
}
