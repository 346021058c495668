/*
 * Offers the tools for writing in one row that scrolls sideways, with bottom sheets for what does
 * not fit there. Which buttons are pressed, and whether those for a table or a picture appear, is
 * read from the editor through `useTextPart`. A press either runs a command on the text or names a
 * sheet in `sheet`. Sheets run commands in turn, lead to another sheet, or hand over through
 * shared values: `aside`, `making` and the dialog in the editor's `references` storage. Commands
 * that start a chain here put the focus back into the text first.
 */
import { isInTable } from '@tiptap/pm/tables'
import {
  Bold,
  BookOpenText,
  Captions,
  CornerDownRight,
  Library,
  TableOfContents,
  Bookmark,
  ChartColumn,
  BookImage,
  Heading,
  Image,
  IndentDecrease,
  IndentIncrease,
  Italic,
  LetterText,
  NotebookText,
  SeparatorHorizontal,
  Link2,
  List,
  ListOrdered,
  type LucideIcon,
  PaintBucket,
  PencilLine,
  Plus,
  Shapes,
  Sigma,
  Strikethrough,
  Superscript,
  Table,
  Trash2,
  Type,
  Underline,
} from 'lucide-react'
import { useState } from 'react'
import { flushSync } from 'react-dom'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { changeIndent, listLookAt, toggleList } from '~/modules/documents/ribbon/listLooks'
import { applyParagraphStyle, paragraphStyleAt, paragraphStyles } from '~/modules/documents/ribbon/paragraphStyles'
import { marksOf } from '~/modules/documents/ribbon/textLook'
import { FillPickerDialog } from '~/shared/drawing/fill/FillPickerDialog'
import { AltTextField } from '~/modules/documents/ribbon/AltTextField'
import { BookmarkFields } from '~/modules/documents/ribbon/BookmarkButton'
import { columnCounts } from '~/modules/documents/ribbon/ColumnsButton'
import { CoverChoices } from '~/modules/documents/ribbon/CoverButton'
import { formActions } from '~/modules/documents/ribbon/formActions'
import { deletions, insertions, merging } from '~/modules/documents/ribbon/tableActions'
import { setColumns } from '~/modules/documents/schema/columns/setColumns'
import { insertEquation } from '~/modules/documents/schema/equations/equationNode'
import { insertListing } from '~/modules/documents/schema/references/insertReferences'
import { insertNote } from '~/modules/documents/schema/notes/noteCommands'
import { fillOf, paintPicture } from '~/modules/documents/schema/pictures/paintPicture'
import { readMadeFrom } from '~/modules/documents/schema/pictures/madeFrom'
import { insertPageBreak } from '~/modules/documents/schema/sectionCommands'
import { insertTextBox } from '~/modules/documents/schema/textBoxes/textBoxNode'
import { insertTable } from '~/modules/documents/schema/tables/insertTable'
import { changePicture, pictureAt, wraps } from '~/modules/documents/ribbon/pictureActions'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { MenuSheet } from '~/shared/ui/MenuSheet'
import { Sheet } from '~/shared/ui/Sheet'
import { LinkField } from '~/shared/writing/editor/LinkField'
import { useTextPart } from '~/shared/writing/editor/textState'
import { keepFocus } from '~/shared/writing/keepFocus'

/**
 * `active` ends up in `aria-pressed`, which also carries the look of a pressed button, so what is
 * seen and what is read aloud cannot drift apart.
 */
type ButtonProps = {
  icon: LucideIcon
  label: string
  active?: boolean
  /** Comes with what is chosen: it is seen at once, however far the tools are scrolled. */
  isShown?: boolean
  onClick: () => void
}

/**
 * Used as a ref callback, which React calls when the button is attached and, with null, when it is
 * removed. It stands outside the component to keep one identity: written inline, it would run on
 * every render and pull the row back while someone scrolls it. `nearest` moves the row just as far
 * as needed, and not at all if the button is already in sight.
 */
const bringIntoView = (button: HTMLButtonElement | null) =>
  button?.scrollIntoView({ inline: 'nearest', block: 'nearest' })

/** Large enough for a finger. The press leaves focus and selection in the text, so the keyboard stays. */
function MobileToolbarButton({ icon: Icon, label, active = false, isShown, onClick }: ButtonProps) {
  // `keepFocus` is spread last, so a handler it brings under the same name as one above takes that
  // one's place.
  return (
    <button
      ref={isShown ? bringIntoView : undefined}
      type="button"
      aria-label={label}
      aria-pressed={active}
      onClick={onClick}
      onPointerDown={(event) => event.preventDefault()}
      className="flex size-11 shrink-0 items-center justify-center rounded-md p-2 text-muted-foreground aria-pressed:bg-primary-soft aria-pressed:text-primary-text"
      {...keepFocus}
    >
      <Icon size={20} aria-hidden />
    </button>
  )
}

