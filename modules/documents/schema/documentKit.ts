import { type AnyExtension, Extension, InputRule } from '@tiptap/core'
import { Code } from '@tiptap/extension-code'
import { CodeBlock } from '@tiptap/extension-code-block'
import { TaskItem, TaskList } from '@tiptap/extension-list'
import { Plugin, PluginKey, TextSelection } from '@tiptap/pm/state'
import { CommentMark } from '~/modules/documents/comments/commentMark'
import { NamesToPress } from '~/modules/documents/mentions/namesToPress'
import { MergeTag } from '~/modules/documents/merge/mergeTag'
import { suggestionMarks } from '~/modules/documents/suggestions/suggestionMarks'
import { textKit } from '~/shared/writing/editor/textKit'
import { Uploads } from '~/shared/writing/editor/uploads'
import { BlockIds } from './blockIds'
import { BlockSides } from './blockSides'
import { BookmarkNode } from './bookmarks/bookmarkNode'
import {
  backOutOfList,
  itemDepth,
  type ListName,
  moveItems,
  nearestListTextSelection,
  splitItem,
  wrapInList,
} from './listCommands'
import { EdgeKeys } from './edgeKeys'
import { BulletList, ListItem, OrderedList } from './listNodes'
import { columnNodes } from './columns/columnNodes'
import { CoverNode } from './cover/coverNode'
import { citationNodes } from './citations/citationNodes'
import { EquationNode } from './equations/equationNode'
import { formFields } from './formFields'
import { noteNodes } from './notes/noteNodes'
import { DocumentPicture } from './pictures/pictureNode'
import { referenceNodes } from './references/referenceNodes'
import { DocumentRoot, Section, SectionKeys } from './sections'
import { TextBoxNode } from './textBoxes/textBoxNode'
import { TabStops } from './tabStops'
import { tableNodes } from './tables/tableNodes'

/** Steps by which a paragraph is moved in, beside those of lists. */
const ParagraphIndent = Extension.create({
  name: 'paragraphIndent',
  addGlobalAttributes: () => [
    {
      types: ['paragraph'],
      attributes: {
        indent: {
          default: 0,
          parseHTML: (element) => Number(element.dataset.indent) || 0,
          renderHTML: ({ indent }) =>
            indent ? { 'data-indent': indent, style: `padding-inline-start: ${Number(indent) * 0.5}in` } : {},
        },
      },
    },
  ],
})

/** A sign typed before a line makes a list of it. */
const listRule = (find: RegExp, name: ListName) =>
  new InputRule({
    find,
    handler({ state, range, match, chain }) {
      const place = state.doc.resolve(range.from)
      const makeList = wrapInList(name, name === 'orderedList' ? { start: Number(match[1]) } : {})
      // Headings stay headings, and an item is in its list already.
      if (place.parent.type.name !== 'paragraph' || itemDepth(place) || !makeList(state)) return null
      chain()
        .deleteRange(range)
        .command(({ state: now, dispatch }) => makeList(now, dispatch))
        .run()
      return undefined
    },
  })

const ListKeys = Extension.create({
  name: 'listKeys',
  priority: 150,
  addKeyboardShortcuts: () => ({
    Enter: ({ editor }) => splitItem(editor),
    Backspace: ({ editor }) => backOutOfList(editor),
    Tab: ({ editor }) => {
      if (editor.isActive('table')) return false
      if (itemDepth(editor.state.selection.$from)) moveItems(editor, 1)
      else editor.commands.insertContent('\t')
      return true
    },
    'Shift-Tab': ({ editor }) => {
      if (editor.isActive('table')) return false
      moveItems(editor, -1)
      return true
    },
  }),
  addInputRules: () => [listRule(/^\s*[-+*]\s$/, 'bulletList'), listRule(/^(\d+)[.)]\s$/, 'orderedList')],
  addProseMirrorPlugins: () => [
    new Plugin({
      key: new PluginKey('listCaretFix'),
      props: {
        // A press on the marker of an item means its text.
        handleClick(view, position, { target }) {
          if (!(target instanceof HTMLElement) || !/^(li|ul|ol)$/.test(target.localName)) return false
          const selection = nearestListTextSelection(view.state.doc, position)
          if (selection) view.dispatch(view.state.tr.setSelection(selection).scrollIntoView())
          return selection !== undefined
        },
        createSelectionBetween: (_view, anchor, head) =>
          (itemDepth(anchor) || itemDepth(head)) && anchor.parent.inlineContent && head.parent.inlineContent
            ? TextSelection.between(anchor, head)
            : null,
      },
    }),
  ],
})

/** Everything that a document can hold. */
export const documentKit = (): AnyExtension[] => [
  ...textKit({
    document: false,
    bulletList: false,
    orderedList: false,
    listItem: false,
    listKeymap: false,
    code: false,
    codeBlock: false,
    undoRedo: { newGroupDelay: 600 },
  }),
  // In code, too, changes can be suggested.
  Code.extend({ excludes: 'code' }),
  CodeBlock.extend({ marks: 'suggestionInsert suggestionDelete' }),
  ...suggestionMarks,
  CommentMark,
  DocumentRoot,
  Section,
  SectionKeys,
  EdgeKeys,
  BulletList,
  OrderedList,
  ListItem,
  ListKeys,
  BlockSides,
  TaskList,
  TaskItem.configure({ a11y: { checkboxLabel: ({ textContent }) => textContent } }),
  ...tableNodes,
  DocumentPicture,
  Uploads,
  ...noteNodes,
  ...referenceNodes,
  ...citationNodes,
  ...formFields,
  BookmarkNode,
  MergeTag,
  ...columnNodes,
  CoverNode,
  EquationNode,
  TextBoxNode,
  ParagraphIndent,
  TabStops,
  BlockIds,
  NamesToPress,
]
