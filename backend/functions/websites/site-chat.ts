import { brandingOf } from '~/backend/functions/support/chat/admit'
import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { readMark } from '~/backend/server/links/marks'
import { html } from '~/backend/server/pages/html'
import { serverPage } from '~/backend/server/pages/serverPage'
import { shopWords } from '~/packages/core/storefront/shopWords'
import { languageOfVisitor } from './sites/languageOfVisitor'
import { findChatOfSite } from './sites/siteChat'

/** The chat of a website on a page of its own: the pages of the site run no script, also none of ours. */
export default edgeFunction(async (call) => {
  const pass = new URL(call.request.url).searchParams.get('site')
  const siteId = readMark(call.backend.secrets, 'site chat', pass)
  const place = siteId ? await call.asService((sql) => findChatOfSite(sql, siteId)) : undefined
  const language = languageOfVisitor(place?.language ?? 'en', call.request.headers.get('accept-language'))
  const say = shopWords(language)
  if (!place?.is_open) {
    return serverPage(say('chat'), html`<h1>${say('chatClosed')}</h1>`, { isNarrow: true, status: 404 })
  }
  const options = { ...brandingOf(place), workspaceId: place.id, siteToken: pass, isPage: true }
  const begun = JSON.stringify([['init', options], ['open']]).replaceAll('<', '\\u003c')
  return serverPage(options.name, html``, {
    language,
    styles: 'main { display: none; }',
    script: `window.aiChat = { q: ${begun} }`,
    scriptFile: '/chat-widget.js',
  })
})
