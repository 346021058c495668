/*
 * Renders the address hook on a page with a query of its own and compares whole addresses, so the
 * order of parameters counts as well.
 */
import { renderHook } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { FeatureContext, offersOf } from '~/shared/nav/featureContext'
import { useProjectAddress } from './openProjectByType'

vi.mock('~/packages/core/workspace/useWorkspaceId', () => ({ useWorkspaceId: () => 'halden' }))

const offers = offersOf([
  { editors: { sheet: '/create/sheet?id=', whiteboard: '/create/editor?design=&product=whiteboard' } },
])

// The id `a&b` must arrive as `a%26b`, or it would split the query. `website` has no editor among
// the offers and falls back to the design address; an undefined workspace takes the open one,
// while an empty one leaves `wsid` out.
it.each([
  ['sheet', undefined, '/create/sheet?id=a%26b&wsid=halden'],
  ['whiteboard', undefined, '/create/editor?design=a%26b&product=whiteboard&wsid=halden'],
  ['website', 'shop', '/create/editor?design=a%26b&wsid=shop'],
  [null, '', '/create/editor?design=a%26b'],
])(
  'leads a project of the kind %s to an editor that is there, in its workspace, and back to the list',
  (kind, workspace, address) => {
    const { result } = renderHook(useProjectAddress, {
      wrapper: ({ children }) => (
        <MemoryRouter initialEntries={['/files?folder=a&new=1&back=/home']}>
          <FeatureContext value={offers}>{children}</FeatureContext>
        </MemoryRouter>
      ),
    })
    expect(result.current('a&b', kind, workspace)).toBe(`${address}&back=%2Ffiles%3Ffolder%3Da`)
  },
)
