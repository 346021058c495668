import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { beforeEach, expect, it, vi } from 'vitest'
import '~/packages/core/translations'
import type { ComposedFile } from '~/shared/writing/composer/composedMail'
import type { MailStart } from './draftsData'
import { filesUnderWay, useDraftFiles } from './useDraftFiles'

const { attachFile, attachForwarded } = vi.hoisted(() => ({ attachFile: vi.fn(), attachForwarded: vi.fn() }))
vi.mock('./draftsData', () => ({ attachFile, attachForwarded, detachFile: vi.fn() }))
vi.mock('./queuedFiles', () => ({ dropQueuedFile: async () => false }))
beforeEach(() => void vi.resetAllMocks())

const client = new QueryClient()
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={client}>{children}</QueryClientProvider>
)
const queue = vi.fn(async () => undefined)
const empty = { to: '', cc: '', bcc: '', subject: '', quote: '', isUnsigned: false, isBegun: false, isUnsaved: false }
const open = (draftId: string, files: ComposedFile[] = [], forwards?: string) => {
  const start: MailStart = { ...empty, draftId, files, forwards }
  const options = { workspaceId: 'w', keepDraft: async () => undefined, queue }
  return renderHook(() => useDraftFiles(start, options), { wrapper })
}
const plan = new File(['Cone 6'], 'plan.txt')
const namesOf = (files: ComposedFile[]) => files.map(({ name }) => name)

it('sends a mail that was closed and opened again with the file that was still on its way', async () => {
  let arrive = () => undefined as void
  attachFile.mockReturnValue(new Promise<void>((resolve) => (arrive = resolve)))
  const first = open('closed')
  act(() => first.result.current.files.onAdd([plan]))
  first.unmount()
  const again = open('closed', filesUnderWay('closed'))
  expect(again.result.current.files.items).toMatchObject([{ name: 'plan.txt', isUploading: true }])
  let sent: ComposedFile[] | undefined
  const sending = again.result.current.whenKept().then((files) => (sent = files))
  await Promise.resolve()
  expect(sent).toBeUndefined()
  await act(async () => {
    arrive()
    await sending
  })
  expect(namesOf(sent ?? [])).toEqual(['plan.txt'])
  expect(again.result.current.files.items).toMatchObject([{ isUploading: false }])
})

it('keeps a file in this browser as soon as there is no connection for it', async () => {
  attachFile.mockRejectedValue(new TypeError('Failed to fetch'))
  const { result } = open('offline')
  await act(async () => {
    result.current.files.onAdd([plan])
    await result.current.whenKept()
  })
  expect(queue).toHaveBeenCalledWith({ id: result.current.files.items[0]?.id, file: plan })
  expect(filesUnderWay('offline')).toEqual([])
})

it('sends nothing without the files that it forwards, and asks for them again', async () => {
  attachForwarded.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  attachForwarded.mockResolvedValue([{ id: 'a', name: 'prices.csv', size: 9 }])
  const { result } = open('forward', [], 'message')
  await act(async () => {
    await expect(result.current.whenKept()).rejects.toThrow('Failed to fetch')
    expect(namesOf(await result.current.whenKept())).toEqual(['prices.csv'])
  })
  expect(result.current.forwards).toBeUndefined()
})
