/*
 * Tests what readPage makes of whole HTML pages: title, links, flags and blocks. The helper read
 * wraps a body and a head into a document at a fixed address. The later tests feed it very large,
 * unclosed markup to bound its time and the size of what it returns.
 */
import { expect, it } from 'vitest'
import { readPage } from './readPage'

/**
 * The address ends in a folder, so "shop" leads to /en/shop but "/people" to the root.
 */
const read = (body: string, head = '') =>
  readPage(`<html><head>${head}</head><body>${body}</body></html>`, 'https://kiln.example/en/')

it('reads the text of a page with its structure, and nothing around it', () => {
  // Many closing tags are left out on purpose, as HTML allows.
  const page = read(
    `<header><a href="/">Home</a></header><nav><ul><li><a href="shop">Shop</a></ul></nav>
    <main><header><h1>Our <em>glazes</em></h1></header><p>Fired at <b>1,222&nbsp;°C</b>,&#32;by
      <a href="/people#aiko">Aiko</a>.</p><ul><li>Pine<ul><li>Cone 6</ul><li><p>Ember</p><p>Not for food</p></ul>
    <table><tr><th>Glaze<th>Cone<tr><td>Pine<td><p>6</p></table><pre>600
  4 h</pre><script>let a = '<p>no</p>'</script></main><footer>© Kiln</footer>`,
    '<title>Glazes | Kiln</title><link rel="canonical" href="/en/glazes">',
  )
  // The heading wins over the title element, and then no longer stands among the blocks.
  expect(page).toMatchObject({ title: 'Our glazes', canonical: 'https://kiln.example/en/glazes', isPrivate: false })
  // Links are gathered from the header and menu too, though their words are not kept.
  expect(page.links).toEqual([
    'https://kiln.example/',
    'https://kiln.example/en/shop',
    'https://kiln.example/people#aiko',
  ])
  // Marks count characters of the finished text, with the end excluded: "Fired at " takes 0 to 8,
  // so the bold part runs from 9 to 17.
  expect(page.blocks).toEqual([
    {
      block_type: 'paragraph',
      content: {
        text: 'Fired at 1,222\u00a0°C, by Aiko.',
        marks: [
          { from: 9, to: 17, kind: 'bold' },
          { from: 22, to: 26, kind: 'link', link: 'https://kiln.example/people#aiko' },
        ],
      },
    },
    { block_type: 'bullet_list', content: { text: 'Pine' } },
    { block_type: 'bullet_list', content: { text: 'Cone 6' }, depth: 1 },
    { block_type: 'bullet_list', content: { text: 'Ember' } },
    { block_type: 'paragraph', content: { text: 'Not for food' }, depth: 1 },
    { block_type: 'table', content: { headers: ['Glaze', 'Cone'], rows: [['Pine', '6']] } },
    { block_type: 'code', content: { text: '600\n  4 h' } },
  ])
})

it('tells a menu from a list where the page does not say what its text is', () => {
  // Three entries are the fewest that count as a menu; two links in a list would stay.
  const menu = '<ul><li><a href="a">One</a><li><a href="b">Two</a><li><a href="c">Three</a></ul>'
  const { title, blocks } = read(
    `${menu}<div>Open on Friday<br><br>Closed on Sunday</div>`,
    '<title>Hours – Kiln</title>',
  )
  expect(title).toBe('Hours')
  expect(blocks.map(({ content }) => content.text)).toEqual(['Open on Friday', 'Closed on Sunday'])
})

it('reads what strangers have written to hold it up in a moment', () => {
  const start = performance.now()
  // Each piece is repeated to about 600,000 characters, "<td>" 150,000 times. Most never close, so
  // they would nest without end; readPage pauses its parser beyond a depth of 500.
  for (const piece of ['<div><b>a', '<br>a', '<ul><li>a<ul>', '<a href=b>', '<table><tr><td>a', '<pre> ', '<td>'])
    read(piece.repeat(600_000 / piece.length))
  expect(performance.now() - start).toBeLessThan(30_000)
})

it('keeps the words of a table with one very long row and many short ones, a row a line', () => {
  // A grid as wide as the longest row would need 20,001 × 20,000 cells, some 400 million.
  const { blocks } = read(`<table><tr>${'<td>a'.repeat(20_000)}${'<tr><td>b<td>c'.repeat(20_000)}</table>`)
  expect(blocks).toHaveLength(20_001)
  expect(blocks.at(-1)).toEqual({ block_type: 'paragraph', content: { text: 'b c' } })
})
