import { expect, it, vi } from 'vitest'
import { applyEmbedTheme } from './applyEmbedTheme'

it('follows the page around it, and the person’s choice where that is another’s', async () => {
  localStorage.setItem('zorvex-theme', 'dark')
  const { classList } = document.documentElement
  const around = document.createElement('html')
  vi.stubGlobal('parent', { document: { documentElement: around } })
  around.className = 'shell light'
  applyEmbedTheme()
  expect(classList.contains('dark')).toBe(false)
  around.className = 'shell dark'
  await vi.waitFor(() => expect(classList.contains('dark')).toBe(true))

  classList.remove('dark')
  const closed = Object.defineProperty({}, 'document', { get: () => expect.fail('Another origin') })
  vi.stubGlobal('parent', closed)
  applyEmbedTheme()
  expect(classList.contains('dark')).toBe(true)
})
