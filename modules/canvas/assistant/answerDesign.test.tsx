import { expect, it, vi } from 'vitest'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { openDesign } from '~/modules/canvas/editor/openDesign'
import { addDesignedPage } from './answerDesign'
import { askedColors } from './styleOfWish'
import type { StyleReference } from './styleReference'

it('keeps the picture behind a page also in a frame of an open canvas', () => {
  const design = openDesign([{ id: 'canvas', name: '', width: 1080, height: 1080, isEndless: true, elements: [] }])
  const view = { seen: () => ({ x: 0, y: 0, width: 500, height: 500 }), focus: vi.fn() }
  // The cast hides that only three members exist, so code under test that reads another one needs
  // it added here.
  const editor = { design, view, isOpenCanvas: true } as unknown as CanvasEditor
  const background = { type: 'image' as const, imageSrc: 'sea.png', imageStorageKey: 'me/sea.png' }
  const elements = [{ id: 'words', type: 'text' as const, text: 'Hi' }]
  // The empty id matches no page, so a new frame is made; 1 is its position counted from one.
  expect(addDesignedPage(editor, '', { id: 'new', name: '', width: 100, height: 200, background, elements })).toBe(1)
  expect(design.store.pages.get()[0]?.elements).toMatchObject([
    { type: 'frame' },
    { type: 'image', width: 100, height: 200, imageSrc: 'sea.png', imageStorageKey: 'me/sea.png' },
    { id: 'words' },
  ])
})

it('takes the colours of a style photo, or a dark ground in those of the brand, where a wish asks for them', () => {
  const photo = { profile: { dominantColors: ['#2f5793', '#ecdcc6'] } } as StyleReference
  const brand = {
    colors: [{ value: '#ffffff', role: 'background' }, { value: '#b9563a' }, { value: '#16294a' }],
    fonts: [],
    textStyles: [],
    logos: [],
  }
  // Value and role are joined into one string, so one comparison covers colour, role and order.
  const colorsFor = (request: string, references: StyleReference[] = []) =>
    askedColors({ request, references, brand })?.map(({ value, role }) => (role ? `${value} ${role}` : value))
  expect(colorsFor('Poster for the spring fair', [photo])).toEqual(['#2f5793 background', '#ecdcc6'])
  expect(colorsFor('A dark poster for the fair')).toEqual(['#16294a background', '#b9563a', '#16294a'])
  expect(colorsFor('An elegant poster')).toBeUndefined()
})
