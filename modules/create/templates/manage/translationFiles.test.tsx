import { expect, it } from 'vitest'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { translatePages } from '~/shared/drawing/templates/templateTranslation'
import { buildTranslationNodes, translationOf, validateTranslationFile } from './translationFiles'

const text = (id: string, more: object) => ({ id, type: 'text' as const, x: 0, y: 0, width: 100, height: 20, ...more })
const page: DesignPage = {
  id: 'p',
  name: 'Menu',
  width: 100,
  height: 100,
  elements: [
    text('hours', { text: 'Open every evening', richText: '<div>Open <b>every evening</b> <i>from six</i></div>' }),
    text('title', { text: ' Tonight ' }),
    text('blank', { text: '  ' }),
    { id: 'cup', type: 'circle', x: 0, y: 0, width: 10, height: 10 },
  ],
}

it('hands out each run of one style, and puts the translations back into the same looks', () => {
  const nodes = buildTranslationNodes([page])
  const segments = nodes.flatMap((node) => node.segments)
  expect(segments.map(({ segmentId, originalText }) => [segmentId, originalText])).toEqual([
    ['hours__seg_0', 'Open '],
    ['hours__seg_1', 'every evening'],
    ['hours__seg_3', 'from six'],
    ['title__seg_0', 'Tonight'],
  ])
  const words = ['Åpent', 'hver kveld', '', 'I kveld']
  const sent = segments.map((segment, index) => ({ ...segment, translation: words[index] }))
  const known = translationOf([page], sent)!
  const [hours, title] = translatePages([page], known)[0]!.elements
  expect(hours).toMatchObject({
    richText: '<div>Åpent <b>hver kveld</b> <i>from six</i></div>',
    text: 'Åpent hver kveld from six',
  })
  expect(title).toMatchObject({ text: ' I kveld ' })

  // What says something else by now keeps its words.
  const changed = { ...page, elements: [text('title', { text: 'Today' })] }
  expect(translatePages([changed], known)[0]!.elements[0]).toMatchObject({ text: 'Today' })
  expect(translationOf([changed], sent)).toBeUndefined()
})

const whole = {
  schemaVersion: 1,
  outputLocale: ' nb-NO ',
  templateId: 'a',
  nodes: [{ segments: [{ segmentId: 'x__seg_0', translation: 'Hei' }] }],
}

it.each([
  ['menu.JSON', whole, 'kind'],
  ['menu.json', '{"nodes": [', 'json'],
  ['menu.json', { ...whole, nodes: undefined }, 'nodes'],
  ['menu.json', { ...whole, outputLocale: '  ' }, 'locale'],
  ['menu.json', { ...whole, outputLocale: 'Norwegian, please' }, 'unknownLocale'],
  ['menu.json', { ...whole, schemaVersion: undefined }, 'version'],
  ['menu.json', { ...whole, templateId: 'b' }, 'otherTemplate'],
  ['menu.json', { ...whole, nodes: [{ segments: [{ translation: ' ' }] }] }, 'empty'],
  ['menu.json', 'null', 'nodes'],
])('says of %s with %o what is wrong', async (name, content, reason) => {
  const file = new File([typeof content === 'string' ? content : JSON.stringify(content)], name)
  expect(await validateTranslationFile(file, 'a')).toMatchObject({ valid: false, reason })
})

it('knows the written forms of Norwegian as one language', async () => {
  const file = new File([JSON.stringify(whole)], 'menu.json')
  expect(await validateTranslationFile(file, 'a')).toMatchObject({ valid: true, locale: 'no' })
})
