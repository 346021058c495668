import { brandingOf } from '~/backend/functions/support/chat/admit'
import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { readMark } from '~/backend/server/links/marks'
import { html } from '~/backend/server/pages/html'
import { serverPage } from '~/backend/server/pages/serverPage'
import { findChatOfSite } from './sites/siteChat'

const look = `main { text-align: center; } main > svg { display: none; }`

/** The chat of a website on a page of its own: the pages of the site run no script, also none of ours. */
export default edgeFunction(async (call) => {
  const pass = new URL(call.request.url).searchParams.get('site')
  const siteId = readMark(call.backend.secrets, 'site chat', pass)
  const place = siteId && (await call.asService((sql) => findChatOfSite(sql, siteId)))
  if (!place) throw new FunctionProblem(404, 'This chat is closed at the moment')
  const options = { ...brandingOf(place), workspaceId: place.id, siteToken: pass }
  const begun = JSON.stringify([['init', options], ['open']]).replaceAll('<', '\\u003c')
  return serverPage(
    options.name,
    html`<h1>${options.name}</h1>
      <p class="soft">Write to us. We answer here</p>`,
    { isNarrow: true, styles: look, script: `window.aiChat = { q: ${begun} }`, scriptFile: '/chat-widget.js' },
  )
})
