import { type Attributes, type Editor, Extension, Node } from '@tiptap/core'
import { Plugin, PluginKey } from '@tiptap/pm/state'
import { scrollEditorToPosition } from '~/modules/documents/pages/scrollToPosition'
import { translations } from '~/packages/core/translations'
import { captionField } from './captionPlan'
import { type TocEntry, tocEntryPosition } from './contents'
import { asCrossRefKind, crossRefTargetPosition } from './crossReferences'
import { type FigureEntry, normalizeTableOfFiguresAttrs } from './figures'
import { entriesOfListing, listingMarkup, listingView, titleOfListing } from './listing'

/** An attribute that is stored as `data-…`; what has its usual value is not. */
const stored = (name: string, usual: string | number | boolean): Attributes[string] => ({
  default: usual,
  parseHTML: (element: HTMLElement) => {
    const text = element.getAttribute(name)
    if (text === null) return usual
    return typeof usual === 'string' ? text : typeof usual === 'number' ? Number(text) || usual : text === 'true'
  },
  renderHTML: () => ({}),
})

const given = (attributes: { [name: string]: string | number | null }): { [name: string]: string } =>
  Object.fromEntries(
    Object.entries(attributes).flatMap(([name, value]) =>
      value === '' || value === 0 || value === null ? [] : [[name, String(value)]],
    ),
  )

/** The name of a picture or a table with its number, which follows the text. */
const Caption = Node.create({
  name: 'caption',
  group: 'block',
  content: 'inline*',
  defining: true,
  addAttributes: () => ({
    captionId: stored('data-caption-id', ''),
    label: stored('data-label', ''),
    excludeLabel: stored('data-exclude-label', false),
    number: stored('data-number', 1),
    numberText: stored('data-number-text', '1'),
  }),
  parseHTML: () => [{ tag: 'p[data-type="caption"]', contentElement: '.doc-caption-text', priority: 60 }],
  renderHTML({ node }) {
    const { captionId, label, excludeLabel, number, numberText } = node.attrs
    return [
      'p',
      {
        class: 'doc-caption',
        'data-type': 'caption',
        ...given({ 'data-caption-id': captionId, 'data-label': label, 'data-number': number }),
        'data-number-text': numberText,
        ...(excludeLabel && { 'data-exclude-label': 'true' }),
      },
      ['span', { class: 'doc-caption-field', contenteditable: 'false' }, captionField(label, numberText, excludeLabel)],
      ['span', { class: 'doc-caption-text' }, 0],
    ]
  },
  addKeyboardShortcuts() {
    const inCaption = (run: (editor: Editor, offset: number) => boolean) => () => {
      const { $from, empty } = this.editor.state.selection
      return empty && $from.parent.type === this.type && run(this.editor, $from.parentOffset)
    }
    return {
      // Behind a caption the text goes on.
      Enter: inCaption(({ state, view, schema }) => {
        const { paragraph } = schema.nodes
        if (paragraph) view.dispatch(state.tr.split(state.selection.from, 1, [{ type: paragraph }]).scrollIntoView())
        return paragraph !== undefined
      }),
      Backspace: inCaption((editor, offset) => offset === 0 && editor.commands.setNode('paragraph')),
    }
  },
})

/** Says what something elsewhere in the text is called, and leads there. */
const CrossReference = Node.create({
  name: 'crossReference',
  group: 'inline',
  inline: true,
  atom: true,
  addAttributes: () => ({
    targetId: stored('data-target-id', ''),
    targetKind: {
      ...stored('data-target-kind', 'caption'),
      parseHTML: (element: HTMLElement) => asCrossRefKind(element.getAttribute('data-target-kind')),
    },
    refFormat: stored('data-ref-format', 'full'),
    hyperlink: {
      ...stored('data-hyperlink', true),
      parseHTML: (element: HTMLElement) => element.getAttribute('data-hyperlink') === 'true',
    },
    page: stored('data-page', 0),
    text: { default: '', parseHTML: (element: HTMLElement) => element.textContent, renderHTML: () => ({}) },
  }),
  parseHTML: () => [{ tag: 'span[data-type="cross-reference"]', priority: 60 }],
  renderHTML({ node }) {
    const { targetId, targetKind, refFormat, hyperlink, page, text } = node.attrs
    const attributes = given({
      'data-target-id': targetId,
      'data-target-kind': targetKind,
      'data-ref-format': refFormat,
      'data-page': page,
    })
    return [
      'span',
      {
        class: 'doc-cross-ref',
        'data-type': 'cross-reference',
        contenteditable: 'false',
        ...attributes,
        ...(hyperlink && { 'data-hyperlink': 'true' }),
      },
      text,
    ]
  },
  renderText: ({ node }) => node.attrs.text,
})

