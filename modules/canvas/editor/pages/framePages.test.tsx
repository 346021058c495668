/*
 * Follows one open canvas through the functions that treat frames as pages: reading them, finding
 * the one in use, writing to one and adding new ones. The steps build on each other, since the
 * same design is changed throughout, and later positions and counts depend on the earlier steps.
 */
import { expect, it } from 'vitest'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { openDesign } from '~/modules/canvas/editor/openDesign'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { addFrames, inFrames, newFrameFor, pageInUse, pagesIn } from './framePages'

const label = { key: 'x', text: 'x' } as never
const frame = (id: string, x: number): CanvasElement => ({
  id,
  type: 'frame',
  name: id,
  x,
  y: 0,
  width: 100,
  height: 200,
  fill: '#ebdcc6',
})

// The view is a stub with a fixed visible area, so which frame is nearest does not depend on a
// real stage.
it('works on frames of an open canvas as on pages', () => {
  const words: CanvasElement = { id: 'words', type: 'text', text: 'Hi', x: 5, parentId: 'home' }
  const elements = [frame('home', 0), words, frame('shop', 260)]
  const canvas = { id: 'canvas', name: '', width: 1080, height: 1080, isEndless: true, elements }
  const design = openDesign([canvas])
  const view = { seen: () => ({ x: 250, y: 0, width: 120, height: 100 }), focus: () => undefined }
  const editor = { design, view, isOpenCanvas: true } as unknown as CanvasEditor
  const pages = pagesIn(editor, design.store.pages.get())
  expect(pages).toMatchObject([
    { id: 'home', width: 100, background: { color: '#ebdcc6' }, elements: [{ id: 'words', parentId: undefined }] },
    { id: 'shop', elements: [] },
  ])
  // Nothing is selected, so the view decides: it spans x from 250 to 370, which meets shop at 260
  // to 360 but not home at 0 to 100. Below, the selected text leads through its parent to home,
  // which wins although it is out of sight.
  expect(pageInUse(editor)?.id).toBe('shop')
  design.select(['words'])
  expect(pageInUse(editor)?.id).toBe('home')

  const background = { type: 'color' as const, color: '#33483f' }
  const added: CanvasElement = { id: 'new', type: 'circle', x: 1 }
  const actions = [
    { type: 'UPDATE_PAGE' as const, pageId: 'shop', next: { background } },
    { type: 'ADD_ELEMENT' as const, pageId: 'shop', elements: [added] },
  ]
  // The actions name a frame as their page. `inFrames` turns the background into the frame's fill
  // and makes the new element its child.
  design.run(inFrames(design.store, { label, actions }))
  expect(design.store.find('shop')).toMatchObject({ fill: '#33483f', children: ['new'] })

  // The wanted place is that of home, x 0. Home is in the way, so x becomes 0 + 100 + 160 = 260;
  // there shop is in the way, so it becomes 260 + 100 + 160 = 520.
  design.run({ label, actions: newFrameFor(editor, { ...canvas, id: 'third', background, elements: [] }, 'home') })
  // Beside both that lie there.
  expect(design.store.find('third')).toMatchObject({ type: 'frame', x: 520, y: 0, width: 1080, fill: '#33483f' })

  const photo = { type: 'image' as const, imageSrc: '/storage/v1/kiln.jpg' }
  const ofTemplate = {
    ...canvas,
    isEndless: undefined,
    background: photo,
    elements: [{ ...words, parentId: undefined }],
  }
  // The same page twice is allowed, because a new id is made for each frame.
  addFrames(editor, label, [ofTemplate, ofTemplate])
  const withPhoto = pagesIn(editor, design.store.pages.get()).filter(({ background }) => background?.type === 'image')
  const expected = { background: photo, elements: [{ text: 'Hi' }] }
  expect(withPhoto).toMatchObject([expected, expected])
  // One undo takes back both new frames, leaving home, shop and third.
  design.undo()
  expect(pagesIn(editor, design.store.pages.get())).toHaveLength(3)
})
