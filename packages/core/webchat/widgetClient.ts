/** Where a chat on a website finds its answers, and in whose name it asks. */
export type WidgetClientConfig = {
  /** The whole address of `webchat-ai`. */
  apiUrl: string
  anonKey: string
  workspaceId: string
  botId?: string
  siteToken?: string
  /** Of the website; else that of the browser. */
  language?: string
  visitorContext?: object
}

export type ChatMessage = { role: 'user' | 'assistant' | 'system'; content: string }
/** Who has taken over. */
export type WidgetAgent = { name: string; picture: string | null }
export type WidgetReply = { content: string; timestamp: string; agent?: WidgetAgent }
export type WidgetBranding = {
  primaryColor: string
  accentColor: string | null
  name: string
  logoUrl: string | null
  welcomeMessage: string | null
}

/** What `webchat-ai` may answer. */
export type WidgetAnswer = {
  reply?: string
  conversationId?: string
  error?: string
  humanTakeover?: boolean
  status?: string
  farewellMessage?: string
  replies?: WidgetReply[]
  _adminError?: string
  _humanAvailable?: boolean
  _widgetDisabled?: boolean
  _branding?: WidgetBranding
  _speech?: boolean
  _words?: Record<string, string>
}

type Result = { data: WidgetAnswer | null; error: string | null; status: number }

const seconds = 1000
const requestTime = 40 * seconds
const pollInterval = 3 * seconds
const watchInterval = 20 * seconds
const failuresInARow = 5

const headersOf = ({ anonKey, language }: WidgetClientConfig) => ({
  'Content-Type': 'application/json',
  ...(language && { 'Accept-Language': language }),
  apikey: anonKey,
  Authorization: `Bearer ${anonKey}`,
})

const wordsOf = (error: unknown) => (error instanceof Error && error.message) || 'Network error'

/** Pictures of ours are stored without a host, and the chat stands on another one. */
function withWholeAddresses(answer: WidgetAnswer, { apiUrl }: WidgetClientConfig): WidgetAnswer {
  const whole = (address: string | null) =>
    address && URL.canParse(address, apiUrl) ? new URL(address, apiUrl).href : address
  const { _branding: look, replies } = answer
  return {
    ...answer,
    ...(look && { _branding: { ...look, logoUrl: whole(look.logoUrl) } }),
    ...(replies && {
      replies: replies.map((reply) =>
        reply.agent ? { ...reply, agent: { ...reply.agent, picture: whole(reply.agent.picture) } } : reply,
      ),
    }),
  }
}

/** Asks the chat service. It never throws: what went wrong comes back in words, with the status. */
export async function postWidgetRequest(
  config: WidgetClientConfig,
  body: object,
  time: number = requestTime,
): Promise<Result> {
  const control = new AbortController()
  const timer = setTimeout(() => control.abort(), time)
  try {
    const answer = await fetch(config.apiUrl, {
      method: 'POST',
      credentials: 'omit',
      headers: headersOf(config),
      body: JSON.stringify(body),
      signal: control.signal,
    })
    const read: WidgetAnswer = await answer.json()
    const data = withWholeAddresses(read, config)
    return { data, error: answer.ok ? null : data.error || `HTTP ${answer.status}`, status: answer.status }
  } catch (error) {
    return { data: null, error: wordsOf(error), status: control.signal.aborted ? 408 : 0 }
  } finally {
    clearTimeout(timer)
  }
}

/** The end of what was said: all of it would not fit into a request. */
const sentOf = (history: ChatMessage[]) =>
  history
    .filter(({ role }) => role !== 'system')
    .slice(-30)
    .map(({ role, content }) => ({ role, content: content.slice(0, 2000) }))

/** Says something in a conversation, or begins one without an id. */
export async function sendWidgetMessage(
  config: WidgetClientConfig,
  conversationId: string | undefined,
  history: ChatMessage[],
): Promise<WidgetAnswer> {
  const { workspaceId, botId, siteToken, visitorContext } = config
  const body = { workspaceId, botId, siteToken, conversationId, messages: sentOf(history), visitorContext }
  const { data, error } = await postWidgetRequest(config, body)
  const problem = data?.error || error
  if (!problem) return data ?? {}
  if (data?.reply) return { ...data, error: data._adminError || problem }
  return { error: problem, _humanAvailable: data?._humanAvailable }
}

/** What a visitor is told where the chat does not open. */
function visitorWords(error: string, status: number): string {
  if (status === 429 || error.includes('Rate limit')) return 'Too many messages. Please wait a moment.'
  if (status === 403) return 'This chat is not available on this website.'
  return 'The chat can’t be reached right now.'
}

