import { expect, it } from 'vitest'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { createEditingSession } from './editingSession'

const page = (width: number): DesignPage => ({ id: 'p', name: 'p', width, height: 1000, elements: [] })

it('goes back to a version with the size that its pages had on paper, as one step', () => {
  const paper = { source_px_per_inch: 300, source_unit: 'mm' }
  const design = { id: 'd', name: 'Card', workspace_id: 'w', updated_at: '', current_version: 4 }
  const { editor, returnTo } = createEditingSession({
    design,
    pages: [page(1080)],
    isReadOnly: false,
    isGuest: false,
    userId: 'u',
    onReload: () => undefined,
  })
  const { metadata, store, undo } = editor.design
  const now = () => [store.page('p')?.width, metadata.get().source_px_per_inch, metadata.get().source_unit]
  returnTo({ pages: [page(1500)], metadata: paper })
  expect(now()).toEqual([1500, 300, 'mm'])
  undo()
  expect(now()).toEqual([1080, undefined, undefined])
})
