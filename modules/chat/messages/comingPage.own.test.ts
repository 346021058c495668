import { QueryClient } from '@tanstack/react-query'
import { expect, it } from 'vitest'
import { normalizeChatMessage, type Loaded } from './chatMessage'
import { messagesKey, showMessages } from './messagesData'

it('shows what was said while the first page of a conversation was on its way', async () => {
  const queryClient = new QueryClient()
  let arrive = (_page: Loaded) => {}
  const queryKey = messagesKey('general')
  const page = queryClient.fetchQuery({ queryKey, queryFn: () => new Promise<Loaded>((done) => (arrive = done)) })
  const said = normalizeChatMessage({ id: 'm1', channel_id: 'general', content: 'The kiln is free' })
  showMessages(queryClient, [said])
  arrive({ messages: [], hasOlder: false, hasNewer: false })
  await page
  await expect.poll(() => queryClient.getQueryData<Loaded>(queryKey)?.messages).toEqual([said])
})
