/**
 * Builds the script that a website owner pastes into a page to load the chat. The values are
 * filtered, escaped by quoted and written as options of an init call, behind a small loader that
 * fetches the widget from the given host.
 */
export type SnippetValues = {
  workspaceId: string
  siteToken?: string | null
  welcomeMessage: string
  primaryColor: string
  accentColor?: string | null
  name: string
  logoUrl?: string | null
}

/**
 * The replacement runs in a single pass, so added backslashes are not escaped again. The text it's
 * <3 becomes 'it\'s \x3C3', which the browser reads back as the original.
 */
const signs: Record<string, string> = {
  '\\': '\\\\',
  "'": "\\'",
  '\n': '\\n',
  '\r': '\\r',
  '\u2028': '\\u2028',
  '\u2029': '\\u2029',
  '<': '\\x3C',
}

/** A text within a script in a page: nothing in it ends the text, the line or the script. */
const quoted = (text: string) => `'${text.replace(/[\\'\n\r\u2028\u2029<]/g, (sign) => signs[sign]!)}'`

/** What somebody pastes into their website for the chat to open there; empty without a workspace. */
export function buildWidgetSnippet(host: string, values: SnippetValues | undefined): string {
  if (!values?.workspaceId) return ''
  const { workspaceId, siteToken, welcomeMessage, primaryColor, accentColor, name, logoUrl } = values
  // These keys are written even when their value is empty, as an empty text; the others, such as a
  // null siteToken, are left out.
  const always = ['workspaceId', 'welcomeMessage', 'primaryColor', 'name']
  const options = Object.entries({ workspaceId, siteToken, welcomeMessage, primaryColor, accentColor, name, logoUrl })
    .filter(([key, value]) => value || always.includes(key))
    .map(([key, value]) => `  ${key}: ${quoted(value ?? '')}`)
  // The order within the script matters: the loader first defines aiChat as a stub that collects
  // calls in q, so the init call below it works before the widget has arrived. The widget itself
  // is requested once the page has loaded, or at once if it already has.
  return `<!-- AI Chat Widget -->
<script>
(function (w, d, s, o, f) {
  w['AIChatWidget'] = w['AIChatWidget'] || o;
  w[o] = w[o] || function () { (w[o].q = w[o].q || []).push(arguments); };
  function add() {
    var js = d.createElement(s), first = d.getElementsByTagName(s)[0];
    js.id = o; js.src = f; js.async = true;
    js.onerror = function () { console.warn('[AI Chat Widget] Failed to load from ' + f); };
    if (first && first.parentNode) first.parentNode.insertBefore(js, first);
    else (d.head || d.documentElement).appendChild(js);
  }
  if (d.readyState === 'complete') add(); else w.addEventListener('load', add);
})(window, document, 'script', 'aiChat', ${quoted(`${host}/chat-widget.js`)});
aiChat('init', {
${options.join(',\n')}
});
</script>`
}
