import { expect, it } from 'vitest'
import { createCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { openDesign } from '~/modules/canvas/editor/openDesign'
import { createStageView } from '~/modules/canvas/stage/stageView'
import { nextWords } from '~/modules/canvas/text/FollowSources'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { createObservable } from '~/shared/editor/observable'
import type { SharedDocument } from '~/shared/editor/together/sharedDocument'
import { fillFrame, frameFor, frameNow } from '~/modules/canvas/tools/frames'
import { createElementInsertionService } from './createElementInsertionService'

function openWith(...elements: CanvasElement[]) {
  const design = openDesign([{ id: 'page', name: 'Page', width: 1080, height: 1080, elements }])
  const editor = createCanvasEditor(createStageView(design), {
    designId: 'design',
    effectiveWorkspaceId: 'workspace',
    isGuest: false,
    hasAccount: true,
    offersExport: true,
    hydratedDesignMetadata: {},
    isStored: createObservable(true),
    beStored: async () => undefined,
    saveDocument: async () => true,
    keepPicture: async () => undefined,
    storeMedia: async () => null,
    together: createObservable<SharedDocument | undefined>(undefined),
  })
  const last = () => design.store.page('page')?.elements.at(-1)
  return { design, editor, last, service: createElementInsertionService(editor) }
}

const old: CanvasElement = {
  id: 'old',
  type: 'logo',
  imageSrc: '/old.png',
  imageStorageKey: 'old',
  width: 50,
  height: 50,
}

it('gives a chosen picture another file with its key, adds beside it when asked, and leaves a locked one', () => {
  const { design, last, service } = openWith(old)
  design.select(['old'])
  service.addImage('/new.png', 'Cup', { storageKey: 'new' })
  expect(last()).toMatchObject({ id: 'old', imageSrc: '/new.png', imageStorageKey: 'new', name: 'Cup' })
  service.replaceImage('old', '/plain.png', '')
  expect(last()).toMatchObject({ imageSrc: '/plain.png', name: 'Cup' })
  expect(last()?.imageStorageKey).toBeUndefined()

  service.addImage('/large.png', 'Shelf', { width: 3000, height: 2000, insertAsNew: true })
  expect(last()).toMatchObject({ type: 'image', width: 648, height: 432 })
  expect(design.state.get().selectedIds).toEqual([last()?.id])
  design.undo()
  expect(last()?.id).toBe('old')

  design.select(['old'])
  service.addLogo('/sign.png', '')
  expect(last()).toMatchObject({ type: 'logo', name: 'Logo', width: 200, height: 200 })
  design.undo()

  service.updateElementById('old', { locked: true })
  expect(service.replaceImage('old', '/other.png', '')).toMatch(/locked/)
  expect(service.replaceImage('gone', '/other.png', '')).toBeUndefined()
  expect(last()).toMatchObject({ imageSrc: '/plain.png' })
})

it('gives a picture uncut to the place of another one, also within a masked group, and a film all of its own fields', () => {
  const box = { x: 0, y: 0, width: 50, height: 50 }
  const { design, service } = openWith(
    { id: 'group', type: 'group', ...box, children: ['outline', 'photo'], mask: { nodeId: 'outline' } },
    { id: 'outline', type: 'circle', ...box, parentId: 'group' },
    {
      id: 'photo',
      type: 'image',
      ...box,
      parentId: 'group',
      imageSrc: '/a.png',
      borderRadius: 4,
      imageCrop: { scale: 300 },
    },
    { id: 'film', type: 'video', ...box, videoSrc: '/a.mp4', videoStorageKey: 'a' },
  )
  design.select(['group'])
  expect(service.getSelectedImageElement()?.id).toBe('photo')
  service.replaceImage('photo', '/b.png', 'Vase', { storageKey: 'b' })
  const photo = design.store.find('photo')
  expect(photo).toMatchObject({ imageSrc: '/b.png', imageStorageKey: 'b', borderRadius: 4, width: 50 })
  expect(photo?.imageCrop).toBeUndefined()
  service.replaceVideo('film', '', { youtubeVideoId: 'abcdefg', title: 'Firing' })
  const film = design.store.find('film')
  expect(film).toMatchObject({ youtubeVideoId: 'abcdefg', name: 'Firing' })
  expect([film?.videoSrc, film?.videoStorageKey]).toEqual([undefined, undefined])
})

it('fills one frame after the other with pictures that are dropped together', () => {
  const box = { y: 0, width: 50, height: 50 }
  const { design, editor } = openWith(
    { id: 'first', type: 'clip-frame', x: 0, ...box },
    { id: 'second', type: 'clip-frame', x: 100, ...box },
  )
  const place = { pageId: 'page', middle: { x: 125, y: 25 }, isExact: true }
  const frame = frameFor(editor, place)!
  const filled = ['/a.png', '/b.png', '/c.png'].map((imageSrc) => {
    const free = frameNow(editor, frame, place)
    return free && fillFrame(editor, free, { imageSrc })
  })
  expect(filled).toEqual([true, true, undefined])
  expect([design.store.find('second')?.imageSrc, design.store.find('first')?.imageSrc]).toEqual(['/a.png', '/b.png'])
})

it('makes places for data, and pastes only looks that elements have', () => {
  const { last, service } = openWith()
  service.addPlaceholderElement('text', 'first_name')
  expect(last()).toMatchObject({ type: 'text', text: 'first name', mergeTag: 'first_name', mergeField: 'text' })
  expect(service.applyStyleToSelected({ display: 'none' })).toBe(false)
  expect(service.applyStyleToSelected({ 'font-size': '16px', color: '#b9563a' })).toBe(true)
  expect(last()).toMatchObject({ fontSize: 16, fill: '#b9563a' })
  service.addPlaceholderElement('image', 'photo')
  expect(last()).toMatchObject({ type: 'image', width: 432, height: 432, mergeField: 'imageSrc' })
  service.addPlaceholderElement('color', 'team')
  expect(last()).toMatchObject({ type: 'rectangle', width: 324, height: 324, mergeField: 'fill' })
  service.addPlaceholderElement('qr', 'page')
  expect(last()).toMatchObject({ type: 'qrcode', mergeTag: 'page', mergeField: 'text' })
})

it.each<[string, Partial<CanvasElement>, string | undefined, boolean]>([
  ['an untouched text', { text: 'Open  at 10' }, 'Open at 11', true],
  ['one in markup', { richText: '<div>Open <b>at</b></div><div>10</div>' }, 'Open at 11', true],
  ['one that somebody wrote in', { text: 'Open at 10, usually' }, 'Open at 11', false],
  ['an empty source', { text: 'Open at 10' }, ' ', false],
  ['a source that is gone', { text: 'Open at 10' }, undefined, false],
  ['the same words', { text: 'Open at 10' }, 'Open at 10', false],
])('lets a text follow its source: %s', (_name, fields, words, follows) => {
  const patch = nextWords({ id: 'hours', type: 'text', brandAssetSnapshot: 'Open at 10', ...fields }, words)
  expect(patch?.text).toBe(follows ? words : undefined)
})
