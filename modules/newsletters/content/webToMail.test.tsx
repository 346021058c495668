import { expect, it } from 'vitest'
import { convertBlockToEmailTables, detectColumnPattern, parseCssRules } from './webToMail'

it.each([
  ['repeat(3, 1fr)', '', '3-column'],
  ['repeat(3, minmax(0px, 1fr))', '', '3-column'],
  ['2fr 1fr', '<img>', 'hero-split'],
  ['2fr 1fr', '', '2-column'],
  ['1fr 1fr', '<img>', '2-column'],
  ['210px 210px 210px', '', '3-column'],
  ['none', '', 'unknown'],
])('reads the columns of %s', (template, html, pattern) =>
  expect(detectColumnPattern(template, html).pattern).toBe(pattern),
)

it('reads rules after those for certain screens', () => {
  const rules = parseCssRules('@media (max-width:9px){.a{color:red}.b{color:red}} .a{color:blue;background:url(a;b)}')
  expect([...rules].map(([selector, style]) => [selector, Object.fromEntries(style)])).toEqual([
    ['.a', { color: 'blue', background: 'url(a;b)' }],
  ])
})

const tableOf = (markup: string) => new DOMParser().parseFromString(markup, 'text/html')

it('makes a table of what stands in columns, and keeps all of it', () => {
  const content = `<section><h2>Glazes</h2><div class="grid">${['A', 'B', 'C', 'D'].map((name) => `<div style="position:absolute;color:red"><p>${name}</p></div>`).join('')}</div></section>`
  const page = tableOf(
    convertBlockToEmailTables({ content, styles: '.grid{display:grid;grid-template-columns:repeat(3,1fr)}' }),
  )
  const rows = [...page.querySelectorAll('table table tr')].map((row) =>
    [...row.children].map((one) => one.textContent),
  )
  expect(rows).toEqual([
    ['A', 'B', 'C'],
    ['D', '', ''],
  ])
  expect(page.querySelector('h2')?.textContent).toBe('Glazes')
  expect(page.body.innerHTML).not.toMatch(/position|grid/)
  expect(page.querySelector('td td')?.getAttribute('width')).toBe('33%')
})

it('keeps plain text as it is, in one row', () => {
  const page = tableOf(convertBlockToEmailTables({ content: 'Hello <b>you</b><p>Bye</p>', styles: '' }))
  expect(page.querySelectorAll('table')).toHaveLength(1)
  expect(page.body.textContent?.trim()).toBe('Hello youBye')
})