const pageOfLine = ({ dataset }: HTMLElement) => Number(dataset.page) || 0

const TableOfContents = Node.create({
  name: 'tableOfContents',
  group: 'block',
  atom: true,
  addAttributes: () => ({
    title: { default: '', parseHTML: titleOfListing, renderHTML: () => ({}) },
    /** The deepest headings that it lists. */
    levels: stored('data-levels', 3),
    entries: {
      default: [],
      renderHTML: () => ({}),
      parseHTML: (element: HTMLElement) =>
        entriesOfListing(element, (line, text): TocEntry => ({
          text: text?.textContent ?? '',
          level: Number(line.dataset.level) || 1,
          page: pageOfLine(line),
          headingId: line.dataset.target ?? null,
        })),
    },
  }),
  parseHTML: () => [{ tag: 'div[data-type="table-of-contents"]' }],
  renderHTML({ node }) {
    const entries: TocEntry[] = node.attrs.entries
    return listingMarkup({
      title: node.attrs.title || translations.t('editor:contents.title', 'Contents'),
      attrs: { 'data-type': 'table-of-contents', 'data-levels': String(node.attrs.levels) },
      lines: entries.map(({ text, level, page, headingId }) => ({
        text,
        level,
        page,
        attrs: given({ 'data-target': headingId, 'data-page': page }),
      })),
    })
  },
  addNodeView: () =>
    listingView(() => translations.t('editor:contents.empty', 'Headings appear here as soon as there are some')),
})

const TableOfFigures = Node.create({
  name: 'tableOfFigures',
  group: 'block',
  atom: true,
  addAttributes: () => ({
    label: stored('data-label', ''),
    title: { default: '', parseHTML: titleOfListing, renderHTML: () => ({}) },
    showPageNumbers: stored('data-show-pages', true),
    rightAlignPageNumbers: stored('data-align-pages', true),
    leader: stored('data-leader', 'dots'),
    includeLabelAndNumber: stored('data-include-label', true),
    entries: {
      default: [],
      renderHTML: () => ({}),
      parseHTML: (element: HTMLElement) =>
        entriesOfListing(element, (line, text): FigureEntry => ({
          text: text?.textContent ?? '',
          page: pageOfLine(line),
          captionId: line.dataset.target ?? '',
        })),
    },
  }),
  parseHTML: () => [{ tag: 'div[data-type="table-of-figures"]' }],
  renderHTML({ node, HTMLAttributes }) {
    const table = normalizeTableOfFiguresAttrs(node.attrs)
    return listingMarkup({
      title: table.title,
      attrs: {
        ...HTMLAttributes,
        'data-type': 'table-of-figures',
        'data-label': table.label,
        'data-leader': table.leader,
        'data-show-pages': String(table.showPageNumbers),
        'data-align-pages': String(table.rightAlignPageNumbers),
        'data-include-label': String(table.includeLabelAndNumber),
      },
      lines: table.entries.map(({ text, page, captionId }) => ({
        text,
        page: table.showPageNumbers ? page : undefined,
        attrs: given({ 'data-target': captionId, 'data-page': page }),
      })),
    })
  },
  addNodeView: () =>
    listingView(() => translations.t('editor:caption.noneListed', 'Captions appear here as soon as there are some')),
})

/** A click on a reference or on a line of a listing goes to what it names. */
const FollowReferences = Extension.create({
  name: 'followReferences',
  addProseMirrorPlugins() {
    const { editor } = this
    return [
      new Plugin({
        key: new PluginKey('followReferences'),
        props: {
          handleClickOn(_view, _position, node, _nodePosition, { target }) {
            if (!(target instanceof Element)) return false
            const { doc } = editor.state
            const line = target
              .closest('.doc-listing-text, .doc-listing-page')
              ?.closest<HTMLElement>('.doc-listing-entry')
            let position: number | undefined
            if (node.type.name === 'crossReference' && node.attrs.hyperlink)
              position = crossRefTargetPosition(doc, node.attrs)
            else if (line && node.type.name === 'tableOfFigures')
              position = crossRefTargetPosition(doc, { targetKind: 'caption', targetId: line.dataset.target })
            else if (line && node.type.name === 'tableOfContents') {
              const lines = line.parentElement?.querySelectorAll('.doc-listing-entry') ?? []
              position = tocEntryPosition(doc, node.attrs.entries, [...lines].indexOf(line), node.attrs.levels)
            }
            if (position === undefined) return false
            scrollEditorToPosition(editor, position)
            return true
          },
        },
      }),
    ]
  },
})

export const referenceNodes = [Caption, CrossReference, TableOfContents, TableOfFigures, FollowReferences]
