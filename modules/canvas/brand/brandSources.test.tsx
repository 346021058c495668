import { expect, it } from 'vitest'
import { guideLines, isBrandGuideAsset } from './brandGuides'
import { collectTemplateImages } from './templateImages'

const nothing = { file_url: null, mime_type: null, folder_id: null, data: null, tags: null }
const asset = (more: object) => ({ id: 'a', name: 'Tone', asset_class: 'text', ...nothing, ...more })

it.each([
  [{ tags: ['Brand-Guide'] }, true],
  [{ mime_type: 'application/pdf' }, true],
  [{ asset_class: 'brand_guide' }, true],
  [{ asset_class: 'element', data: { text: 'Speak plainly' } }, true],
  [{ asset_class: 'element', data: {} }, false],
  [{ mime_type: 'image/png', tags: ['logo'] }, false],
])('knows what says how the brand is used: %j', (more, isGuide) => {
  expect(isBrandGuideAsset(asset(more))).toBe(isGuide)
})

it('tells what guides say, and leaves out those without words', () => {
  const guides = [asset({ tags: ['guide'], data: { text: 'Speak plainly' } }), asset({ asset_class: 'document' })]
  expect(guideLines(guides)).toEqual(['Brand guide "Tone": Speak plainly'])
})

it('lists each picture of templates once, whatever its address is today', () => {
  const stored = { type: 'image' as const, width: 400, height: 300, imageStorageKey: 'me/kiln.jpg' }
  const photo = (signed: string, name?: string) => ({
    ...stored,
    id: signed,
    name,
    imageSrc: `https://a.example/kiln.jpg?token=${signed}`,
  })
  const page = {
    id: 'p',
    name: '',
    width: 100,
    height: 100,
    background: { type: 'image' as const, imageSrc: 'https://a.example/sea.jpg' },
    elements: [photo('1', 'Kiln'), photo('2'), { id: 'x', type: 'image' as const, imageSrc: 'blob:gone' }],
  }
  const taken = new Set<string>()
  const found = collectTemplateImages(JSON.stringify([page]), 't', 'Market', taken)
  expect(found.map(({ id, name, type }) => [id, name, type])).toEqual([
    ['t-bg', 'Market background', 'background'],
    ['t-me/kiln.jpg', 'Kiln', 'photo'],
  ])
  expect(collectTemplateImages(page, 'u', 'Other', taken)).toEqual([])
  expect(collectTemplateImages('{', 't', '', taken)).toEqual([])
})
