import type { Editor } from '@tiptap/core'
import { afterEach, expect, it, vi } from 'vitest'
import { openText } from '~/modules/documents/body/openText'
import { writeText } from '~/modules/documents/body/writeText'
import { documentBlocks } from '~/modules/documents/services/documentBlocks'
import { uploadIntoPlaceholder, UploadTimedOut } from '~/shared/writing/editor/uploads'
import { drawingToSvgDataUrl, eraseAt, readStrokes } from './drawing'
import type { PictureAttributes } from './pictureMarkup'
import { type Line, placePicture } from './placePicture'

let editor: Editor
afterEach(() => editor.destroy())

const open = (text: string) => {
  editor = openText(text, { element: document.createElement('div') })
}
/** The lines of the text, with the pictures in them by their names. */
const lines = () =>
  editor.state.doc
    .child(0)
    .children.map((line) => line.children.map(({ text, attrs }) => text ?? `[${attrs.src}]`).join(''))

it('brings files in where they were dropped, in their order, while somebody writes', async () => {
  open('<p>Kiln</p><p>Glaze</p>')
  const ready = new Map<string, { resolve: (src: string) => void; reject: (reason: Error) => void }>()
  const failed: string[] = []
  const done = uploadIntoPlaceholder(editor, {
    files: ['a', 'b', 'c'].map((name) => new File([], name)),
    at: 7,
    upload: ({ name }) => new Promise<string>((resolve, reject) => ready.set(name, { resolve, reject })),
    insert: (tr, at, src) =>
      tr.insert(
        at,
        editor.schema.nodeFromJSON({ type: 'paragraph', content: [{ type: 'imageResize', attrs: { src } }] }),
      ),
    onFailed: ({ name }) => failed.push(name),
  })
  expect(editor.view.dom.querySelectorAll('.upload-frame')).toHaveLength(3)
  editor.commands.insertContentAt(2, 'Hot ')
  ready.get('c')?.resolve('/c')
  ready.get('b')?.reject(new Error('offline'))
  ready.get('a')?.resolve('/a')
  await done
  expect(lines()).toEqual(['Hot Kiln', '[/a]', '[/c]', 'Glaze'])
  expect(failed).toEqual(['b'])
  expect(editor.view.dom.querySelector('.upload-frame')).toBeNull()
})

it('waits for files on a slow line for as long as any of them moves', async () => {
  open('<p>Kiln</p><p>Glaze</p>')
  const sleep = (time: number) => new Promise((done) => setTimeout(done, time))
  const onFailed = vi.fn()
  await uploadIntoPlaceholder(editor, {
    files: ['moves', 'waits'].map((name) => new File([], name)),
    at: 7,
    async upload({ name }, onProgress) {
      for (let part = 0; part < 8; part++) {
        // oxlint-disable-next-line no-await-in-loop -- one after the other
        await sleep(25)
        if (name === 'moves') onProgress()
      }
      return name
    },
    insert: (tr, at, src) => tr.insertText(src, at - 1),
    onFailed,
    timeoutMs: 120,
  })
  expect(onFailed).not.toHaveBeenCalled()
  expect(lines().join()).toContain('moves')
})

it('takes the frame of a file away that never arrives, and leaves out what comes too late', async () => {
  open('<p>Kiln</p><p>Glaze</p>')
  let arrive = (_src: string) => undefined as void
  const insert = vi.fn()
  const onFailed = vi.fn()
  await uploadIntoPlaceholder(editor, {
    files: [new File([], 'slow')],
    at: 7,
    upload: () => new Promise<string>((resolve) => (arrive = resolve)),
    insert,
    onFailed,
    timeoutMs: 20,
  })
  arrive('/slow')
  await new Promise((done) => setTimeout(done))
  expect(onFailed).toHaveBeenCalledWith(expect.objectContaining({ name: 'slow' }), expect.any(UploadTimedOut))
  expect(insert).not.toHaveBeenCalled()
  expect(editor.view.dom.querySelector('.upload-frame')).toBeNull()
})

it.each<[string, Partial<PictureAttributes>, Line | undefined, string[]]>([
  ['beside the text below it', { dataWrap: 'square', dataPosition: 'left' }, undefined, ['Kiln', '[/a]Glaze']],
  ['beside another paragraph', { dataWrap: 'square' }, { position: 3, isBelow: true }, ['[/a]Kiln', 'Glaze']],
  ['to a line of its own', { dataWrap: 'inline' }, { position: 3, isBelow: false }, ['[/a]', 'Kiln', 'Glaze']],
  ['below the last line', {}, { position: 12, isBelow: true }, ['Kiln', 'Glaze', '[/a]']],
  ['nowhere', { dataPosition: 'right' }, { position: 8, isBelow: true }, ['Kiln', '[/a]', 'Glaze']],
])('moves a picture %s', (_, changes, line, after) => {
  open('<p>Kiln</p><p><img src="/a" width="300" height="200" alt="Pine"></p><p>Glaze</p>')
  editor.view.dispatch(placePicture(editor.state.tr, 8, changes, line))
  expect(lines()).toEqual(after)
  expect(editor.state.selection.toJSON()).toMatchObject({ type: 'node' })
  const written = writeText(editor.state.doc)
  editor.destroy()
  open(written)
  expect(writeText(editor.state.doc)).toBe(written)
  expect(documentBlocks(editor.getJSON())).toContainEqual({ type: 'image', src: '/a', alt: 'Pine', width: 300 })
})

it('makes a picture of a sketch, as large as what was drawn', () => {
  const dot = { color: '#2f5d50', width: 6, points: [{ x: 100, y: 50 }] }
  const drawn = drawingToSvgDataUrl([dot])
  expect(drawn).toMatchObject({ width: 14, height: 14 })
  expect(decodeURIComponent(drawn?.src ?? '')).toContain('<circle cx="7" cy="7" r="3" fill="#2f5d50"/>')
  const line = { ...dot, color: '"/><script>', points: [...dot.points, { x: 110, y: 50.26 }] }
  expect(decodeURIComponent(drawingToSvgDataUrl([line])?.src ?? '')).toMatch(/points="7,7 17,7.3" .*stroke="#000000"/)
  expect(drawingToSvgDataUrl([])).toBeUndefined()
  expect(readStrokes(JSON.stringify([dot, { points: [] }]))).toEqual([dot])
})

it('rubs out the part of a stroke under the eraser, and leaves all others as they are', () => {
  const stroke = (y: number) => ({ color: '#000000', width: 2, points: [0, 100].map((x) => ({ x, y })) })
  const [line, other] = [stroke(0), stroke(50)]
  const [left, right, kept] = eraseAt([line, other], { x: 50, y: 3 }, 9)
  expect(left?.points.at(-1)?.x).toBeCloseTo(40, 0)
  expect(right?.points[0]?.x).toBeCloseTo(60, 0)
  expect(kept).toBe(other)
  expect(eraseAt([{ ...line, points: [{ x: 50, y: 0 }] }], { x: 50, y: 3 }, 9)).toEqual([])
})
