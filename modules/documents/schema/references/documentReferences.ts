import {
  type CitationSource,
  type CitationStyle,
  isCitationStyle,
  readSource,
} from '~/modules/documents/schema/citations/sources'
import { type CaptionNumbering, type CaptionSettings, usualNumbering } from './captionPlan'

/** What a document knows of its sources and captions. It is stored with the text, so that an older version has its own. */
export type DocumentReferences = CaptionSettings & { sources: CitationSource[]; citationStyle: CitationStyle }

function readNumbering(stored: unknown): CaptionNumbering {
  const { includeChapter, chapterLevel, format }: Record<string, unknown> = { ...Object(stored) }
  return {
    includeChapter: includeChapter === true,
    chapterLevel: typeof chapterLevel === 'number' ? chapterLevel : usualNumbering.chapterLevel,
    format: typeof format === 'string' ? format : usualNumbering.format,
  }
}

/** As it was stored, with the usual values where there are none. */
export function readReferences(stored: unknown): DocumentReferences {
  const { sources, citationStyle, captionLabels, captionNumbering }: Record<string, unknown> = { ...Object(stored) }
  return {
    sources: Array.isArray(sources) ? sources.map(readSource) : [],
    citationStyle: isCitationStyle(citationStyle) ? citationStyle : 'apa',
    captionLabels: Array.isArray(captionLabels) ? captionLabels.filter((label) => typeof label === 'string') : [],
    captionNumbering: Object.fromEntries(
      Object.entries(Object(captionNumbering)).map(([label, numbering]) => [label, readNumbering(numbering)]),
    ),
  }
}
