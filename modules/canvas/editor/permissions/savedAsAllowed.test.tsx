import { expect, it } from 'vitest'
import { addAutoLayout } from '~/modules/canvas/commands/autoLayout'
import { addElements, updateElements } from '~/modules/canvas/commands/changeElements'
import { duplicateElements } from '~/modules/canvas/commands/copyElements'
import { groupElements, ungroupElements } from '~/modules/canvas/commands/group'
import { moveElements } from '~/modules/canvas/commands/moveElements'
import type { Change, DesignStore } from '~/modules/canvas/document/designStore'
import { openDesign } from '~/modules/canvas/editor/openDesign'
import { actionsBetween } from '~/modules/canvas/history/undoSteps'
import { resizedPages } from '~/modules/canvas/resize/makeSizes'
import { designKind, type StoredDesign } from '~/packages/core/templates/rules/storedDesign'
import { withheld } from '~/packages/core/templates/rules/withheld'
import { text } from '~/packages/core/text'
import type { DesignPage } from '~/shared/drawing/page/designPage'

const box = { x: 10, y: 10, width: 40, height: 20 }
const page: DesignPage = {
  id: 'p',
  name: 'Front',
  width: 200,
  height: 200,
  elements: [
    { ...box, id: 'both', type: 'group', children: ['seal', 'letter'] },
    { ...box, id: 'seal', type: 'circle', x: 0, y: 0, parentId: 'both', stroke: '#000000', strokeWidth: 2 },
    { ...box, id: 'letter', type: 'text', x: 5, y: 5, parentId: 'both', text: 'K', fontSize: 12 },
    { ...box, id: 'name', type: 'text', y: 80, text: 'Ida', fontSize: 12 },
    { ...box, id: 'cup', type: 'image', y: 120, imageSrc: '/cup.png' },
  ],
}

const acts: Record<string, (store: DesignStore) => Change | undefined> = {
  'resizing the page': ({ pages }) => {
    const { pages: next } = resizedPages(pages.get(), { width: 100, height: 300, unit: 'px' }, 96)
    return { label: text('', ''), actions: actionsBetween(pages.get(), next) }
  },
  'a frame around elements': (store) => addAutoLayout(store, 'p', ['name', 'cup'], 'frame')?.change,
  grouping: (store) => groupElements(store, 'p', ['name', 'cup'], 'group'),
  ungrouping: (store) => ungroupElements(store, 'p', ['both']),
  moving: (store) => moveElements(store, 'p', ['both', 'name', 'cup'], { x: 9, y: 9 }),
  copying: (store) => duplicateElements(store, 'p', ['cup', 'both'], { x: 9, y: 9 }).change,
  writing: (store) => updateElements(store, 'p', ['name'], { text: 'Bo', richText: 'Bo', height: 44 }),
  'words that only fit in smaller letters': (store) =>
    updateElements(store, 'p', ['name'], { text: 'Bartholomew', fontSize: 9, fittedSize: { from: 12, to: 9 } }),
  'a picture from elsewhere': () => addElements('p', [{ ...box, id: 'new', type: 'image', imageSrc: '/new.png' }]),
}
const rules = {
  'no moving': { defaultElementPermissions: { move: 'deny' } },
  'no other look': { defaultElementPermissions: { styleBorder: 'deny', styleFontSize: 'deny' } },
  'nothing new': { template_permission: { group_add: 'deny', image_add: 'deny' } },
  'no files': {
    template_permission: Object.fromEntries(
      ['upload', 'personal', 'workspace', 'stock_image'].map((source) => [`asset_${source}`, 'deny']),
    ),
  },
}

it.each(Object.entries(rules))('has nothing against saving what the editor allows, with %s', (_, designMetadata) => {
  for (const [name, act] of Object.entries(acts)) {
    const { store, run } = openDesign([page], { projectType: 'restricted_design', metadata: designMetadata })
    run(act(store))
    const [before, after] = [[page], store.pages.get()].map((pages): StoredDesign =>
      JSON.parse(JSON.stringify({ designMetadata, pages })),
    )
    expect([name, withheld(before!, after!, designKind(before!, after!))]).toEqual([name, []])
  }
})