/** The tools for writing, on the keyboard of a phone. */
export function PhoneToolbar() {
  const { t } = useTranslation('editor')
  // `aside` and `making` are set here and not read. The aside itself is rendered by `PhoneFrame`,
  // under the same condition as this toolbar.
  const { editor, settings, aside, making } = useDocumentEditor()
  // One value for all sheets, so two cannot be open at once, and undefined means none. Entries
  // such as Link or Fill set it again to lead from a menu to a further sheet. That holds as long
  // as the menu's `onClose` does not come after `onSelect`, for it would clear the new value.
  const [sheet, setSheet] = useState<
    'styles' | 'insert' | 'table' | 'picture' | 'link' | 'bookmark' | 'cover' | 'fill' | 'altText'
  >()
  // Called below without its object, so `set` must not depend on `this`.
  const ask = editor.storage.references.dialog.set
  // True while the selection lies in a table. It brings out the table button, which scrolls itself
  // into view.
  const isTable = useTextPart(editor, isInTable)
  // Without a picture at the selection this is falsy: the picture button and the fill dialog are
  // then not rendered.
  const picture = useTextPart(editor, pictureAt)
  // Tells whether the picture was made from a chart or from text art, and so which of the entries
  // for changing it the picture sheet offers.
  const made = readMadeFrom(picture?.madeFrom)
  // At once, so that what is chosen can lead the focus to its place in the text.
  const close = () => flushSync(() => setSheet(undefined))
  // The styles button counts as pressed for any paragraph style other than `normal`.
  const style = useTextPart(editor, paragraphStyleAt)
  // The look comes as words separated by spaces. The first is compared with `bulletList` and
  // `orderedList`; the rest is not used in this toolbar.
  const [list] = useTextPart(editor, listLookAt).split(' ')
  // The names are joined inside the selector and split outside it, because equal strings compare
  // as equal while a fresh array differs from the last one at each reading. Without marks, the
  // split gives one empty string, which matches no button.
  const marks = useTextPart(editor, (state) =>
    marksOf(state)
      .map(({ type }) => type.name)
      .join(' '),
  ).split(' ')
  // `name` serves twice: to find the mark among those at the selection and to toggle it. It
  // therefore has to be the name of the mark in the editor's schema; with another name the button
  // would neither light up nor work.
  const mark = (name: string, icon: LucideIcon, label: string) => (
    <MobileToolbarButton
      icon={icon}
      label={label}
      active={marks.includes(name)}
      onClick={() => editor.chain().focus().toggleMark(name).run()}
    />
  )
  // The sheets are mounted when `sheet` names them, so they start afresh at each opening. The fill
  // dialog differs: it is there as long as a picture is selected and opens through its `open`
  // prop. Whatever change it reports through `onOpenChange` closes it. Its colours go to the
  // picture at once, built from the picture as it was last rendered, and clearing writes a fill of
  // null.
  return (
    <div
      role="toolbar"
      aria-label={t('ribbon.label', 'Tools')}
      className="flex h-12 shrink-0 items-center gap-0.5 overflow-x-auto border-t bg-background px-1 [scrollbar-width:none]"
    >
      <MobileToolbarButton
        icon={Heading}
        label={t('ribbon.section.styles', 'Styles')}
        active={style.id !== 'normal'}
        onClick={() => setSheet('styles')}
      />
      {mark('bold', Bold, t('writing:bold', 'Bold'))}
      {mark('italic', Italic, t('writing:italic', 'Italic'))}
      {mark('underline', Underline, t('writing:underline', 'Underline'))}
      <MobileToolbarButton
        icon={List}
        label={t('writing:bulletList', 'Bulleted list')}
        active={list === 'bulletList'}
        onClick={() => toggleList(editor, 'bulletList')}
      />
      <MobileToolbarButton
        icon={ListOrdered}
        label={t('writing:numberedList', 'Numbered list')}
        active={list === 'orderedList'}
        onClick={() => toggleList(editor, 'orderedList')}
      />
      <MobileToolbarButton
        icon={IndentDecrease}
        label={t('ribbon.decreaseIndent', 'Decrease indent')}
        onClick={() => changeIndent(editor, -1)}
      />
      <MobileToolbarButton
        icon={IndentIncrease}
        label={t('ribbon.increaseIndent', 'Increase indent')}
        onClick={() => changeIndent(editor, 1)}
      />
      {mark('strike', Strikethrough, t('writing:strike', 'Strikethrough'))}
      <MobileToolbarButton icon={Plus} label={t('ribbon.tab.insert', 'Insert')} onClick={() => setSheet('insert')} />
      {isTable && (
        <MobileToolbarButton
          isShown
          icon={Table}
          label={t('ribbon.tab.table', 'Table')}
          onClick={() => setSheet('table')}
        />
      )}
      {picture && (
        <MobileToolbarButton
          isShown
          icon={Image}
          label={t('ribbon.tab.picture', 'Image')}
          onClick={() => setSheet('picture')}
        />
      )}
      {sheet === 'link' && (
        <Sheet side="bottom" title={t('ribbon.link', 'Link')} onClose={close}>
          <div className="flex items-center gap-1 p-4">
            <LinkField editor={editor} onDone={close} />
          </div>
        </Sheet>
      )}
      {sheet === 'cover' && (
        <Sheet side="bottom" title={t('ribbon.coverPage', 'Cover Page')} onClose={close}>
          <div className="flex flex-col items-center p-4">
            <CoverChoices onDone={close} />
          </div>
        </Sheet>
      )}
      {sheet === 'bookmark' && (
        <Sheet side="bottom" title={t('ribbon.bookmark', 'Bookmark')} onClose={close}>
          <div className="p-4">
            <BookmarkFields onDone={close} />
          </div>
        </Sheet>
      )}
      {sheet === 'altText' && (
        <Sheet side="bottom" title={t('ribbon.altText', 'Alt Text')} onClose={close}>
          <div className="p-4">
            <AltTextField />
          </div>
        </Sheet>
      )}
      {picture && (
        <FillPickerDialog
          open={sheet === 'fill'}
          onOpenChange={close}
          title={t('pictureTab.fill', 'Fill')}
          value={fillOf(picture)}
          onChange={(fill) => changePicture(editor, paintPicture(picture, { fill }))}
          onClear={() => changePicture(editor, paintPicture(picture, { fill: null }))}
        />
      )}
      {sheet === 'picture' && (
        <MenuSheet
          title={t('ribbon.tab.picture', 'Image')}
          entries={[
            ...wraps.map(({ wrap, icon, label }) => ({
              icon,
              label: t(label.key, label.english),
              // Sets the one attribute that says how text runs around the picture; the other
              // attributes are not named in the change.
              onSelect: () => changePicture(editor, { dataWrap: wrap }),
            })),
            { icon: PaintBucket, label: t('pictureTab.fill', 'Fill'), onSelect: () => setSheet('fill') },
            { icon: Captions, label: t('ribbon.altText', 'Alt Text'), onSelect: () => setSheet('altText') },
            Boolean(picture?.drawingStrokes) && {
              icon: PencilLine,
              label: t('ribbon.editDrawing', 'Edit drawing'),
              // A drawing is known by its strokes, a chart or text art by `made.kind`. The insert
              // sheet sets the very same value for a new drawing, so nothing here tells changing
              // from adding: whoever listens to `making` has to find that out from the selection.
              onSelect: () => making.set('drawing'),
            },
            made?.kind === 'chart' && {
              icon: ChartColumn,
              label: t('ribbon.editChart', 'Change the numbers'),
              onSelect: () => making.set('chart'),
            },
            made?.kind === 'textArt' && {
              icon: Type,
              label: t('ribbon.editTextArt', 'Change the words'),
              onSelect: () => making.set('textArt'),
            },
            {
              icon: Trash2,
              label: t('ribbon.delete', 'Delete'),
              // Removes whatever is selected at that moment, and so relies on the picture still
              // being the selection when the entry is chosen.
              onSelect: () => editor.chain().focus().deleteSelection().run(),
            },
          ]}
          onClose={close}
        />
      )}
      {sheet === 'insert' && (
        <MenuSheet
          title={t('ribbon.tab.insert', 'Insert')}
          entries={[
            {
              icon: Table,
              label: t('ribbon.table', 'Table'),
              // The page settings are read when the entry is chosen, not while rendering, so the
              // table is made for the page as it is by then.
              onSelect: () => insertTable(editor, { columns: 3, rows: 3 }, settings.get()),
            },
            {
              icon: Image,
              label: t('ribbon.pictures', 'Images'),
              // Nothing is inserted yet: this names what the aside should show, and the choice is
              // made there.
              onSelect: () => aside.set('images'),
            },
            { icon: Shapes, label: t('ribbon.elements', 'Elements'), onSelect: () => aside.set('elements') },
            { icon: PencilLine, label: t('ribbon.draw', 'Draw'), onSelect: () => making.set('drawing') },
            { icon: ChartColumn, label: t('ribbon.chart', 'Chart'), onSelect: () => making.set('chart') },
            { icon: Type, label: t('ribbon.textArt', 'Text art'), onSelect: () => making.set('textArt') },
            { icon: LetterText, label: t('ribbon.textBox', 'Text box'), onSelect: () => insertTextBox(editor) },
            { icon: Link2, label: t('ribbon.link', 'Link'), onSelect: () => setSheet('link') },
            { icon: Bookmark, label: t('ribbon.bookmark', 'Bookmark'), onSelect: () => setSheet('bookmark') },
            {
              icon: Superscript,
              label: t('ribbon.footnote', 'Footnote'),
              onSelect: () => insertNote(editor, 'footnote'),
            },
            {
              icon: NotebookText,
              label: t('ribbon.endnote', 'Endnote'),
              onSelect: () => insertNote(editor, 'endnote'),
            },
            {
              icon: TableOfContents,
              label: t('contents.title', 'Contents'),
              // The title is translated now and handed over as plain text, in the language the
              // person is using at the time of inserting.
              onSelect: () =>
                insertListing(editor, 'tableOfContents', { title: t('contents.title', 'Contents'), levels: 3 }),
            },
            {
              icon: Captions,
              label: t('ribbon.insertCaption', 'Insert Caption'),
              // Captions, cross-references and sources need an answer first, so these entries pass
              // a request to the shared dialog rather than changing the text themselves. `kind`
              // tells the requests apart.
              onSelect: () => ask({ kind: 'caption' }),
            },
            {
              icon: CornerDownRight,
              label: t('ribbon.crossReference', 'Cross-reference'),
              onSelect: () => ask({ kind: 'crossReference' }),
            },
            {
              icon: BookOpenText,
              label: t('sources.cite', 'Cite a new source'),
              onSelect: () => ask({ kind: 'source', thenCite: true }),
            },
            { icon: Library, label: t('sources.manage', 'Sources'), onSelect: () => ask({ kind: 'manage' }) },
            { icon: BookImage, label: t('ribbon.coverPage', 'Cover Page'), onSelect: () => setSheet('cover') },
            {
              icon: SeparatorHorizontal,
              label: t('ribbon.pageBreak', 'Page Break'),
              onSelect: () => insertPageBreak(editor),
            },
            ...columnCounts.map(({ count, icon, label }) => ({
              icon,
              label: t(label.key, label.english),
              onSelect: () => setColumns(editor, count),
            })),
            { icon: Sigma, label: t('ribbon.equation', 'Equation'), onSelect: () => insertEquation(editor) },
            ...formActions.map(({ type, icon, label }) => ({
              icon,
              label: t(label.key, label.english),
              // The content names a type and nothing more, so the attributes are the schema's
              // defaults. A form node with an attribute that has no default could not be inserted
              // this way.
              onSelect: () => editor.chain().focus().insertContent({ type }).run(),
            })),
          ]}
          onClose={close}
        />
      )}
      {sheet === 'table' && (
        <MenuSheet
          title={t('ribbon.tab.table', 'Table')}
          entries={[...insertions, ...merging, ...deletions]
            .filter(({ run }) => run(editor.can().chain()).run())
            .map(({ icon, label, run }) => ({
              icon,
              label: t(label.key, label.english),
              // `run` adds its command to whichever chain it is given. The filter above gives it
              // the chain of `editor.can()`, which tries the command without changing the text,
              // and drops entries that answer false instead of showing them disabled. Here it gets
              // a real chain, with focus first. A new table action must therefore do its work
              // through the chain alone, or the mere trial would already change the document.
              onSelect: () => run(editor.chain().focus()).run(),
            }))}
          onClose={close}
        />
      )}
      {sheet === 'styles' && (
        <MenuSheet
          title={t('ribbon.section.styles', 'Styles')}
          entries={paragraphStyles.map((one) => ({
            label: t(one.label.key, one.label.english),
            onSelect: () => applyParagraphStyle(editor, one),
          }))}
          onClose={close}
        />
      )}
    </div>
  )
}
