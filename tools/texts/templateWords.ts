/*
 * Gathers the words of the ready templates among the sample rows, as texts of the namespace
 * `ready`. `templateWords` goes through the sets of rows one by one, taking the words of master
 * templates from `wordsOf` and then the names of categories and collections, and ends with the
 * cells of one sheet. All of them pass through `note`, which gets key and English from `readyText`
 * and keeps one entry for each key.
 */
import designs from '~/backend/sample/create/templates'
import shelves from '~/backend/sample/create/templateCollections'
import documents from '~/backend/sample/documents/textTemplates'
import sheets from '~/backend/sample/sheets/workbooks'
import { stockCount } from '~/backend/sample/sheets/workbooks/stockCount'
import newsletters from '~/backend/sample/websites/newsletterTemplates'
import websites from '~/backend/sample/websites/websiteTemplates'
import { type SampleRows, sampleId } from '~/backend/server/samples/sample'
import { markupSaid, readyText } from '~/packages/core/templates/readyTexts'
import type { SourceText } from './sourceTexts'

type Template = NonNullable<SampleRows['design_templates']>[number]
type Page = { title?: string; elements?: { text?: string; name?: string; mergeTag?: string }[] }

const catalogue = sampleId('Zorvex Templates')
const noDay = { day: () => '', at: () => '', passwordHash: '' }

/** What stands in the cells of a sheet, and on its tab. */
const wordsOfSheets = stockCount.sheets.flatMap(({ name, cells }) => [
  name,
  ...Object.values(cells).map(({ value }) => value),
])

/** All words of a template: what lists show of it, and what stands on its pages. */
function wordsOf(template: Template): unknown[] {
  const { name, description, subject, preview_text, category, project_type, html_content, parsed_data } = template
  const found: unknown[] = [name, description, subject, preview_text]
  // Hands the words back as they came, so that `markupSaid` can call it for each text while it
  // only collects.
  const note = (words: string) => {
    found.push(words)
    return words
  }
  // For these two kinds the category is noted with a capital: 'invoice' becomes 'Invoice'.
  if (project_type === 'newsletter' || project_type === 'document')
    found.push(category && category.charAt(0).toUpperCase() + category.slice(1))
  // `Object` turns null or undefined into an empty object, so templates without `parsed_data`
  // pass.
  for (const markup of [html_content, Object(parsed_data).html]) if (markup) markupSaid(markup, note)
  // The name of an element counts only where it has a merge tag. Gaps in the list do no harm, as
  // `note` skips what is no string.
  for (const { title, elements = [] } of (template.pages ?? []) as Page[])
    found.push(title, ...elements.flatMap(({ text, name: field, mergeTag }) => [text, mergeTag && field]))
  return found
}

/** What the templates say that everybody finds. Their rows are English; who reads them has them in another language. */
export function templateWords(): SourceText[] {
  // The first place that says a text gives it `file` and `shownBy`, so the order of `samples`
  // decides what is named for words that occur twice.
  const found = new Map<string, SourceText>()
  const note = (file: string, shownBy: string, words: unknown[]) => {
    for (const one of words) {
      const text = typeof one === 'string' ? readyText(one) : undefined
      if (!text || found.has(text.key)) continue
      const { key, english } = text
      found.set(key, { file, namespace: 'ready', key, forms: { '': english }, counts: false, shownBy })
    }
  }
  const samples = {
    'backend/sample/websites/websiteTemplates.ts': websites,
    'backend/sample/create/templates.ts': designs,
    'backend/sample/websites/newsletterTemplates.ts': newsletters,
    'backend/sample/documents/textTemplates.ts': documents,
    'backend/sample/sheets/workbooks.ts': sheets,
    'backend/sample/create/templateCollections.ts': shelves,
  }
  for (const [file, { rows }] of Object.entries(samples)) {
    const all: SampleRows = rows?.(noDay) ?? {}
    const { design_templates = [], template_categories = [], ...more } = all
    for (const template of design_templates)
      if (template.scope === 'master') note(file, `${template.project_type} “${template.name}”`, wordsOf(template))
    const places = [
      ...(more.workspace_template_categories ?? []),
      ...(more.workspace_template_collections ?? []).filter((one) => one.is_published),
    ]
    // `template_categories` count whole, but categories and collections of a workspace only if
    // they belong to the catalogue.
    const common = [...template_categories, ...places.filter(({ workspace_id }) => workspace_id === catalogue)]
    note(
      file,
      'templates, by kind',
      common.map(({ name }) => name),
    )
  }
  note('backend/sample/sheets/workbooks.ts', 'sheet “Stock count”', wordsOfSheets)
  return [...found.values()]
}
