import { type KeyboardEvent, type PointerEvent, useEffect, useRef } from 'react'
import { findLayer } from '~/modules/photos/model/layerTree'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { type PhotoEditor, usePhotoEditor, type Writing } from '~/modules/photos/screen/photoEditor'
import { toPhoto, toStage, type View } from '~/modules/photos/stage/view'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { drawTextBlock } from './drawText'
import { leaveText } from './placeText'
import { moveLetters, writeText } from './textCommands'
import { arrivedFonts } from './textFonts'
import { warpRoom } from './textWarp'
import { caretAt, flatBox, inText, nearestIndex, placesIn, type TextPlaces } from './textPlaces'

/** The words that run through a place, for a double click. */
function wordAround(words: string, index: number): [start: number, end: number] {
  const start = words.slice(0, index).search(/[^\s]*$/)
  const [rest = ''] = /^[^\s]*/.exec(words.slice(index)) ?? []
  return [start === -1 ? index : start, index + rest.length]
}

/** Lines break as they are drawn, which the field below knows nothing of. */
function moveByLines(places: TextPlaces, from: number, key: string): number | undefined {
  const here = caretAt(places, from)
  const line = places.lines[here.line]
  if (!line) return undefined
  if (key === 'Home') return line.charStart
  if (key === 'End') return line.charStart + line.text.length
  const next = places.lines[here.line + (key === 'ArrowUp' ? -1 : 1)]
  if (!next) return key === 'ArrowUp' ? 0 : line.charStart + line.text.length
  return nearestIndex(places, { x: here.x, y: next.top + next.height / 2 })
}

/** What is marked, as one box for each line. */
function Marked({ places, writing, zoom }: { places: TextPlaces; writing: Writing; zoom: number }) {
  const { start, end } = writing
  const boxOf = (key: number, x: number, width: number, { top, height }: { top: number; height: number }) => (
    <span
      key={key}
      className="absolute bg-primary/25"
      style={{ left: x * zoom, top: top * zoom, width: width * zoom, height: height * zoom }}
    />
  )
  return places.lines.map((line, number) => {
    const [from, to] = [Math.max(start, line.charStart), Math.min(end, line.charStart + line.text.length)]
    if (from >= to) return null
    const marked = places.glyphs.filter((glyph) => glyph.line === number && glyph.index >= from && glyph.index < to)
    // Where words run both ways, what is marked lies in several places.
    if (marked.some(({ isFromRight }) => isFromRight))
      return marked.map(({ index, x, width }) => boxOf(index, x, width, line))
    const [first, last] = [caretAt(places, from), marked.at(-1)]
    const right = last ? last.x + last.width : first.x
    return boxOf(line.charStart, first.x, right - first.x, line)
  })
}

function Caret({ places, index, zoom }: { places: TextPlaces; index: number; zoom: number }) {
  const { x, y, height } = caretAt(places, index)
  return (
    <span
      data-caret
      className="absolute w-0.5 -translate-x-1/2 bg-primary"
      style={{ left: x * zoom, top: y * zoom, height: height * zoom }}
    />
  )
}

/** The words as they are without their bend, for whoever writes them. */
function FlatWords({ layer, zoom }: { layer: PhotoLayer; zoom: number }) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const { width, height } = flatBox(layer)
  const arrived = useObservable(arrivedFonts)
  useEffect(() => {
    const { current } = canvas
    const context = current?.getContext('2d')
    if (!current || !context || !layer.textData) return
    const scale = zoom * devicePixelRatio
    current.width = Math.max(1, Math.round(width * scale))
    current.height = Math.max(1, Math.round(height * scale))
    context.scale(scale, scale)
    drawTextBlock(context, 0, 0, width, height, layer.textData)
  }, [layer, width, height, zoom, arrived])
  return <canvas ref={canvas} className="absolute inset-0 size-full" />
}

/** Above a text that is bent, and still on the stage. */
function yAbove(layer: PhotoLayer, { zoom, y }: View): number {
  const { height, width } = flatBox(layer)
  const room = warpRoom(layer.textData?.warp, { width, height })
  const gap = 16 / zoom
  return Math.max(layer.bounds.y - room.y - height - gap, gap - y / zoom)
}

