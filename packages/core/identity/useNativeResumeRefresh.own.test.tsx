import { renderHook } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { useNativeResumeRefresh } from './useNativeResumeRefresh'

afterEach(() => vi.unstubAllGlobals())

it('asks for the sign-in again each time the phone shows the application, until the page goes', async () => {
  const asked = vi.spyOn(backendClient.auth, 'getSession')
  const remove = vi.fn()
  let tell: (state: { isActive: boolean }) => void = () => undefined
  const addListener = vi.fn((_event: string, listener: typeof tell) => {
    tell = listener
    return Promise.resolve({ remove })
  })
  vi.stubGlobal('Capacitor', { Plugins: { App: { addListener } } })
  const { unmount } = renderHook(useNativeResumeRefresh)
  asked.mockClear()
  tell({ isActive: false })
  expect(asked).not.toHaveBeenCalled()
  tell({ isActive: true })
  expect(asked).toHaveBeenCalled()
  unmount()
  await vi.waitFor(() => expect(remove).toHaveBeenCalledOnce())
})
