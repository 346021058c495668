/** Where a page opens for whoever stands at `here`: a conversation stays in the window of the chat, all else is as everywhere. */
export function inSurface(path: string, here: string = location.pathname): string {
  const { pathname, searchParams } = new URL(path, 'https://page')
  const [, opened] = /^\/chat\/([\da-f-]{36})$/.exec(pathname) ?? []
  const channelId = opened ?? (pathname === '/catch-up' ? searchParams.get('channel') : null)
  if (here !== '/centre' || !channelId) return path
  // A reply names the message that it answers.
  const thread = searchParams.has('threadReply') ? searchParams.get('messageId') : null
  return `/centre?${new URLSearchParams({ channelId, ...(thread && { thread }) })}`
}