function useWriting(editor: PhotoEditor, layer: PhotoLayer, places: TextPlaces) {
  const { photo, view, writing } = editor
  const field = useRef<HTMLTextAreaElement>(null)
  const { id, textData } = layer
  const words = textData?.content ?? ''

  useEffect(() => {
    const { current } = field
    if (!current) return
    current.focus({ preventScroll: true })
    const now = editor.writing.get()
    current.setSelectionRange(now?.start ?? 0, now?.end ?? 0)
  }, [editor, field])
  // Undo and colleagues change the words, too.
  useEffect(() => {
    if (field.current && field.current.value !== words) field.current.value = words
  }, [field, words])

  const mark = (start: number, end: number) => {
    field.current?.focus({ preventScroll: true })
    field.current?.setSelectionRange(Math.min(start, end), Math.max(start, end), end < start ? 'backward' : 'forward')
    writing.set({ id, start: Math.min(start, end), end: Math.max(start, end) })
  }
  const follow = () => {
    const { current } = field
    const now = writing.get()
    if (!current || now?.id !== id) return
    const { selectionStart: start, selectionEnd: end } = current
    if (start !== now.start || end !== now.end) writing.set({ id, start, end })
  }
  const write = (text: string) => {
    photo.runLive(writeText(photo.content.get(), id, text), new Set([id]))
    follow()
  }
  const press = (event: KeyboardEvent<HTMLTextAreaElement>) => {
    const { key, shiftKey, altKey } = event
    event.stopPropagation()
    if (event.nativeEvent.isComposing) return
    const { selectionStart, selectionEnd, selectionDirection } = event.currentTarget
    if (key === 'Escape') {
      event.preventDefault()
      leaveText(editor)
      return
    }
    const [dx, dy] = { ArrowLeft: [-1, 0], ArrowRight: [1, 0], ArrowUp: [0, -1], ArrowDown: [0, 1] }[key] ?? []
    if (altKey && dx !== undefined && dy !== undefined && selectionEnd > selectionStart) {
      event.preventDefault()
      const by = (shiftKey ? 10 : 1) / Math.min(1, view.get().zoom)
      const range = { start: selectionStart, end: selectionEnd }
      const to = ({ x, y }: { x: number; y: number }) => ({ x: Math.round(x + dx * by), y: Math.round(y + dy * by) })
      photo.runLive(moveLetters(photo.content.get(), id, range, to), new Set([id]))
      return
    }
    if (!['ArrowUp', 'ArrowDown', 'Home', 'End'].includes(key) || event.ctrlKey || event.metaKey) return
    const isBackward = selectionDirection === 'backward'
    const [anchor, head] = isBackward ? [selectionEnd, selectionStart] : [selectionStart, selectionEnd]
    const next = moveByLines(places, head, key)
    if (next === undefined) return
    event.preventDefault()
    mark(shiftKey ? anchor : next, next)
  }
  return { field, words, mark, follow, write, press }
}

type Props = { layer: PhotoLayer; writing: Writing }

/** A text while somebody writes in it: the caret, what is marked, and a field that hears the keys. */
function TextEditing({ layer, writing }: Props) {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const { view } = editor
  const shown = useObservable(view)
  useObservable(arrivedFonts)
  const { zoom } = shown
  const places = placesIn(layer)
  const { field, words, mark, follow, write, press } = useWriting(editor, layer, places)
  const { textData, rotation = 0, warpCorners } = layer
  const isFlatAbove = Boolean(warpCorners) || textData?.warp?.enabled === true
  const flat = flatBox(layer)
  const written = isFlatAbove ? { ...flat, y: yAbove(layer, shown) } : flat
  const box = toStage(shown, written)

  const pointAt = (event: PointerEvent<HTMLElement>) => {
    const stage = event.currentTarget.closest('[role="application"]')?.getBoundingClientRect()
    const at = toPhoto(view.get(), { x: event.clientX - (stage?.left ?? 0), y: event.clientY - (stage?.top ?? 0) })
    if (!isFlatAbove) return nearestIndex(places, inText(layer, at))
    const above = { ...layer, warpCorners: undefined, preWarpBounds: undefined, rotation: 0 }
    return nearestIndex(places, inText({ ...above, bounds: written }, at))
  }
  const point = (event: PointerEvent<HTMLElement>) => {
    if (event.button !== 0) return
    event.stopPropagation()
    event.preventDefault()
    const [index, handle] = [pointAt(event), event.currentTarget]
    const anchor = event.shiftKey ? writing.start : index
    mark(anchor, index)
    handle.setPointerCapture(event.pointerId)
    const dragging = new AbortController()
    const { signal } = dragging
    const drag = (move: globalThis.PointerEvent) =>
      mark(anchor, pointAt({ ...event, currentTarget: handle, clientX: move.clientX, clientY: move.clientY }))
    handle.addEventListener('pointermove', drag, { signal })
    handle.addEventListener('lostpointercapture', () => dragging.abort(), { signal })
  }
  return (
    <div
      className="pointer-events-none absolute"
      style={{
        left: box.x,
        top: box.y,
        width: box.width,
        height: box.height,
        rotate: isFlatAbove ? undefined : `${rotation}deg`,
      }}
    >
      {isFlatAbove && (
        <div className="absolute -inset-2 rounded-md border bg-card/95 shadow-md">
          <div className="absolute inset-2">
            <FlatWords layer={layer} zoom={zoom} />
          </div>
        </div>
      )}
      <div
        data-writing
        onPointerDown={point}
        onDoubleClick={(event) => {
          event.stopPropagation()
          mark(...wordAround(words, editor.writing.get()?.start ?? 0))
        }}
        className="pointer-events-auto absolute inset-0 cursor-text touch-none outline-1 outline-primary/60"
      />
      <div
        className="pointer-events-none absolute top-0"
        style={textData?.vertical ? { left: '100%', rotate: '90deg', transformOrigin: '0 0' } : { left: 0 }}
      >
        {writing.start === writing.end ? (
          <Caret places={places} index={writing.start} zoom={zoom} />
        ) : (
          <Marked places={places} writing={writing} zoom={zoom} />
        )}
      </div>
      <textarea
        ref={field}
        aria-label={t('text.words', 'Words')}
        defaultValue={words}
        dir="auto"
        spellCheck={false}
        onInput={(event) => write(event.currentTarget.value)}
        onSelect={follow}
        onKeyDown={press}
        onKeyUp={(event) => event.stopPropagation()}
        className="absolute inset-0 size-full resize-none overflow-hidden text-lg opacity-0"
      />
    </div>
  )
}

export function TextWriting() {
  const { photo, writing } = usePhotoEditor()
  const { layers } = useObservable(photo.content)
  const now = useObservable(writing)
  const layer = now && findLayer(layers, now.id)
  return now && layer?.textData ? <TextEditing key={layer.id} layer={layer} writing={now} /> : null
}
