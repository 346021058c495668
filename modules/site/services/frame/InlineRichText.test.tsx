/*
 * Renders one sentence that holds every case at once: bold words, a link within the site, one that
 * leads out, and a pair of asterisks without a partner.
 */
import { render } from '@testing-library/react'
import { expect, it } from 'vitest'
import { InlineRichText } from './InlineRichText'

it('draws links and bold words, and leaves all else as it is', () => {
  const text = 'Take **one** tool, [compare](/compare) it, and [read on](https://kiln.example). ** is no mark'
  const { container } = render(<InlineRichText text={text} />)
  expect(container.textContent).toBe('Take one tool, compare it, and read on. ** is no mark')
  expect(container.querySelector('strong')?.textContent).toBe('one')
  const [inside, outside] = container.querySelectorAll('a')
  expect([inside?.getAttribute('href'), inside?.target]).toEqual(['/compare', ''])
  // The `href` property gives the resolved address, hence the slash at its end, while
  // `getAttribute` above gives what was written.
  expect([outside?.href, outside?.target, outside?.rel]).toEqual([
    'https://kiln.example/',
    '_blank',
    'noopener noreferrer',
  ])
})
