import { documentPage } from './documentPage'
import { documentValues, type DocumentRecords } from './documentValues'
import { renderBrandedTemplate } from './renderBrandedTemplate'
import { defaultSetId, findTemplateSet, templateOf, templateSets } from './templateSets'

/** A document from its records: by a stored template, or by the built-in one of the style that the records name. */
export function drawDocument(records: DocumentRecords, template?: string): string {
  const set = findTemplateSet(records.styleId ?? defaultSetId) ?? findTemplateSet(defaultSetId) ?? templateSets[0]!
  return renderBrandedTemplate(template ?? templateOf(set, records.type).html, documentValues(records))
}

export const isLandscape = (type: string | undefined): boolean => type === 'presentation'

/** The same as a page that can be printed. */
export const drawPrintablePage = (records: DocumentRecords, template?: string): string =>
  documentPage(drawDocument(records, template), {
    title: records.document.number || records.document.title || undefined,
    isLandscape: isLandscape(records.type),
  })
