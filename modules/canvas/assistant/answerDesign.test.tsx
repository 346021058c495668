import { expect, it, vi } from 'vitest'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { openDesign } from '~/modules/canvas/editor/openDesign'
import { addDesignedPage } from './answerDesign'

it('keeps the picture behind a page also in a frame of an open canvas', () => {
  const design = openDesign([{ id: 'canvas', name: '', width: 1080, height: 1080, isEndless: true, elements: [] }])
  const view = { seen: () => ({ x: 0, y: 0, width: 500, height: 500 }), focus: vi.fn() }
  const editor = { design, view, isOpenCanvas: true } as unknown as CanvasEditor
  const background = { type: 'image' as const, imageSrc: 'sea.png', imageStorageKey: 'me/sea.png' }
  const elements = [{ id: 'words', type: 'text' as const, text: 'Hi' }]
  expect(addDesignedPage(editor, '', { id: 'new', name: '', width: 100, height: 200, background, elements })).toBe(1)
  expect(design.store.pages.get()[0]?.elements).toMatchObject([
    { type: 'frame' },
    { type: 'image', width: 100, height: 200, imageSrc: 'sea.png', imageStorageKey: 'me/sea.png' },
    { id: 'words' },
  ])
})
