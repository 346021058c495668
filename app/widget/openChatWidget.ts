import {
  createReplyPoller,
  createWidgetWatcher,
  fetchWidgetSpeech,
  postWidgetRequest,
  sendWidgetMessage,
  validateWidget,
  type ChatMessage,
  type WidgetAgent,
  type WidgetBranding,
  type WidgetClientConfig,
  type WidgetReply,
} from '~/packages/core/webchat/widgetClient'
import { drawWidget, type Speaker } from './drawWidget'
import { learnWords } from './words'

export type WidgetLook = WidgetBranding
export type ChatWidget = { open: () => void; close: () => void }

const notSent = 'Your message could not be sent. Please try again.'

type Line = ChatMessage & { speaker: Speaker; agent?: WidgetAgent }
type Kept = {
  conversationId?: string
  lines: Line[]
  seen: string[]
  /** A colleague writes here, or was asked to: what they say shows on the closed button, too. */
  isAwaited?: boolean
}

/** An answer may come after a weekend. */
const keptFor = 7 * 24 * 3_600_000
/** How long a closed chat looks for answers that came while the visitor was away. */
const glance = 20_000

/** The conversation goes on from page to page of the website, and when its visitor comes back within a week. */
function keptIn(place: string) {
  return {
    read(): Kept {
      try {
        const { at, ...kept } = JSON.parse(localStorage.getItem(place) ?? '') as Kept & { at: number }
        if (at > Date.now() - keptFor) return kept
        localStorage.removeItem(place)
      } catch {
        // Nothing is kept, or nothing can be.
      }
      return { lines: [], seen: [] }
    },
    write(kept: Kept): void {
      try {
        localStorage.setItem(place, JSON.stringify({ ...kept, lines: kept.lines.slice(-60), at: Date.now() }))
      } catch {
        // Without storage the conversation ends with the page.
      }
    },
  }
}

/** Shows the chat on a website that may have it. Elsewhere nothing appears. */
export async function openChatWidget(
  config: WidgetClientConfig,
  given: WidgetLook,
  isPage = false,
): Promise<ChatWidget | undefined> {
  const answer = await validateWidget(config)
  if (!answer.valid) {
    console.warn(`[AI Chat Widget] ${answer.error}`)
    return undefined
  }
  learnWords(answer.words)
  const look = { ...given, ...answer.branding, welcomeMessage: answer.branding?.welcomeMessage ?? given.welcomeMessage }
  const store = keptIn(`ai-chat:${config.workspaceId}`)
  const kept = store.read()
  const { workspaceId, botId, siteToken, visitorContext } = config
  const tell = (event: string) =>
    postWidgetRequest(config, {
      workspaceId,
      botId,
      siteToken,
      visitorContext,
      event,
      conversationId: kept.conversationId,
    })
  let hasOpened = false
  let isBusy = false

  const view = drawWidget({
    isPage,
    onSend: (text) => void send(text),
    onOpen() {
      if (!hasOpened) void tell('widget_open')
      hasOpened = true
      follow()
    },
    onClose: () => kept.isAwaited || poller.stop(),
    async onPerson() {
      const { error } = await tell('person_wanted')
      if (error) {
        view.offerPerson(true)
        view.add('system', notSent)
        return
      }
      awaitColleague(true)
      say({ role: 'system', speaker: 'system', content: 'A colleague has been told. You can go on writing.' })
      follow()
    },
    onSpeak: answer.canSpeak ? (text) => fetchWidgetSpeech(config, text) : undefined,
  })
  view.look(look)

  function say(line: Line): () => void {
    kept.lines.push(line)
    store.write(kept)
    const takeAway = view.add(line.speaker, line.content, line.agent)
    return () => {
      kept.lines = kept.lines.filter((one) => one !== line)
      store.write(kept)
      takeAway()
    }
  }
  function awaitColleague(isAwaited: boolean): void {
    kept.isAwaited = isAwaited
    store.write(kept)
  }

  const onlyNew = (replies: WidgetReply[]) => replies.filter(({ timestamp }) => !kept.seen.includes(timestamp))
  const poller = createReplyPoller(
    config,
    {
      onReplies(replies) {
        kept.seen = [...kept.seen, ...replies.map(({ timestamp }) => timestamp)].slice(-200)
        for (const { content, agent } of replies) say({ role: 'assistant', speaker: 'agent', content, agent })
        awaitColleague(true)
      },
      onAIResumed() {
        awaitColleague(false)
        say({ role: 'system', speaker: 'system', content: 'The assistant answers again.' })
        follow()
      },
      onCompleted(farewell) {
        if (farewell) say({ role: 'system', speaker: 'system', content: farewell })
        kept.conversationId = undefined
        awaitColleague(false)
      },
      onConnectionLost: () => view.add('system', 'The connection was lost. New answers show once you write again.'),
    },
    onlyNew,
  )
  /** A colleague may write at any time. */
  function follow(): void {
    if (kept.conversationId && (view.isOpen() || kept.isAwaited) && !document.hidden) poller.start(kept.conversationId)
  }
  document.addEventListener('visibilitychange', () => (document.hidden ? poller.stop() : follow()))

  async function send(text: string): Promise<void> {
    if (isBusy) return
    isBusy = true
    const takeBack = say({ role: 'user', speaker: 'user', content: text })
    view.wait(true)
    const said = await sendWidgetMessage(config, kept.conversationId, kept.lines)
    isBusy = false
    view.wait(false)
    if (said._widgetDisabled) return view.disable('Chat disabled by workspace admin.')
    if (said.conversationId) kept.conversationId = said.conversationId
    store.write(kept)
    if (said.reply) say({ role: 'assistant', speaker: 'assistant', content: said.reply })
    else if (said.error) {
      takeBack()
      view.giveBack(text)
      // A new one begins where the old one was deleted.
      if (said.error.includes('no longer exists')) kept.conversationId = undefined
      view.add('system', /Rate limit|429/.test(said.error) ? 'Too many messages. Please wait a moment.' : notSent)
    }
    if (said.humanTakeover) awaitColleague(true)
    view.offerPerson(said._humanAvailable === true)
    follow()
    return undefined
  }

  for (const { speaker, content, agent } of kept.lines) view.add(speaker, content, agent)
  createWidgetWatcher(
    config,
    {
      onDisabled: () => {
        poller.stop()
        view.disable('Chat disabled by workspace admin.')
      },
      onBranding: view.look,
    },
    undefined,
    answer.branding,
  ).start()
  void tell('page_view')
  if (kept.conversationId) {
    poller.start(kept.conversationId)
    setTimeout(() => view.isOpen() || kept.isAwaited || poller.stop(), glance)
  }
  return { open: view.open, close: view.close }
}
