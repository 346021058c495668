import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { render } from '@testing-library/react'
import { expect, it } from 'vitest'
import { renderMentionNode } from './renderMentionNode'

const outside = 'target="_blank" rel="noopener noreferrer"'

it.each([
  [
    'a mention opens a card',
    'Ask <span data-mention="7" class="tag">Aiko</span>',
    'Ask <button type="button" class="tag hover:underline" data-state="closed">Aiko</button>',
  ],
  [
    'a link opens elsewhere, safely',
    '<a href="https://halden.example">Shop</a>',
    `<a ${outside} href="https://halden.example">Shop</a>`,
  ],
  [
    'a link keeps what it says itself',
    '<a href="/home" target="_self" rel="next">Home</a>',
    '<a target="_self" rel="next" href="/home">Home</a>',
  ],
  ['a link that runs something leads nowhere', '<a href=" JavaScript:alert(1)">Open</a>', `<a ${outside}>Open</a>`],
  [
    'unknown attributes and comments go',
    '<p onclick="x()" style="color:red">One<br><!-- note --></p>',
    '<p>One<br></p>',
  ],
])('%s', (_, stored, drawn) => {
  const { body } = new DOMParser().parseFromString(stored, 'text/html')
  const nodes = [...body.childNodes].map((node, index) => renderMentionNode(node, String(index)))
  const { container } = render(<QueryClientProvider client={new QueryClient()}>{nodes}</QueryClientProvider>)
  expect(container.innerHTML).toBe(drawn)
})
