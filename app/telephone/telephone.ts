import { announceRecording } from '~/shared/recording/announceRecording'
import { PhoneLine, type PhoneSeat } from '~/modules/phones/services/phone/PhoneLine'
import { recordSound } from '~/modules/phones/services/phone/recordSound'
import { startRingtone, stopRingtone } from '~/modules/phones/services/phone/ringtone'
import type { UnitAnswer } from '~/modules/meetings/services/media/SfuConnection'
import { normalizeDialNumber } from '~/packages/core/phones/dialNumber'
import type { TelephoneLine, TelephoneText } from '~/packages/core/phones/telephoneLine'
import { playTone } from '~/shared/ui/playTone'

const own = normalizeDialNumber(new URLSearchParams(location.search).get('number'))
const box = document.querySelector('#telephone')!

async function post<Answer>(name: string, body: object | Blob, pass?: string, query = ''): Promise<Answer> {
  const answer = await fetch(`/functions/v1/${name}${query}`, {
    method: 'POST',
    headers: {
      'content-type': body instanceof Blob ? body.type : 'application/json',
      ...(pass && { authorization: `Bearer ${pass}` }),
    },
    body: body instanceof Blob ? body : JSON.stringify(body),
  })
  const said = await answer.json()
  if (!answer.ok) throw new Error(said.error ?? 'The server gave no answer')
  return said as Answer
}
const ask = <Answer>(body: object) => post<Answer>('local-telephone', { number: own, ...body })

type Talk = { callId: string; line: PhoneLine; isAnnounced?: boolean }
let talk: Talk | undefined
let message: { callId: string; stop: ReturnType<typeof recordSound>; microphone: MediaStreamTrack } | undefined
/** Calls whose end was seen, or that somebody else has answered. */
const done = new Set<string>()
let problem = ''
let numbers: { number: string; company: string; person: string }[] = []
let texts: TelephoneText[] = []

const takeMicrophone = async () => (await navigator.mediaDevices.getUserMedia({ audio: true })).getAudioTracks()[0]!

/** What cannot be done is said on the page. */
const attempt = (act: () => Promise<unknown>) => () => {
  problem = ''
  act()
    .catch((error: unknown) => {
      const isRefused = error instanceof DOMException && error.name === 'NotAllowedError'
      problem = isRefused
        ? 'Allow this page to use the microphone, then try again'
        : String(error).replace(/^Error: /, '')
    })
    .finally(() => void look())
}

async function talkOn(begin: (microphone: MediaStreamTrack) => Promise<{ callId: string; seat: PhoneSeat }>) {
  const microphone = await takeMicrophone()
  try {
    const { callId, seat } = await begin(microphone)
    const line = new PhoneLine(seat, microphone, (question) =>
      post<UnitAnswer>('cloudflare-media-proxy', question, seat.token),
    )
    talk = { callId, line }
    await line.open()
  } catch (error) {
    microphone.stop()
    throw error
  }
}

async function leaveMessage(callId: string) {
  playTone(1, { type: 'sine', frequencies: [1000], duration: 0.6 })
  await new Promise((resolve) => setTimeout(resolve, 700))
  const microphone = await takeMicrophone()
  message = { callId, microphone, stop: recordSound(new MediaStream([microphone])) }
}

async function sendMessage() {
  if (!message) return
  const { callId, stop, microphone } = message
  message = undefined
  const { file, seconds } = await stop()
  microphone.stop()
  done.add(callId)
  await post('local-telephone', file, undefined, `?message=${callId}&seconds=${seconds.toFixed(1)}`)
}

const endWords: Partial<Record<string, string>> = {
  no_answer: 'Nobody answered',
  declined: 'The call was declined',
  busy: 'The line is busy',
}

// What the page shows

function make<Name extends keyof HTMLElementTagNameMap>(
  name: Name,
  values: Partial<HTMLElementTagNameMap[Name]>,
  ...children: (Node | string)[]
): HTMLElementTagNameMap[Name] {
  const element = Object.assign(document.createElement(name), values)
  element.append(...children)
  return element
}
const button = (words: string, act: () => Promise<unknown>, look = '') =>
  make('button', { type: 'button', className: `button ${look}`, onclick: attempt(act) }, words)
const actions = (...buttons: Node[]) => make('div', { className: 'actions' }, ...buttons)
const clock = (seconds: number) => `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`

function drawCall(line: TelephoneLine): Node[] {
  const { callId, company, number, status, keys, greeting } = line
  const who = make('h1', {}, company)
  const hangUp = button('Hang up', () => ask({ action: 'hang-up', callId }), 'red')
  if (status === 'ringing' && line.isIncoming)
    return [
      make('p', { className: 'soft' }, `Calls you from ${number}`),
      who,
      actions(
        button('Decline', () => ask({ action: 'decline', callId }), 'red'),
        button('Answer', () => talkOn(() => ask({ action: 'answer', callId }))),
      ),
    ]
  if (status === 'ringing')
    return [
      make('p', { className: 'soft' }, `Calling ${number}`),
      who,
      ...(greeting ? [make('p', {}, `“${greeting}”`)] : []),
      actions(hangUp),
    ]
  if (status === 'in-progress')
    return [
      make('p', { className: 'soft state' }, `On the phone ${clock(line.seconds ?? 0)}`),
      who,
      ...(line.isRecorded ? [make('p', { className: 'soft' }, 'This call is recorded')] : []),
      ...(keys ? [make('p', { className: 'soft' }, 'Keys pressed'), make('p', { className: 'keys' }, keys)] : []),
      actions(hangUp),
    ]
  if (message?.callId === callId)
    return [
      make('p', { className: 'soft' }, 'Speak after the tone'),
      who,
      actions(button('Hang up and send', sendMessage, 'red')),
    ]
  return [
    make('p', { className: 'soft' }, endWords[status] ?? 'The call has ended'),
    who,
    actions(
      button('Close', async () => done.add(callId), 'quiet'),
      ...(line.takesMessage ? [button('Leave a message', () => leaveMessage(callId))] : []),
    ),
  ]
}