export type Validation =
  | {
      valid: true
      humanAvailable?: boolean
      branding?: WidgetBranding
      canSpeak?: boolean
      /** What the chat says by itself, by the English words. */
      words?: Record<string, string>
    }
  | { valid: false; error: string; errorStatus?: number; widgetDisabled?: true }

/** Whether the chat may open on this website, and how it looks. */
export async function validateWidget(config: WidgetClientConfig): Promise<Validation> {
  const { workspaceId, siteToken } = config
  const { data, error, status } = await postWidgetRequest(config, {
    workspaceId,
    siteToken,
    messages: [],
    validateOnly: true,
  })
  const problem = error || data?.error
  if (problem) return { valid: false, error: visitorWords(problem, status), errorStatus: status }
  if (data?._widgetDisabled) return { valid: false, error: 'Chat disabled by workspace admin.', widgetDisabled: true }
  return {
    valid: true,
    humanAvailable: data?._humanAvailable,
    branding: data?._branding,
    canSpeak: data?._speech,
    words: data?._words,
  }
}

type PollerCallbacks = {
  onReplies: (replies: WidgetReply[]) => void
  onAIResumed: () => void
  onCompleted: (farewellMessage?: string) => void
  onConnectionLost: () => void
}

/** Brings what colleagues write. `onlyNew` keeps the replies that were not shown yet. */
export function createReplyPoller(
  config: WidgetClientConfig,
  callbacks: PollerCallbacks,
  onlyNew: (replies: WidgetReply[]) => WidgetReply[],
) {
  let timer: ReturnType<typeof setInterval> | undefined
  let failures = 0
  const stop = () => {
    clearInterval(timer)
    timer = undefined
  }
  async function poll(conversationId: string): Promise<void> {
    const asked = timer
    const { workspaceId, siteToken } = config
    const body = { workspaceId, siteToken, conversationId, pollReplies: true }
    const { data, error } = await postWidgetRequest(config, body)
    // It was stopped meanwhile, or began anew.
    if (!asked || asked !== timer) return
    if (error || !data) {
      failures += 1
      if (failures < failuresInARow) return
      stop()
      callbacks.onConnectionLost()
      return
    }
    failures = 0
    const replies = onlyNew(data.replies ?? [])
    if (replies.length > 0) callbacks.onReplies(replies)
    if (data.humanTakeover === false) {
      stop()
      callbacks.onAIResumed()
    }
    if (data.status === 'completed') {
      stop()
      callbacks.onCompleted(data.farewellMessage)
    }
  }
  return {
    start(conversationId: string) {
      if (timer) return
      failures = 0
      timer = setInterval(() => void poll(conversationId), pollInterval)
    },
    stop,
    cleanup: stop,
  }
}

type WatcherCallbacks = { onDisabled: () => void; onBranding: (branding: WidgetBranding) => void }

/** Notices that the chat was switched off, or looks different now. Once stopped it never goes on. */
export function createWidgetWatcher(
  config: WidgetClientConfig,
  callbacks: WatcherCallbacks,
  interval: number = watchInterval,
  initial?: WidgetBranding,
) {
  let seen = initial && JSON.stringify(initial)
  let timer: ReturnType<typeof setInterval> | undefined
  let isStopped = false
  const stop = () => {
    isStopped = true
    clearInterval(timer)
  }
  async function check(): Promise<void> {
    if (isStopped || document.hidden) return
    const answer = await validateWidget(config)
    if (isStopped) return
    if (!answer.valid) {
      if (!answer.widgetDisabled) return
      stop()
      callbacks.onDisabled()
      return
    }
    const now = answer.branding && JSON.stringify(answer.branding)
    if (!answer.branding || now === seen) return
    seen = now
    callbacks.onBranding(answer.branding)
  }
  return {
    start() {
      if (!timer && !isStopped) timer = setInterval(() => void check(), interval)
    },
    stop,
  }
}

/** An answer as sound. */
export async function fetchWidgetSpeech(
  config: WidgetClientConfig,
  text: string,
): Promise<{ ok: true; blob: Blob } | { ok: false; error: string }> {
  const { workspaceId, botId, siteToken, apiUrl } = config
  try {
    const answer = await fetch(apiUrl.replace(/webchat-ai$/, 'webchat-speech'), {
      method: 'POST',
      credentials: 'omit',
      headers: headersOf(config),
      body: JSON.stringify({ workspaceId, botId, siteToken, text }),
    })
    if (answer.ok) return { ok: true, blob: new Blob([await answer.arrayBuffer()], { type: 'audio/mpeg' }) }
    const said: WidgetAnswer = await answer.json().catch(() => ({}))
    return { ok: false, error: said.error || `HTTP ${answer.status}` }
  } catch (error) {
    return { ok: false, error: wordsOf(error) }
  }
}
