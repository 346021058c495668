import { QueryObserver } from '@tanstack/react-query'
import { expect, it, vi } from 'vitest'
import { queryClient } from './queryClient'

it('reads again what changed while it was read for the first time', async () => {
  const answers: ((names: string[]) => void)[] = []
  const queryFn = () => new Promise<string[]>((resolve) => void answers.push(resolve))
  const list = new QueryObserver(queryClient, { queryKey: ['names'], queryFn })
  const stop = list.subscribe(() => undefined)
  await queryClient.invalidateQueries({ queryKey: ['other'] })
  void queryClient.invalidateQueries({ queryKey: ['names'] })
  answers[0]?.(['Ana'])
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  answers[1]?.(['Ana', 'Bo'])
  await vi.waitFor(() => expect(list.getCurrentResult()).toMatchObject({ data: ['Ana', 'Bo'], fetchStatus: 'idle' }))
  expect(answers).toHaveLength(2)
  stop()
})