/** It is made once: new texts arrive while somebody writes. */
const textTo = make('select', {})
const textWords = make('textarea', { rows: 2, required: true })
const textForm = make('form', {}, make('label', {}, 'To', textTo), make('label', {}, 'Text', textWords), make('br', {}))
textForm.append(make('button', { className: 'button' }, 'Send text'))
textForm.onsubmit = (event) => {
  event.preventDefault()
  attempt(async () => {
    await ask({ action: 'text', to: textTo.value, text: textWords.value })
    textWords.value = ''
  })()
}

function drawTexts(): Node[] {
  if (textTo.length !== numbers.length)
    textTo.replaceChildren(
      ...numbers.map(({ number, company }) => make('option', { value: number }, `${company}, ${number}`)),
    )
  return [
    make('h2', {}, 'Texts'),
    ...texts
      .toReversed()
      .map(({ isOwn, text }) => make('p', { className: isOwn ? 'soft' : '' }, `${isOwn ? 'You: ' : ''}${text}`)),
    textForm,
  ]
}

function drawIdle(): Node[] {
  const field = make('input', { type: 'tel', autocomplete: 'off' })
  const call = (to: string) => talkOn(() => ask({ action: 'call', to }))
  const form = make('form', {}, make('label', {}, 'Another number', field))
  form.onsubmit = (event) => {
    event.preventDefault()
    attempt(() => call(field.value))()
  }
  return [
    make('p', { className: 'soft' }, 'This telephone is'),
    make('h1', {}, make('bdi', {}, own)),
    make('p', { className: 'soft' }, 'It rings when somebody calls it from a workspace. Leave this page open.'),
    make('h2', {}, 'Call a workspace'),
    make(
      'div',
      {},
      ...numbers.map(({ number, company, person }) =>
        make(
          'div',
          { className: 'row' },
          make('span', {}, `${company}, ${person}`, make('br', {}), make('span', { className: 'faint' }, number)),
          button('Call', () => call(number)),
        ),
      ),
    ),
    form,
    ...drawTexts(),
  ]
}

function drawStart(): Node[] {
  const field = make('input', { type: 'tel', name: 'number', required: true, placeholder: '+46 70 174 06 10' })
  return [
    make('h1', {}, 'Telephone'),
    make('p', { className: 'soft' }, 'Open the telephone of a customer. Calls stay on this machine.'),
    make(
      'form',
      {},
      make('label', {}, 'Number, with its country', field),
      make('br', {}),
      make('button', { className: 'button' }, 'Open telephone'),
    ),
  ]
}

let drawn = ''
function draw(line: TelephoneLine | null): void {
  // What somebody types or is about to press stays where it is.
  const key = JSON.stringify([line, message?.callId, numbers.length, texts[0]?.id, problem])
  if (key === drawn) return
  drawn = key
  const active = document.activeElement
  const focused = active?.textContent
  const alert = problem && make('p', { role: 'alert' }, problem)
  box.replaceChildren(...(own ? (line ? drawCall(line) : drawIdle()) : drawStart()), ...(alert ? [alert] : []))
  if (active === textWords) textWords.focus()
  for (const one of box.querySelectorAll('button')) if (one.textContent === focused) one.focus()
}

function follow(line: TelephoneLine | null): void {
  if (line?.status === 'ringing') startRingtone()
  else stopRingtone()
  const isTalking = line?.callId === talk?.callId && (line?.status === 'in-progress' || line?.status === 'ringing')
  if (talk && !isTalking) {
    talk.line.close()
    talk = undefined
  }
  if (!talk || line?.status !== 'in-progress') return
  if (line.otherSeat && line.otherSession) void talk.line.hear({ seatId: line.otherSeat, sessionId: line.otherSession })
  if (line.isRecorded && !talk.isAnnounced) {
    talk.isAnnounced = true
    void announceRecording('This call is recorded')
  }
}

/** Asks how things stand, which also says that this telephone is there. */
async function look(wait = 0): Promise<boolean> {
  try {
    const found = await ask<{ line: TelephoneLine | null; texts: TelephoneText[] }>({ action: 'line', wait })
    const { line } = found
    texts = found.texts
    const isOver = line && line.status !== 'ringing' && line.status !== 'in-progress'
    const shown = line && !(isOver && done.has(line.callId)) ? line : null
    follow(shown)
    draw(shown)
    return true
  } catch {
    return false
  }
}

if (own) {
  document.title = own
  void ask<{ numbers: typeof numbers }>({ action: 'numbers' }).then((found) => {
    numbers = found.numbers
    void look()
  })
  // The server waits between two looks: browsers slow the clocks of pages down that nobody sees, and it would not ring there.
  const goOn = () => void look(700).then((isThere) => (isThere ? goOn() : setTimeout(goOn, 2000)))
  goOn()
} else draw(null)
