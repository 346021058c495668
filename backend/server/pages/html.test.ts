import { expect, it } from 'vitest'
import { html } from './html'

it('shows text as text, also inside attributes', () => {
  const name = `"><script>alert('1')</script>`
  const { markup } = html`<a title="${name}">${[html`<b>${name}</b>`]}</a>`
  expect(markup).not.toContain('<script>')
  expect(markup.match(/"/g)).toHaveLength(2)
})
