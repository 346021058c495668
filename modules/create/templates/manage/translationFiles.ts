import { decodeText } from '~/packages/core/files/decodeText'
import { isObject } from '~/packages/db/isObject'
import { isLabelled } from '~/shared/drawing/elements/text/isLabelled'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { segmentIdOf, styledRuns, type TemplateTranslation } from '~/shared/drawing/templates/templateTranslation'

export type TranslationSegment = {
  segmentId: string
  index: number
  originalText: string
  /** What the translator writes. */
  translation: string
}

/** A text of the template, cut where its style changes. */
export type TranslationNode = {
  elementId: string
  elementName: string
  contentPreview: string
  segments: TranslationSegment[]
}

export type TemplateTranslationFile = {
  schemaVersion: number
  outputLocale: string
  templateId?: string
  templateName?: string
  nodes: TranslationNode[]
}

const schemaVersion = 1

/** The texts of a template for a translator, with what is translated already. Blank runs are left out. */
export function buildTranslationNodes(pages: DesignPage[], known: TemplateTranslation = {}): TranslationNode[] {
  return pages.flatMap(({ elements }) =>
    elements.flatMap((element): TranslationNode[] => {
      if (element.type !== 'text' && !isLabelled(element)) return []
      const { id: elementId, name, text } = element
      const runs = styledRuns(element)
      const segments = runs.flatMap((run, index) => {
        if (!run.trim()) return []
        const segmentId = segmentIdOf(elementId, index)
        const found = known[segmentId]
        const translation = found?.original === run ? found.text : ''
        return [{ segmentId, index, originalText: runs.length > 1 ? run : run.trim(), translation }]
      })
      if (segments.length === 0) return []
      return [{ elementId, elementName: name ?? '', contentPreview: text ?? runs.join(''), segments }]
    }),
  )
}

type Source = { id: string; name: string; pages: DesignPage[]; known?: TemplateTranslation }

export const translationFileOf = (
  { id, name, pages, known }: Source,
  outputLocale: string,
): TemplateTranslationFile => ({
  schemaVersion,
  outputLocale,
  templateId: id,
  templateName: name,
  nodes: buildTranslationNodes(pages, known),
})

/** How much of it is there, from 0 to 1. A price says the same everywhere. */
export function translatedShare(pages: DesignPage[], known: TemplateTranslation): number {
  const segments = buildTranslationNodes(pages, known)
    .flatMap((node) => node.segments)
    .filter(({ originalText }) => /\p{L}/u.test(originalText))
  return segments.length === 0 ? 1 : segments.filter(({ translation }) => translation.trim()).length / segments.length
}

/** Browsers name the written forms of Norwegian, which are one language here. */
const sameLanguage: Record<string, string | undefined> = {
  nb: 'no',
  'nb-NO': 'no',
  'no-NO': 'no',
  nn: 'no',
  'nn-NO': 'no',
}

function codeOf(locale: string): string | undefined {
  try {
    const [code = ''] = Intl.getCanonicalLocales(locale.replace('_', '-'))
    return sameLanguage[code] ?? code
  } catch {
    return undefined
  }
}

type Segment = { segmentId?: unknown; translation?: unknown; originalText?: unknown }
type Read = { schemaVersion?: unknown; outputLocale?: unknown; templateId?: unknown; nodes?: unknown }

export type CheckedFile =
  | { file: File; valid: true; locale: string; segments: Segment[] }
  | { file: File; valid: false; reason: TranslationProblem }

export type TranslationProblem =
  | 'kind'
  | 'json'
  | 'nodes'
  | 'locale'
  | 'unknownLocale'
  | 'version'
  | 'otherTemplate'
  | 'empty'
  | 'otherTexts'

/** Whether a file can be taken, or the first reason why not. */
export async function validateTranslationFile(file: File, templateId?: string): Promise<CheckedFile> {
  const refuse = (reason: TranslationProblem): CheckedFile => ({ file, valid: false, reason })
  if (!file.name.endsWith('.json')) return refuse('kind')
  let read: Read
  try {
    read = JSON.parse(decodeText(await file.arrayBuffer())) ?? {}
  } catch {
    return refuse('json')
  }
  const { nodes, outputLocale } = read
  if (!Array.isArray(nodes)) return refuse('nodes')
  if (typeof outputLocale !== 'string' || !outputLocale.trim()) return refuse('locale')
  const locale = codeOf(outputLocale.trim())
  if (!locale) return refuse('unknownLocale')
  if (!read.schemaVersion) return refuse('version')
  if (templateId && read.templateId && read.templateId !== templateId) return refuse('otherTemplate')
  const segments = nodes.flatMap((node): Segment[] =>
    isObject(node) && Array.isArray(node.segments) ? node.segments.filter(isObject) : [],
  )
  if (!segments.some(({ translation }) => typeof translation === 'string' && translation.trim())) return refuse('empty')
  return { file, valid: true, locale, segments }
}

/**
 * What the template keeps of such a file, beside what it has already. Texts that were changed since the export are left as they
 * are, and so is what the translator left empty. Undefined where nothing fits.
 */
export function translationOf(
  pages: DesignPage[],
  segments: Segment[],
  known: TemplateTranslation = {},
): TemplateTranslation | undefined {
  const sent = new Map(segments.map((segment) => [segment.segmentId, segment]))
  const next: TemplateTranslation = {}
  let isAny = false
  for (const element of pages.flatMap(({ elements }) => elements)) {
    if (element.type !== 'text') continue
    for (const [index, original] of styledRuns(element).entries()) {
      const id = segmentIdOf(element.id, index)
      const { translation, originalText = original } = sent.get(id) ?? {}
      const before = known[id]
      if (before?.original === original) next[id] = before
      if (typeof translation !== 'string' || !translation.trim()) continue
      if (typeof originalText !== 'string' || originalText.trim() !== original.trim()) continue
      next[id] = { original, text: translation }
      isAny = true
    }
  }
  return isAny ? next : undefined
}
