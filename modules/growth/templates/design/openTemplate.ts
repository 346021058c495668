import { text } from '~/packages/core/text'
import { markBlocks, unmarkBlocks } from '~/shared/builder/blockMarks'
import { cleanBuiltMarkup } from '~/shared/builder/cleanBuilt'
import { cssOfPage } from '~/shared/builder/pages/builtPages'
import { createOpenPages } from '~/shared/builder/pages/openPages'
import { createBuilderView } from '~/shared/builder/stage/builderView'
import { buildBrandStyleBlock, resolveBrandStyle, type WorkspaceBranding } from '~/shared/documents/brandStyle'
import { joined, sourceOf } from '~/shared/documents/documentSource'
import { type DocumentType, isDocumentType, resolveDocumentType } from '~/shared/documents/documentTypes'
import type { DocumentRecords } from '~/shared/documents/documentValues'
import { sampleRecords } from '~/shared/documents/sampleRecords'
import { keepTemplate, type WholeTemplate } from '~/shared/documents/templateChanges'
import { createPersistence } from '~/shared/editor/saving/persistence'
import { addToPaper } from './addToPaper'
import { hideFields, showFields } from './shownFields'

const styleBlocks = /<style[^>]*>([^]*?)<\/style>/gi
const rulesIn = (markup: string) => [...markup.matchAll(styleBlocks)].map(([, css]) => css).join('\n')

const editing = `.block-mark{display:none!important}
[data-field]{border-radius:2px;background:color-mix(in srgb,var(--brand-primary,#2742db) 10%,transparent)}
[data-field]:hover{background:color-mix(in srgb,var(--brand-primary,#2742db) 20%,transparent)}`

/** A template for as long as it is open in the editor, with the words of real records in it. */
export function openTemplate(template: WholeTemplate, records: DocumentRecords, branding: WorkspaceBranding) {
  const { html_content, name, template_set_id } = template
  const stored = html_content ?? ''
  let known = stored
  const source = sourceOf(stored)
  // What somebody has set here before stands in a style sheet at the end. All others stay as they are.
  const [, body = '', own = ''] = /^([^]*?)(?:<style>([^<]*)<\/style>)?\s*$/.exec(source.text) ?? []
  const stands = resolveDocumentType(template)
  const first = isDocumentType(stands) ? stands : undefined
  let knownType = first
  const shown = sampleRecords(records, { type: first, title: name, setId: template_set_id })
  /** Markup of templates as it shows on the page. */
  const show = (markup: string) => showFields(markBlocks(markup), shown)
  const paper = {
    id: 'paper',
    name,
    slug: '',
    component: cleanBuiltMarkup(show(body.replace(styleBlocks, ''))),
    styles: [],
    html: '',
  }
  const pages = createOpenPages({ pages: [paper], styles: own, facts: { name, type: first } })
  const persistence = createPersistence()
  pages.onChange(() => persistence.markDirty())
  /** As it is stored. Exactly as it was, unless somebody has worked on the page. */
  function read() {
    const now = pages.read()
    const [page] = now.pages
    if (!page?.html) return { html: stored, ...now.facts }
    const kept = [...body.matchAll(styleBlocks)].map(([block]) => block).join('')
    const css = cssOfPage(now, page)
    const changed = kept + unmarkBlocks(hideFields(page.html)) + (css && `<style>${css}</style>`)
    return { html: joined({ ...source, text: changed }), ...now.facts }
  }

  const view = createBuilderView()
  // A paper is as wide on phones as anywhere else.
  view.device.set('desktop')
  const style = buildBrandStyleBlock(resolveBrandStyle(branding, template_set_id ?? undefined))
  return {
    pages,
    view,
    persistence,
    show,
    add(markup: string) {
      const builder = pages.builder.get()
      if (builder) addToPaper(builder, markup)
    },
    rename: (next: string) => {
      const now = pages.content.get()
      const label = text('proposals:renamed', 'Change name')
      pages.change(label, { ...now, facts: { ...now.facts, name: next } }, { goesOn: 'name' })
    },
    setType: (type: DocumentType) => {
      const now = pages.content.get()
      pages.change(text('proposals:typeChanged', 'Change kind of document'), { ...now, facts: { ...now.facts, type } })
    },
    /** Stores it, unless a colleague has changed it meanwhile. */
    async keep() {
      const written = read()
      const type = written.type === knownType ? undefined : written.type
      const isKept = await keepTemplate(template.id, known, { ...written, type })
      if (isKept) [known, knownType] = [written.html, written.type]
      return { isKept, ...written }
    },
    /** Dresses the document in which the page is shown. */
    dress(page: Document) {
      page.body.className = /class="(zorvex-doc[^"]*)"/.exec(source.before)?.[1] ?? ''
      page.head.append(
        Object.assign(page.createElement('style'), {
          textContent: [style, source.before, body].map(rulesIn).join('\n') + editing,
        }),
      )
    },
  }
}

export type OpenTemplate = ReturnType<typeof openTemplate>
