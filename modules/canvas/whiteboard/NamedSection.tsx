/*
 * Draws a section and, while the design's editingId is its id, lays a text field over its name.
 * The field is uncontrolled: it gets the name once, and the text is read from the input at the
 * commit. Enter, Escape and loss of focus all call design.commitInteraction, while closing and
 * storing happen in the listener given to design.onCommit.
 */
import { useEffect, useRef } from 'react'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { ElementDrawing } from '~/shared/drawing/elements/ElementDrawing'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { usePart } from '~/shared/editor/observable'

type Props = { view: StageView; element: CanvasElement }

const renaming = text('editor:history.rename', 'Rename')

/** The name is written where it stands; it is kept when the writing ends, and Escape leaves it as it was. */
function NameField({ view: { design }, element }: Props) {
  const { t } = useTranslation('editor')
  const field = useRef<HTMLInputElement>(null)
  const { id, name = '' } = element
  // A ref keeps its first value, so this stays the name from when the field opened, even if the
  // element is renamed meanwhile.
  const start = useRef(name)
  useEffect(() => {
    field.current?.focus({ preventScroll: true })
    field.current?.select()
    return design.onCommit((isSaving) => {
      // A commit made for saving leaves the field open. Once editingId has been cleared, a further
      // commit stops here and writes nothing.
      if (isSaving || design.state.get().editingId !== id) return
      const next = field.current?.value.trim()
      design.update({ editingId: undefined })
      // A blank name is dropped and the old one stays; an unchanged name makes no change either.
      if (next && next !== start.current)
        design.runLive(updateElements(design.store, design.state.get().pageId, [id], { name: next }, renaming))
    })
  }, [design, id])
  return (
    <input
      ref={field}
      aria-label={t('whiteboard.sectionName', 'Name of the section')}
      defaultValue={name}
      dir="auto"
      onBlur={() => design.commitInteraction()}
      onKeyDown={(event) => {
        // Keeps typed letters from reaching key handlers further up, where they could act as
        // shortcuts.
        event.stopPropagation()
        // The old name must be back in the input before the commit, since the listener reads it
        // from there.
        if (event.key === 'Escape' && field.current) field.current.value = start.current
        if (event.key === 'Enter' || event.key === 'Escape') design.commitInteraction()
      }}
      style={{ fontSize: 21 }}
      className="absolute inset-x-4 top-4 h-9 rounded-sm bg-card px-2 leading-7 font-semibold text-foreground outline-2 outline-primary select-text"
    />
  )
}

export function NamedSection({ view, element }: Props) {
  const isNaming = usePart(view.design.state, ({ editingId }) => editingId === element.id)
  return (
    <>
      <ElementDrawing element={element} />
      {isNaming && <NameField view={view} element={element} />}
    </>
  )
}
