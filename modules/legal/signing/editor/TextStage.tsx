import { useEffect, useLayoutEffect, useRef, useState, type DragEvent } from 'react'
import { createPortal } from 'react-dom'
import { AgreementStyles } from '~/modules/legal/services/signing/AgreementStyles'
import { agreementText } from '~/modules/legal/services/signing/agreementText'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useTextFonts } from '~/shared/fonts/brandFonts'
import type { EnvelopeField, FieldType } from '~/packages/core/signing/envelopeFields'
import { text } from '~/packages/core/text'
import { useObservable } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { useWidth } from '~/shared/ui/useWidth'
import { useEnvelopeEditor } from './envelopeEditor'
import { useFieldLook } from './useFieldLook'
import { draggedField, draggedType } from './draggedField'
import { placeMark, placeOfField, withoutLine } from './placeMark'

const paperWidth = 840
const movedField = 'application/x-placed-field'

/** The place in the text at a point of the window. */
function placeAt(x: number, y: number): Range | undefined {
  const found = document.caretPositionFromPoint?.(x, y)
  if (!found) return document.caretRangeFromPoint?.(x, y) ?? undefined
  const range = document.createRange()
  range.setStart(found.offsetNode, found.offset)
  return range
}

/** What is written, without what the editor draws in it. */
function writtenIn(article: HTMLElement): string {
  const copy = article.cloneNode(true) as HTMLElement
  copy.querySelector('[data-former]')?.remove()
  for (const one of copy.querySelectorAll('[data-field]')) {
    one.replaceChildren()
    one.removeAttribute('contenteditable')
  }
  return copy.innerHTML
}

/** A written agreement, in which words can be corrected. Its fields stand within the text and move with it. */
export function TextStage() {
  const { t } = useTranslation('esignature')
  const editor = useEnvelopeEditor()
  useTextFonts(useWorkspaceId())
  const { html, fields } = useObservable(editor.content)
  const kind = useObservable(editor.placing)
  const paper = useRef<HTMLElement>(null)
  const desk = useRef<HTMLDivElement>(null)
  // Panels that open beside it make the paper smaller, and break no line elsewhere.
  const room = useWidth(desk)
  const isWide = useMatchMedia('(min-width: 48rem)')
  const [places, setPlaces] = useState<Map<string, HTMLElement>>(new Map())
  const isClosed = useObservable(editor.refusal) !== undefined
  /** The text as it stands on the page: what is typed there needs no drawing. */
  const shown = useRef<string | null>(undefined)
  useLayoutEffect(() => {
    const article = paper.current
    if (!article || html === shown.current) return
    shown.current = html
    article.innerHTML = agreementText(html ?? '')
    const marks = [...article.querySelectorAll<HTMLElement>('[data-field]')]
    for (const mark of marks) mark.contentEditable = 'false'
    // oxlint-disable-next-line react/react-compiler -- the text is markup, whose places are known once it stands
    setPlaces(new Map(marks.map((mark) => [mark.dataset.field ?? '', mark])))
  }, [html])
  const write = (article: HTMLElement) => {
    shown.current = writtenIn(article)
    // Who deletes a passage deletes the fields in it.
    const left = fields.filter(
      ({ id, placementMode }) => placementMode !== 'inline' || article.contains(places.get(id)!),
    )
    editor.change(text('esignature:writeText', 'Change text'), {
      html: shown.current,
      ...(left.length < fields.length && { fields: left }),
    })
  }

  /** The text with a mark for the field where the point is; at its end where that lies beside it. */
  function markedAt(id: string, { clientX, clientY }: { clientX: number; clientY: number }): string {
    const article = paper.current!
    const range = placeAt(clientX, clientY)
    const { startContainer: node, startOffset: at } = range ?? {}
    if (node instanceof Text && at !== undefined) range?.setStart(node, placeOfField(node.data, at))
    range?.collapse(true)
    const mark = document.createElement('span')
    mark.dataset.field = id
    placeMark(article, mark, range)
    // A field that is moved leaves its old place.
    const former = places.get(id)
    former?.setAttribute('data-former', '')
    const written = withoutLine(writtenIn(article), id)
    former?.removeAttribute('data-former')
    mark.remove()
    return written
  }
  const place = (type: FieldType, point: { clientX: number; clientY: number }) =>
    editor.addField({ type, placementMode: 'inline' }, (id) => markedAt(id, point))
  const drop = (event: DragEvent) => {
    event.preventDefault()
    if (editor.refusal.get()) return
    const type = draggedType(event)
    const moved = event.dataTransfer.getData(movedField)
    if (type) place(type, event)
    else if (moved) editor.change(text('esignature:moveField', 'Move field'), { html: markedAt(moved, event) })
  }
  const sheet = (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions, jsx-a11y/click-events-have-key-events
    <div
      style={isWide ? { width: paperWidth, zoom: Math.min(1, room / paperWidth) || 1 } : undefined}
      className={classes(
        'aspect-[210/297] bg-[white] p-5 text-[black] shadow-md [text-rendering:geometricPrecision] md:p-25',
        kind && 'cursor-text',
      )}
      onClick={(event) => (kind ? place(kind, event) : editor.selected.set(undefined))}
      onDragOver={(event) => {
        const { types } = event.dataTransfer
        if (types.includes(draggedField) || types.includes(movedField)) event.preventDefault()
      }}
      onDrop={drop}
    >
      <AgreementStyles />
      <article
        {...editor.typing}
        ref={paper}
        contentEditable={!isClosed && !kind}
        suppressContentEditableWarning
        role={isClosed ? undefined : 'textbox'}
        aria-multiline={isClosed ? undefined : true}
        aria-label={isClosed ? undefined : t('documentText', 'Text of the document')}
        onInput={(event) => write(event.currentTarget)}
        onPaste={(event) => {
          event.preventDefault()
          document.execCommand('insertText', false, event.clipboardData.getData('text/plain'))
        }}
        className="agreement-text outline-none"
      />
      {fields.map((field) => {
        const spot = places.get(field.id)
        return spot && createPortal(<InlineField field={field} />, spot, field.id)
      })}
    </div>
  )
  return <div ref={desk}>{sheet}</div>
}

function InlineField({ field }: { field: EnvelopeField }) {
  const { selected, removeField, hasRecipients } = useEnvelopeEditor()
  const { icon: Icon, name, label, className } = useFieldLook(field)
  const isSelected = useObservable(selected) === field.id
  const button = useRef<HTMLButtonElement>(null)
  // Its settings open beside the text, whose lines then break elsewhere.
  useEffect(() => {
    if (isSelected) button.current?.scrollIntoView({ block: 'nearest' })
  }, [isSelected])
  return (
    <button
      ref={button}
      type="button"
      draggable
      onDragStart={(event) => event.dataTransfer.setData(movedField, field.id)}
      onClick={(event) => {
        event.stopPropagation()
        selected.set(field.id)
      }}
      onKeyDown={(event) => (event.key === 'Delete' || event.key === 'Backspace') && removeField(field.id)}
      className={classes(
        'mx-0.5 inline-flex h-7 scroll-my-40 max-w-full items-center gap-1 px-2 align-middle',
        className,
      )}
    >
      <Icon size={12} className="shrink-0" aria-hidden />
      <span className="truncate">{hasRecipients ? `${label}, ${name}` : label}</span>
    </button>
  )
}
