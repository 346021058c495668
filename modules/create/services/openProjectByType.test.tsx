import { renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { FeatureContext, offersOf } from '~/shared/nav/featureContext'
import { useProjectAddress } from './openProjectByType'

const offers = offersOf([
  { editors: { sheet: '/create/sheet?design=', slides: '/create/editor?product=slides&design=' } },
])

it.each([
  ['sheet', '/create/sheet?design=a%26b'],
  ['slides', '/create/editor?product=slides&design=a%26b'],
  ['website', '/create/editor?design=a%26b'],
  [null, '/create/editor?design=a%26b'],
])('leads a project of the kind %s to an editor that is there', (kind, address) => {
  const { result } = renderHook(useProjectAddress, {
    wrapper: ({ children }) => <FeatureContext value={offers}>{children}</FeatureContext>,
  })
  expect(result.current('a&b', kind)).toBe(address)
})
