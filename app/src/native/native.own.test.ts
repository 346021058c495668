import { renderHook } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { registerSaver } from '~/packages/core/boot/openWork'
import { useBackCloses } from '~/packages/core/boot/useBackCloses'
import { buildSettings } from '~/packages/core/buildSettings'
import { handleBackButton } from './backButton'
import { lockViewportZoom } from './lockViewportZoom'
import { signInOf } from './openedLinks'
import { shareHandlerFor } from './sharedFiles'

afterEach(() => document.body.replaceChildren())

it.each([
  [`${location.origin}/auth/callback?next=home#access_token=a&refresh_token=b`, '/auth/callback', 'b'],
  [`${buildSettings.appScheme}://auth/callback?refresh_token=b`, '/auth/callback', 'b'],
  [`${buildSettings.appScheme}:///callback?code=c`, '/callback', null],
  [`${location.origin}/auth/v1/verify?token=t&type=magiclink`, '/auth/v1/verify', null],
  ['https://other.example/auth/callback?refresh_token=b', undefined, undefined],
  [`${location.origin}/auth/confirm?token_hash=t`, undefined, undefined],
])('finds the sign-in in %s', (link, path, token) => {
  const found = signInOf(link)
  expect([found?.path, found?.query.get('refresh_token')]).toEqual([path, token])
})

it.each([
  ['image/png', 'png'],
  ['image/heic', 'any picture'],
  ['audio/mpeg', undefined],
])('hands a shared file (%s) to %s', (type, label) => {
  const handler = { route: '/create/editor?mode=import', import_type: 'image' } as const
  const handlers = [
    { ...handler, label: 'any picture', mime_type: 'image/*' },
    { ...handler, label: 'png', mime_type: 'image/png' },
  ]
  expect(shareHandlerFor(type, handlers)?.label).toBe(label)
})

it('saves an editor before the back button leaves it, and stays where that fails', async () => {
  const back = vi.spyOn(history, 'back').mockReturnValue()
  expect(handleBackButton()).toBe(false)
  history.replaceState({ idx: 2 }, '')
  const save = vi.fn(async () => undefined).mockRejectedValueOnce(new Error('The server is away'))
  const forget = registerSaver(save)
  expect(handleBackButton()).toBe(true)
  await vi.waitFor(() => expect(document.body.textContent).toContain('Your work could not be saved'))
  expect(back).not.toHaveBeenCalled()
  handleBackButton()
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce())
  forget()
})

it('closes what lies over the page first', () => {
  const dialog = document.createElement('div')
  dialog.setAttribute('role', 'dialog')
  dialog.dataset.state = 'open'
  document.body.append(dialog)
  const keys: string[] = []
  const hear = ({ key }: KeyboardEvent) => void keys.push(key)
  document.addEventListener('keydown', hear)
  expect([handleBackButton(), keys]).toEqual([true, ['Escape']])
  document.removeEventListener('keydown', hear)
})

it('closes what lies over the page without being a dialog, the latest first', () => {
  const closed: string[] = []
  const open = (name: string) => renderHook(() => useBackCloses(() => closed.push(name)))
  const [, help] = [open('mail'), open('help')]
  handleBackButton()
  help.unmount()
  handleBackButton()
  expect(closed).toEqual(['help', 'mail'])
})

it('keeps the page from being zoomed, without a second setting of the same', () => {
  document.head.innerHTML = '<meta name="viewport" content="width=device-width,, Maximum-Scale=2 ">'
  lockViewportZoom()
  expect(document.querySelector('meta')?.content).toBe('width=device-width, Maximum-Scale=2, user-scalable=no')
})
