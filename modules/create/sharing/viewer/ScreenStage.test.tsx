import { render } from '@testing-library/react'
import { expect, it } from 'vitest'
import '~/packages/core/translations'
import { ScreenStage } from './ScreenStage'
import { buildPresenterScreens } from '~/modules/create/services/visitors/sharedDesign'

it('draws at most three of a hundred screens', () => {
  const pages = Array.from({ length: 100 }, (_, index) => {
    const id = `page-${index}`
    return { id, name: id, width: 100, height: 50, elements: [{ id: `${id}-ground`, type: 'rectangle' as const }] }
  })
  const stage = { pages, urls: {}, screens: buildPresenterScreens(pages), onShow: () => {}, onPoint: () => {} }
  const { container, rerender } = render(<ScreenStage {...stage} current={0} />)
  rerender(<ScreenStage {...stage} current={50} />)
  const drawn = [...container.querySelectorAll('[data-element-id]')].map((element) =>
    element.getAttribute('data-element-id'),
  )
  expect(drawn).toEqual(['page-49-ground', 'page-50-ground', 'page-51-ground'])
})
