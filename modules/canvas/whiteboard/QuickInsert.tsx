/*
 * Offers a searchable palette of single things and whole templates and puts the chosen one on the
 * board. Both groups are first built with plain actions; found then filters them by the query and
 * wraps each action so that the palette closes before it runs. Closing means clearing isInserting
 * on the design.
 */
import { Frame, Image, LayoutTemplate, Square, StickyNote } from 'lucide-react'
import { useState } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { chooseFiles } from '~/shared/files/chooseFile'
import { CommandPalette, type PaletteItem } from '~/shared/ui/CommandPalette'
import { searchOptions } from '~/shared/ui/optionSearch'
import { addBox, makeOnBoard } from './makeOnBoard'
import { boardTemplates } from './templates/boardTemplates'

/**
 * Gets the files picked under "Image"; what becomes of them is up to the parent.
 */
type Props = { onPictures: (files: File[]) => void }

/** Puts something into the middle of the view by its name. */
export function QuickInsert({ onPictures }: Props) {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const [query, setQuery] = useState('')
  const close = () => editor.design.update({ isInserting: undefined })
  // A function and not a value, so the middle is asked for when an item is chosen and not when the
  // palette was rendered.
  const middle = () => editor.middleInView()
  const things: PaletteItem[] = [
    {
      id: 'note',
      label: t('whiteboard.tool.sticky', 'Note'),
      note: 'N',
      icon: StickyNote,
      onSelect: () => makeOnBoard(editor, 'sticky', undefined, middle()),
    },
    {
      id: 'box',
      label: t('whiteboard.box', 'Labeled box'),
      icon: Square,
      onSelect: () => addBox(editor, t('whiteboard.boxWords', 'Label'), middle()),
    },
    {
      id: 'section',
      label: t('whiteboard.tool.section', 'Section'),
      note: 'R',
      icon: Frame,
      onSelect: () => makeOnBoard(editor, 'section', undefined, middle()),
    },
    {
      id: 'picture',
      label: t('whiteboard.picture', 'Image'),
      icon: Image,
      // This runs from the timeout in found. Browsers open a file dialog only shortly after a
      // click or key press, so that delay must stay short.
      onSelect: () => chooseFiles('image/*', onPictures),
    },
  ]
  const templates: PaletteItem[] = boardTemplates.map(({ id, name, description }) => ({
    id,
    label: t(name.key, name.english),
    detail: t(description.key, description.english),
    icon: LayoutTemplate,
    // The result is dropped with void: nothing here waits for the template to be in place.
    onSelect: () => void editor.onInsertTemplate(id),
  }))
  // The search only decides which ids stay. The items are then filtered in the order they are
  // written above, whatever order the matches come in. Ids must be unique within a group, as the
  // set knows an item by nothing else.
  const found = (items: PaletteItem[]) => {
    const ids = new Set(
      searchOptions(
        items.map(({ id, label, detail }) => ({ value: id, label, keywords: detail })),
        query,
      ).map(({ value }) => value),
    )
    // It closes first: what is inserted is written at once, and takes the focus.
    return items
      .filter(({ id }) => ids.has(id))
      .map((item) => ({
        ...item,
        onSelect: () => {
          close()
          // Here item is the one from before the wrapping, so this runs the plain action. The
          // timeout lets the present event finish before anything is inserted.
          setTimeout(item.onSelect)
        },
      }))
  }
  return (
    <CommandPalette
      label={t('whiteboard.insert', 'Insert')}
      query={query}
      onQueryChange={setQuery}
      groups={[
        { heading: t('whiteboard.things', 'On the board'), items: found(things) },
        { heading: t('whiteboard.templates', 'Templates'), items: found(templates) },
      ]}
      onClose={close}
    />
  )
}
