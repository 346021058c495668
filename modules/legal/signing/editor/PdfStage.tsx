import { useQuery } from '@tanstack/react-query'
import type { PDFDocumentProxy } from 'pdfjs-dist'
import { useEffect, useRef, useState, type KeyboardEvent, type PointerEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { drawPdfPage } from '~/modules/legal/signing/sending/renderPdfPages'
import type { EnvelopeField, FieldBox, FieldType } from '~/packages/core/signing/envelopeFields'
import { useObservable } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { QueryView } from '~/shared/ui/QueryView'
import { WhenSeen } from '~/shared/ui/WhenSeen'
import { draggedField, draggedType } from './draggedField'
import { useEnvelopeEditor } from './envelopeEditor'
import { boxOnPage, fieldKinds } from './fieldKinds'
import { useEnvelopePdf } from './useEnvelopePdf'
import { useFieldLook } from './useFieldLook'
import { samplePages } from './samplePages'

/** The pages of a PDF with their fields. Each page is drawn once it comes into view. */
export function PdfStage({ path }: { path: string | null }) {
  const { t } = useTranslation('esignature')
  const file = useEnvelopePdf(path)
  if (path === null) return <Sheet index={0} picture={samplePages()[0]} />
  return (
    <QueryView query={file} errorTitle={t('pdfFailed', 'The document could not be loaded')}>
      {({ pdf }) => <Sheets pdf={pdf} />}
    </QueryView>
  )
}

function Sheets({ pdf }: { pdf: PDFDocumentProxy }) {
  const first = useQuery({
    queryKey: ['pdf-first-size', pdf.fingerprints[0]],
    queryFn: async () => sizeOf(pdf, 0),
    staleTime: 'static',
  })
  if (!first.data) return null
  return Array.from({ length: pdf.numPages }, (_, index) => (
    <Sheet key={index} index={index} pdf={pdf} usual={first.data} />
  ))
}

async function sizeOf(pdf: PDFDocumentProxy, index: number) {
  const { width, height } = (await pdf.getPage(index + 1)).getViewport({ scale: 1 })
  return { width, height }
}

type SheetProps = {
  index: number
  pdf?: PDFDocumentProxy
  picture?: string
  /** The size of the first page, until that of this one is known. */
  usual?: { width: number; height: number }
}

function Sheet({ index, pdf, picture, usual = { width: 612, height: 792 } }: SheetProps) {
  const { t } = useTranslation('esignature')
  const { content, placing, selected, addField, refusal } = useEnvelopeEditor()
  const { fields } = useObservable(content)
  const kind = useObservable(placing)
  const [size, setSize] = useState(usual)

  const place = (type: FieldType, { clientX, clientY }: { clientX: number; clientY: number }, sheet: Element) => {
    const area = sheet.getBoundingClientRect()
    const [wide, high] = fieldKinds[type].size
    const [width, height] = [wide / size.width, high / size.height]
    const x = (clientX - area.left) / area.width - width / 2
    const y = (clientY - area.top) / area.height - height / 2
    addField({ type, placementMode: 'overlay', ...boxOnPage({ page: index, x, y, width, height }) })
  }
  return (
    // The keyboard places fields from the panel.
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions, jsx-a11y/click-events-have-key-events
    <div
      data-page={index}
      style={{ aspectRatio: `${size.width} / ${size.height}` }}
      className={classes('relative mb-6 w-full bg-[white] shadow-md', kind && 'cursor-crosshair')}
      onClick={(event) => (kind ? place(kind, event, event.currentTarget) : selected.set(undefined))}
      onDragOver={(event) => event.dataTransfer.types.includes(draggedField) && event.preventDefault()}
      onDrop={(event) => {
        event.preventDefault()
        const type = draggedType(event)
        if (type && !refusal.get()) place(type, event, event.currentTarget)
      }}
    >
      {picture ? (
        <img src={picture} alt={t('pageNumber', 'Page {{page}}', { page: index + 1 })} className="size-full" />
      ) : (
        <WhenSeen className="size-full">{() => pdf && <Drawing pdf={pdf} index={index} onSize={setSize} />}</WhenSeen>
      )}
      {fields.map((field) => field.page === index && <PlacedField key={field.id} field={field} />)}
    </div>
  )
}

type DrawingProps = { pdf: PDFDocumentProxy; index: number; onSize: (size: { width: number; height: number }) => void }

function Drawing({ pdf, index, onSize }: DrawingProps) {
  const { t } = useTranslation('esignature')
  const place = useRef<HTMLDivElement>(null)
  const [hasFailed, setFailed] = useState(false)
  useEffect(() => {
    let isOver = false
    async function draw(): Promise<void> {
      const page = await pdf.getPage(index + 1)
      const { width, height } = page.getViewport({ scale: 1 })
      if (!isOver) onSize({ width, height })
      const canvas = await drawPdfPage(page, 2)
      if (isOver) return
      if (!canvas) return setFailed(true)
      canvas.className = 'size-full'
      canvas.setAttribute('aria-label', t('pageNumber', 'Page {{page}}', { page: index + 1 }))
      place.current?.replaceChildren(canvas)
    }
    draw().catch(() => setFailed(!isOver))
    return () => {
      isOver = true
    }
  }, [pdf, index, onSize, t])
  return (
    <div ref={place} className="size-full">
      {hasFailed && (
        <p className="p-8 text-center text-sm text-red-text">
          {t('pageFailed', 'This page could not be drawn. Close other tabs and load the page again')}
        </p>
      )}
    </div>
  )
}

const steps: Record<string, [x: number, y: number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}

/** A field on its page: it is moved, made larger at its corner, and goes with the Delete key. */
function PlacedField({ field }: { field: EnvelopeField }) {
  const { t } = useTranslation('esignature')
  const { selected, changeField, removeField, refusal } = useEnvelopeEditor()
  const { icon: Icon, name, label, words, className, isSelected } = useFieldLook(field)
  const isClosed = useObservable(refusal) !== undefined
  const { page = 0, x = 0, y = 0, width = 0.2, height = 0.04 } = field
  const stored = { page, x, y, width, height }
  const [moved, setMoved] = useState<FieldBox>()
  const box = moved ?? stored
  const place = useRef<HTMLDivElement>(null)
  const isHeld = moved !== undefined
  // Its settings open beside the pages, which become smaller. While somebody holds it, it stays under the pointer.
  useEffect(() => {
    if (isSelected && !isHeld) place.current?.scrollIntoView({ block: 'nearest' })
  }, [isSelected, isHeld])

  const drag = (event: PointerEvent<HTMLElement>, isResizing: boolean) => {
    event.stopPropagation()
    selected.set(field.id)
    const sheet = event.currentTarget.closest('[data-page]')?.getBoundingClientRect()
    if (!sheet || refusal.get() || event.button !== 0) return
    const [startX, startY] = [event.clientX, event.clientY]
    const target = event.currentTarget
    let latest: FieldBox | undefined
    setMoved(stored)
    target.setPointerCapture(event.pointerId)
    const move = (next: globalThis.PointerEvent) => {
      const [right, down] = [(next.clientX - startX) / sheet.width, (next.clientY - startY) / sheet.height]
      latest = boxOnPage(
        isResizing
          ? { ...stored, width: Math.min(width + right, 1 - x), height: Math.min(height + down, 1 - y) }
          : { ...stored, x: x + right, y: y + down },
      )
      setMoved(latest)
    }
    const finish = () => {
      target.removeEventListener('pointermove', move)
      if (latest) changeField(field.id, { ...latest, anchorText: isResizing ? field.anchorText : undefined })
      setMoved(undefined)
    }
    target.addEventListener('pointermove', move)
    target.addEventListener('lostpointercapture', finish, { once: true })
  }
  const press = (event: KeyboardEvent) => {
    const step = steps[event.key]
    if (event.key === 'Delete' || event.key === 'Backspace') removeField(field.id)
    else if (step) changeField(field.id, boxOnPage({ ...stored, x: x + step[0] * 0.005, y: y + step[1] * 0.005 }))
    else return
    event.preventDefault()
  }
  return (
    <div
      ref={place}
      data-field={field.id}
      style={{
        left: `${box.x * 100}%`,
        top: `${box.y * 100}%`,
        width: `${box.width * 100}%`,
        height: `${box.height * 100}%`,
      }}
      className="absolute scroll-my-40"
    >
      <button
        type="button"
        title={`${label}, ${name}`}
        aria-label={
          words === name ? `${name}, ${label}` : t('fieldOf', '{{field}} for {{name}}', { field: label, name })
        }
        onPointerDown={(event) => drag(event, false)}
        onClick={(event) => {
          event.stopPropagation()
          selected.set(field.id)
        }}
        onKeyDown={press}
        className={classes('flex size-full items-center gap-1 px-1', !isClosed && 'cursor-move touch-none', className)}
      >
        <Icon size={12} className="shrink-0" aria-hidden />
        {field.type !== 'checkbox' && (
          // It shrinks with the paper, and the field is called so anyway.
          <span aria-hidden className="truncate">
            {words}
          </span>
        )}
      </button>
      {isSelected && !isClosed && (
        // oxlint-disable-next-line jsx-a11y/no-static-element-interactions, jsx-a11y/click-events-have-key-events -- a comfort of the mouse
        <span
          onPointerDown={(event) => drag(event, true)}
          // A click on the page lets go of the field.
          onClick={(event) => event.stopPropagation()}
          // A paper keeps its sides in every language.
          style={{ right: -6 }}
          className="absolute -bottom-1.5 size-3 cursor-nwse-resize touch-none rounded-full border-2 border-[white] bg-ring"
        />
      )}
    </div>
  )
}
