import { render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import '~/packages/core/translations'
import { EmbedErrorBoundary } from './EmbedErrorBoundary'

it.each([
  [new Error('The page has no width'), 'The page has no width'],
  [new Error(), 'An error occurred in the editor.'],
])('tells the sites around a broken editor of %s, and nobody else', (error, message) => {
  vi.spyOn(console, 'error').mockReturnValue()
  const post = vi.spyOn(window.parent, 'postMessage').mockReturnValue()
  const Broken = () => {
    throw error
  }
  render(
    <EmbedErrorBoundary allowedOrigins={['https://shop.example', 'https://blog.example']}>
      <Broken />
    </EmbedErrorBoundary>,
  )
  expect(screen.getByRole('alert').textContent).toContain('Something went wrong')
  const told = { type: 'zorvex:error', data: { code: 'RENDER_ERROR', message, timestamp: expect.any(Number) } }
  expect(post.mock.calls).toEqual([
    [told, 'https://shop.example'],
    [told, 'https://blog.example'],
  ])
})
