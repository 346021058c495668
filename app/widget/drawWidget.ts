import type { WidgetAgent, WidgetBranding } from '~/packages/core/webchat/widgetClient'
import { widgetStyles } from './widgetStyles'
import { inWordsOfSite as words } from './words'

export type Speaker = 'user' | 'assistant' | 'agent' | 'system'

type Acts = {
  /** It fills its page, and never closes. */
  isPage: boolean
  onSend: (text: string) => void
  onOpen: () => void
  onClose: () => void
  onPerson: () => Promise<void>
  /** Absent where nothing can be read aloud. */
  onSpeak?: (text: string) => Promise<{ ok: true; blob: Blob } | { ok: false; error: string }>
}

const icons = {
  chat: 'M21 12a8 8 0 0 1-8 8H4l2-3a8 8 0 1 1 15-5z',
  close: 'M6 6l12 12M18 6L6 18',
  send: 'M4 12l16-8-6 16-3-7z',
}

function make<Name extends keyof HTMLElementTagNameMap>(
  name: Name,
  values: Partial<HTMLElementTagNameMap[Name]> = {},
  ...children: (Node | string)[]
): HTMLElementTagNameMap[Name] {
  const element = Object.assign(document.createElement(name), values)
  element.append(...children)
  return element
}

function icon(path: string): SVGElement {
  const drawn = document.createElementNS('http://www.w3.org/2000/svg', 'svg')
  drawn.setAttribute('viewBox', '0 0 24 24')
  drawn.setAttribute('aria-hidden', 'true')
  const line = document.createElementNS('http://www.w3.org/2000/svg', 'path')
  line.setAttribute('d', path)
  drawn.append(line)
  return drawn
}

/** Black or white, whichever is read better on a colour; undefined for what is none. */
function readableOn(color: string): string | undefined {
  const [, red = '', green = '', blue = ''] = /^#([\da-f]{2})([\da-f]{2})([\da-f]{2})/i.exec(color) ?? []
  if (!blue) return undefined
  const [r = 0, g = 0, b = 0] = [red, green, blue].map((part) => (Number.parseInt(part, 16) / 255) ** 2.2)
  return 0.2126 * r + 0.7152 * g + 0.0722 * b > 0.18 ? '#121a2b' : '#ffffff'
}

/** Reads an answer aloud. */
function aloud(text: string, onSpeak: NonNullable<Acts['onSpeak']>): HTMLButtonElement {
  const button = make('button', { type: 'button', className: 'aloud' }, words('Read aloud'))
  button.onclick = async () => {
    button.disabled = true
    const sound = await onSpeak(text)
    button.disabled = false
    if (!sound.ok) {
      button.textContent = words('This could not be read aloud')
      return
    }
    const address = URL.createObjectURL(sound.blob)
    const player = new Audio(address)
    player.onended = () => URL.revokeObjectURL(address)
    await player.play().catch(() => undefined)
  }
  return button
}

/** Name and face of whoever writes. */
function nameOf(agent: WidgetAgent | undefined): HTMLElement {
  const line = make('b', {}, agent?.name ?? words('A colleague'))
  if (/^(https?:\/\/|data:image\/)/.test(agent?.picture ?? ''))
    line.prepend(make('img', { alt: '', src: agent!.picture! }))
  return line
}

