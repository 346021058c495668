import { expect, it } from 'vitest'
import { sendAds } from './sendAds'

it('sends ads to the boards that answer, and counts what the others missed', async () => {
  const boards = ['good', 'gone'].map((name) => ({ name, webhook_url: name }))
  const post = (address: string) => (address === 'gone' ? Promise.reject(new Error('gone')) : Promise.resolve(true))
  expect(await sendAds(boards, [{}, {}, {}], post)).toEqual({ sent: 3, failed: 3, failedBoards: ['gone'] })
})
