import { render } from '@testing-library/react'
import { expect, it } from 'vitest'
import { MarkedText } from './MarkedText'

it('draws values in the places that a language gives them, and words of people as they are', () => {
  const { container } = render(
    <MarkedText
      text="{{day}}: <b>{{who}}</b> has “{{title}}” from {{other}}"
      values={{ who: <i>Ada</i>, day: <time>Monday</time>, title: '<b>{{who}}</b>' }}
      marks={{ b: <b className="strong" /> }}
    />,
  )
  expect(container.innerHTML).toBe(
    '<time>Monday</time>: <b class="strong"><i>Ada</i></b> has “&lt;b&gt;{{who}}&lt;/b&gt;” from {{other}}',
  )
})

it('ends a sentence once whose last name ends with a full stop', () => {
  const values = { who: 'Halden Inc.', other: 'Fjord' }
  const { container } = render(
    <MarkedText text="From {{who}}. To <b>{{who}}</b>. For {{other}}." values={values} marks={{ b: <b /> }} />,
  )
  expect(container.textContent).toBe('From Halden Inc. To Halden Inc. For Fjord.')
})