/** The button at the end of the page, and the panel that it opens. */
export function drawWidget(acts: Acts) {
  const host = make('div', { id: 'ai-chat-widget', className: acts.isPage ? 'page' : '' })
  const root = host.attachShadow({ mode: 'open' })
  const sheet = new CSSStyleSheet()
  sheet.replaceSync(widgetStyles)
  root.adoptedStyleSheets = [sheet]
  if (getComputedStyle(document.documentElement).direction === 'rtl') host.dir = 'rtl'

  const logo = make('img', { alt: '', hidden: true })
  const name = make('strong')
  const leave = make('button', { type: 'button', ariaLabel: words('Close chat') }, icon(icons.close))
  const said = make('div', {
    className: 'said',
    role: 'log',
    ariaLive: 'polite',
    tabIndex: 0,
    ariaLabel: words('Conversation'),
  })
  const offer = make('button', { type: 'button', className: 'offer', hidden: true }, words('Talk to a person'))
  const field = make('textarea', {
    rows: 1,
    placeholder: words('Write a message'),
    ariaLabel: words('Message'),
    maxLength: 2000,
  })
  const submit = make('button', { type: 'submit', ariaLabel: words('Send'), disabled: true }, icon(icons.send))
  const form = make('form', {}, field, submit)
  const panel = make(
    'section',
    { className: 'panel', hidden: true, role: 'dialog' },
    make('header', {}, logo, name, leave),
    said,
    offer,
    form,
  )
  const news = make('span', { className: 'news', hidden: true })
  const launch = make('button', { type: 'button', className: 'launch', ariaExpanded: 'false' }, icon(icons.chat), news)
  root.append(panel, launch)
  document.body.append(host)

  const welcome = make('div', { className: 'assistant', hidden: true })
  const waiting = make('div', {
    className: 'assistant wait',
    hidden: true,
    ariaLabel: words('An answer is on its way'),
  })
  said.append(welcome, waiting)
  const isOpen = () => !panel.hidden
  const showLast = () => (said.scrollTop = said.scrollHeight)

  function open(): void {
    panel.hidden = false
    news.hidden = true
    launch.ariaExpanded = 'true'
    launch.ariaLabel = words('Close chat')
    showLast()
    field.focus()
    acts.onOpen()
  }
  function close(): void {
    if (!isOpen() || acts.isPage) return
    panel.hidden = true
    launch.ariaExpanded = 'false'
    launch.ariaLabel = words('Open chat')
    launch.focus()
    acts.onClose()
  }
  launch.ariaLabel = words('Open chat')
  launch.onclick = () => (isOpen() ? close() : open())
  leave.onclick = close
  panel.onkeydown = (event) => {
    // Keys of the website rest while somebody writes here.
    event.stopPropagation()
    if (event.key === 'Escape') close()
  }
  const grow = () => {
    submit.disabled = !field.value.trim() || field.disabled
    field.style.height = '44px'
    field.style.height = `${Math.min(field.scrollHeight + 2, 120)}px`
  }
  field.oninput = grow
  field.onkeydown = (event) => {
    if (event.key !== 'Enter' || event.shiftKey || event.isComposing) return
    event.preventDefault()
    form.requestSubmit()
  }
  form.onsubmit = (event) => {
    event.preventDefault()
    const text = field.value.trim()
    if (!text || submit.disabled || !waiting.hidden) return
    field.value = ''
    grow()
    acts.onSend(text)
  }
  offer.onclick = () => {
    offer.hidden = true
    void acts.onPerson()
  }

  return {
    open,
    close,
    isOpen,
    /** Shows a line, and answers what takes it away again. */
    add(speaker: Speaker, english: string, agent?: WidgetAgent): () => void {
      const text = speaker === 'user' || speaker === 'agent' ? english : words(english)
      const line = make('div', { className: speaker }, ...(speaker === 'agent' ? [nameOf(agent)] : []), text)
      if (acts.onSpeak && speaker === 'assistant') line.append(aloud(text, acts.onSpeak))
      waiting.before(line)
      if (!isOpen() && speaker === 'agent') news.hidden = false
      showLast()
      return () => line.remove()
    },
    wait(isOn: boolean): void {
      waiting.hidden = !isOn
      showLast()
      if (!isOn && isOpen()) field.focus()
    },
    /** A message that did not arrive stands in the field again. */
    giveBack(text: string): void {
      if (!field.value) field.value = text
      grow()
    },
    offerPerson: (isThere: boolean) => void (offer.hidden = !isThere),
    disable(why: string): void {
      field.disabled = submit.disabled = true
      field.placeholder = words(why)
      offer.hidden = true
      said.append(make('div', { className: 'system' }, words(why)))
      showLast()
    },
    look(branding: WidgetBranding): void {
      const color = readableOn(branding.primaryColor) ? branding.primaryColor : '#6366f1'
      host.style.setProperty('--main', color)
      host.style.setProperty('--on-main', readableOn(color)!)
      name.textContent = panel.ariaLabel = branding.name
      logo.hidden = !/^(https?:\/\/|data:image\/)/.test(branding.logoUrl ?? '')
      if (!logo.hidden) logo.src = branding.logoUrl!
      welcome.textContent = branding.welcomeMessage || words('Hello! How can I help you?')
      welcome.hidden = false
    },
  }
}
