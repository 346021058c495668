import type { Node } from '@tiptap/pm/model'
import { finderOf } from '~/modules/documents/schema/findNodes'
import { noteFormats } from '~/modules/documents/schema/notes/notePlan'
import { countHeading, createHeadingCounters, headingNumber } from './headingNumbers'

export type CaptionNumbering = {
  /** Counts anew in each chapter, whose number comes first. */
  includeChapter: boolean
  /** Which headings begin a chapter. */
  chapterLevel: number
  /** How its first number looks: "1", "a", "I" and so on. */
  format: string
}

/** What the captions of a document are called beside the usual names, and how each kind is numbered. */
export type CaptionSettings = { captionLabels: string[]; captionNumbering: { [label: string]: CaptionNumbering } }

export const usualNumbering: CaptionNumbering = { includeChapter: false, chapterLevel: 1, format: '1' }

export const numberingOf = ({ captionNumbering }: CaptionSettings, label: string): CaptionNumbering => ({
  ...usualNumbering,
  ...(Object.hasOwn(captionNumbering, label) ? captionNumbering[label] : undefined),
})

export type PlannedCaption = {
  pos: number
  captionId: string
  label: string
  excludeLabel: boolean
  number: number
  numberText: string
  /** What stands before its words: the label with the number, or the number alone. */
  fieldText: string
  text: string
}

export const captionField = (label: string, numberText: string, excludeLabel: boolean): string =>
  excludeLabel || !label ? numberText : `${label} ${numberText}`

function writeNumber({ format }: CaptionNumbering, count: number, chapter: string): string {
  const written = (noteFormats[format] ?? String)(count)
  return chapter ? `${chapter}.${written}` : written
}

const headingsAndCaptions = finderOf('heading', 'caption')

/** Counts the captions of each label, up to a place in the text where one is given. */
function createCounts(settings: CaptionSettings) {
  const headings = createHeadingCounters()
  const counts = new Map<string, { count: number; chapter: string }>()
  const chapterOf = (label: string) => {
    const { includeChapter, chapterLevel } = numberingOf(settings, label)
    return includeChapter ? headingNumber(headings, chapterLevel) : ''
  }
  return {
    pass: (heading: Node) => countHeading(headings, heading),
    next(label: string): { number: number; numberText: string } {
      const chapter = chapterOf(label)
      const before = counts.get(label)
      const number = before?.chapter === chapter ? before.count + 1 : 1
      counts.set(label, { count: number, chapter })
      return { number, numberText: writeNumber(numberingOf(settings, label), number, chapter) }
    },
  }
}

/** All captions in the order of the text, with the numbers that they are to have. */
export function planCaptions(doc: Node, settings: CaptionSettings): PlannedCaption[] {
  const counts = createCounts(settings)
  const plan: PlannedCaption[] = []
  for (const { node, position } of headingsAndCaptions(doc)) {
    if (node.type.name === 'heading') {
      counts.pass(node)
      continue
    }
    const label = String(node.attrs.label ?? '')
    const excludeLabel = node.attrs.excludeLabel === true
    const { number, numberText } = counts.next(label)
    plan.push({
      pos: position,
      captionId: String(node.attrs.captionId ?? ''),
      label,
      excludeLabel,
      number,
      numberText,
      fieldText: captionField(label, numberText, excludeLabel),
      text: node.textContent,
    })
  }
  return plan
}

/** The number that a caption would get at a place in the text. */
export function nextCaptionNumberText(doc: Node, settings: CaptionSettings, label: string, before: number): string {
  const counts = createCounts(settings)
  for (const { node, position } of headingsAndCaptions(doc)) {
    if (position >= before) break
    if (node.type.name === 'heading') counts.pass(node)
    else counts.next(String(node.attrs.label ?? ''))
  }
  return counts.next(label).numberText
}
