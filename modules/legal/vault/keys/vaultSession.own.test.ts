import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { setOmnarSession } from '~/packages/db/sessionStore'
import { getOpenVault, keepCollectionKeys, lockVault, openVault } from './vaultSession'

const session = (tenant_id: string) => ({ user_id: 'maya', tenant_id, access_token: 'none' })
const maya = { workspaceId: 'halden', userId: 'maya', publicKey: '' }

beforeEach(() => {
  vi.useFakeTimers()
  setOmnarSession(session('halden'))
  openVault({ ...maya, privateKey: {} as CryptoKey })
})
afterEach(() => {
  lockVault()
  vi.useRealTimers()
})

it('stays open while somebody uses the page, and locks a quarter of an hour later', () => {
  vi.advanceTimersByTime(14 * 60_000)
  window.dispatchEvent(new Event('keydown'))
  vi.advanceTimersByTime(14 * 60_000)
  expect(getOpenVault()).toBeDefined()
  vi.advanceTimersByTime(75_000)
  expect(getOpenVault()).toBeUndefined()
})

it('is locked by the first touch after the machine has slept', () => {
  vi.setSystemTime(Date.now() + 3_600_000)
  window.dispatchEvent(new Event('pointerdown'))
  expect(getOpenVault()).toBeUndefined()
})

it('does not outlive the page or the workspace, and takes no keys that were opened for it before', () => {
  const before = getOpenVault()!
  setOmnarSession(session('nordhem'))
  expect(getOpenVault()).toBeUndefined()
  setOmnarSession(session('halden'))
  openVault({ ...maya, privateKey: {} as CryptoKey })
  keepCollectionKeys(before, new Map([['studio', { key: null, version: 1, wrapped: '' }]]))
  expect(getOpenVault()?.keys.size).toBe(0)
  window.dispatchEvent(new Event('pagehide'))
  expect(getOpenVault()).toBeUndefined()
})
