import type { WidgetClientConfig } from '~/packages/core/webchat/widgetClient'
import { openChatWidget, type ChatWidget, type WidgetLook } from './openChatWidget'

/** What a website says in `aiChat('init', …)`. */
type InitOptions = Partial<WidgetLook> & {
  workspaceId?: string
  botId?: string
  siteToken?: string
  /** Nothing else stands on its page. */
  isPage?: boolean
}
type Call = ArrayLike<unknown>
type Queue = ((...call: unknown[]) => void) & { q?: Call[] }

const names: { [name: string]: unknown } = window as never
const queueName = typeof names.AIChatWidget === 'string' ? names.AIChatWidget : 'aiChat'
const before = names[queueName] as Queue | undefined

const own = document.currentScript ?? document.getElementById('aiChat')
const home = own instanceof HTMLScriptElement && own.src ? new URL(own.src).origin : location.origin
const backend = String(import.meta.env.VITE_BACKEND_URL || home)

/** Only a name of this browser: it tells visits of the same person from others. */
function visitorId(): string | undefined {
  try {
    const known = localStorage.getItem('ai-chat-visitor') ?? crypto.randomUUID()
    localStorage.setItem('ai-chat-visitor', known)
    return known
  } catch {
    return undefined
  }
}

let widget: Promise<ChatWidget | undefined> | undefined

function begin({ workspaceId, botId, siteToken, isPage = false, ...look }: InitOptions): void {
  if (widget || !workspaceId) return
  const config: WidgetClientConfig = {
    apiUrl: `${backend}/functions/v1/webchat-ai`,
    anonKey: String(import.meta.env.VITE_BACKEND_KEY || 'sb_publishable_local'),
    workspaceId,
    botId,
    siteToken,
    language: document.documentElement.lang.replace('_', '-'),
    visitorContext: {
      visitorId: visitorId(),
      pageUrl: location.origin + location.pathname,
      utmSource: new URLSearchParams(location.search).get('utm_source') ?? undefined,
    },
  }
  const given = {
    primaryColor: look.primaryColor || '#6366f1',
    accentColor: look.accentColor || null,
    name: look.name || 'AI Assistant',
    logoUrl: look.logoUrl || null,
    welcomeMessage: look.welcomeMessage || null,
  }
  widget = openChatWidget(config, given, isPage)
}

function take(call: Call): void {
  const [name, options] = Array.from(call)
  if (name === 'init') begin(Object(options))
  if (name === 'open') void widget?.then((chat) => chat?.open())
  if (name === 'close') void widget?.then((chat) => chat?.close())
}

function start(): void {
  names[queueName] = (...call: unknown[]) => take(call)
  for (const call of before?.q ?? []) take(call)
}

// The website comes first.
if (document.readyState === 'complete') start()
else addEventListener('load', start)
