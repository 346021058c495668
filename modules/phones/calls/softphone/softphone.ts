import type { CallTarget } from '~/modules/phones/services/calls/askedCall'
import { askToLeaveCall } from '~/modules/meetings/services/call/askToLeaveCall'
import { currentCall } from '~/modules/meetings/services/call/callState'
import { noteTelephoneCall } from '~/shared/recording/telephoneCall'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import type { Translate } from '~/packages/core/translations'
import { callFunction } from '~/packages/db/callFunction'
import { createObservable, useObservable } from '~/shared/editor/observable'
import { checkMicrophoneAccess } from './checkMicrophoneAccess'
import { friendlyCallError } from './friendlyCallError'
import { phoneIsHere } from './phoneIsHere'
import { leftTalkKey } from '~/packages/core/phones/leftTalk'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { readJson, tabText } from '~/packages/db/textStore'
import type { CallNews, LeftLine, Telephone } from './telephone'

export type IncomingRing = {
  callId: string
  workspaceId: string
  from: string
  contactId: string | null
  contactName: string | null
  company: string | null
}

/** A call of this page, from the press until somebody closes it. */
export type Talk = {
  callId: string
  workspaceId: string
  target: CallTarget
  company?: string | null
  phase: 'starting' | 'ringing' | 'talking' | 'over'
  /** When the other end answered, by the clock of this browser. */
  startedAt?: number
  seconds?: number
  isMuted: boolean
  isRecorded: boolean
  /** The backend has a record of it, to which notes belong. */
  isKnown?: boolean
  /** Why there was no talk, in words. */
  problem?: string
  /** It rang, and nobody came. */
  isUnanswered?: boolean
}

/** Somebody else of the group has taken the call that rang here. */
type TakenCall = { caller: string; by: string }

type State = {
  incomingRing?: IncomingRing
  takenCall?: TakenCall
  isDrawerOpen: boolean
  talk?: Talk
  numberId?: string
}

const softphone = createObservable<State>({ isDrawerOpen: false })
phoneIsHere.set(true)
const change = (part: Partial<State>) => {
  softphone.set({ ...softphone.get(), ...part })
  const { talk } = softphone.get()
  noteTelephoneCall(talk && isLive(talk) ? { name: talk.target.name || talk.target.phone, hangUp } : undefined)
}
const changeTalk = (part: Partial<Talk>) => {
  const { talk } = softphone.get()
  if (talk) change({ talk: { ...talk, ...part } })
}

export const openDrawer = (): void => change({ isDrawerOpen: true })
export const foldDrawer = (): void => change({ isDrawerOpen: false })
export const callFrom = (numberId: string): void => change({ numberId })

/** What the parts of the phone in the frame read. */
export type SoftphoneState = State & { openDrawer: () => void }
export const useSoftphone = (): SoftphoneState => ({ ...useObservable(softphone), openDrawer })

export const isLive = ({ phase }: Pick<Talk, 'phase'>): boolean => phase !== 'over'
export const isOnPhone = (): boolean => {
  const { talk } = softphone.get()
  return talk !== undefined && isLive(talk)
}

let telephone: Telephone | undefined

/** What carries the calls is fetched with the first one. */
async function openTelephone(t: Translate, workspaceId: string): Promise<Telephone> {
  if (telephone) return telephone
  const events = { onNews: (news: CallNews) => hear(t, news) }
  const telephony = await callFunction('telecom-voice-token', { workspaceId }, 'telephony')
  if (telephony === 'provider') {
    const { openProviderTelephone } = await import('./providerTelephone')
    return (telephone ??= openProviderTelephone(events))
  }
  const { openMachineTelephone } = await import('./machineTelephone')
  const words = { recorded: t('calls:phone.isRecorded', 'This call is recorded') }
  return (telephone ??= openMachineTelephone(words, events))
}

/** What the backend calls the end of a call, as the telephone would say it. */
const saidOf = (status: string) => (status === 'declined' ? 'call_rejected' : status.replace('-', '_'))

function hear(t: Translate, { callId, status, seconds, isRecorded }: CallNews): void {
  const { talk } = softphone.get()
  if (talk?.callId !== callId || !isLive(talk)) return
  if (status === 'ringing') return changeTalk({ phase: 'ringing' })
  if (status === 'in-progress') {
    const startedAt = talk.startedAt ?? Date.now() - (seconds ?? 0) * 1000
    return changeTalk({ phase: 'talking', startedAt, isRecorded })
  }
  const wasAnswered = talk.startedAt !== undefined || status === 'completed'
  const problem = wasAnswered ? undefined : (friendlyCallError(t, { message: saidOf(status) }) ?? undefined)
  const isUnanswered = status === 'no_answer'
  changeTalk({ phase: 'over', problem, isUnanswered, seconds: wasAnswered ? (seconds ?? undefined) : undefined })
}

/** What keeps a call from being made or answered, in words; undefined where nothing does. */
async function obstacle(t: Translate): Promise<string | undefined> {
  if (!onlineMonitor.online) return t('calls:phone.offline', 'You are offline. Calls need a connection.')
  const microphone = await checkMicrophoneAccess(t)
  return microphone.ok ? undefined : microphone.error
}

/** One person is in one call at a time. */
async function leaveMeeting(t: Translate): Promise<boolean> {
  if (!(await askToLeaveCall(t))) return false
  const { phase } = currentCall()
  if (phase === 'inside' || phase === 'waiting')
    (await import('~/modules/meetings/services/call/runningCall')).leaveCall()
  return true
}

async function attempt(t: Translate, act: (line: Telephone) => Promise<void>): Promise<void> {
  const problem = await obstacle(t)
  if (problem) return changeTalk({ phase: 'over', problem })
  try {
    const line = await openTelephone(t, softphone.get().talk?.workspaceId ?? '')
    await act(line)
    // There was nothing to mute before.
    if (softphone.get().talk?.isMuted) line.mute(true)
  } catch (error) {
    const { message } = error instanceof Error ? error : { message: String(error) }
    changeTalk({ phase: 'over', problem: friendlyCallError(t, { message }) ?? message })
  }
}

export async function callNow(t: Translate, workspaceId: string, target: CallTarget): Promise<void> {
  if (isOnPhone()) return openDrawer()
  if (!(await leaveMeeting(t))) return
  const callId = crypto.randomUUID()
  change({
    isDrawerOpen: true,
    talk: { callId, workspaceId, target, phase: 'starting', isMuted: false, isRecorded: false },
  })
  await attempt(t, async (line) => {
    const { phone: to, name: _, ...about } = target
    const { numberId } = softphone.get()
    const { number, contactId } = await line.call({ callId, workspaceId, to, numberId, ...about })
    const { talk } = softphone.get()
    const isOwn = talk?.callId === callId
    if (isOwn) changeTalk({ isKnown: true, target: { ...target, phone: number, contactId } })
    // Somebody hung up before it rang, or the line was busy.
    if (!isOwn || !isLive(talk)) return line.hangUp()
    if (talk.phase === 'starting') changeTalk({ phase: 'ringing' })
  })
}

export async function answerRing(t: Translate): Promise<void> {
  const { incomingRing } = softphone.get()
  if (!incomingRing || !(await leaveMeeting(t))) return
  const { callId, workspaceId, from, contactId, contactName, company } = incomingRing
  const target = { phone: from, name: contactName ?? undefined, contactId }
  change({
    incomingRing: undefined,
    isDrawerOpen: true,
    talk: { callId, workspaceId, target, company, phase: 'starting', isMuted: false, isRecorded: false, isKnown: true },
  })
  await attempt(t, async (line) => {
    await line.answer(callId, workspaceId)
    if (!isOnPhone()) await line.hangUp()
  })
}

export async function declineRing(t: Translate): Promise<void> {
  const { incomingRing, talk } = softphone.get()
  if (!incomingRing) return
  change({ incomingRing: undefined, isDrawerOpen: talk !== undefined })
  await (await openTelephone(t, incomingRing.workspaceId)).decline(incomingRing.callId)
}

export async function hangUp(): Promise<void> {
  const { talk } = softphone.get()
  if (!talk || !isLive(talk)) return
  const { startedAt } = talk
  // The length that counts is that of the backend, which is the same but for a moment.
  const seconds = startedAt === undefined ? undefined : Math.round((Date.now() - startedAt) / 1000)
  changeTalk({ phase: 'over', seconds })
  await telephone?.hangUp()
}

export function toggleMute(): void {
  const { talk } = softphone.get()
  if (!talk) return
  telephone?.mute(!talk.isMuted)
  changeTalk({ isMuted: !talk.isMuted })
}

export const pressKey = (key: string): void => telephone?.key(key)

type LeftTalk = { talk: Talk; line: LeftLine }

window.addEventListener('pagehide', () => {
  const { talk } = softphone.get()
  const line = telephone?.leave()
  if (talk && line && isLive(talk)) tabText.set(leftTalkKey, JSON.stringify({ talk, line } satisfies LeftTalk))
})

/** Goes on with the call that a reload has cut. */
export async function resumeTalk(t: Translate): Promise<void> {
  const left = readJson<LeftTalk>(tabText.get(leftTalkKey))
  tabText.remove(leftTalkKey)
  const [visit] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
  if (!left || visit?.type !== 'reload' || isOnPhone()) return
  change({ isDrawerOpen: true, talk: left.talk })
  await attempt(t, (line) => line.goOn(left.talk.callId, left.line))
}

/** After a call: the dial pad again, or nothing. */
export const closeTalk = (): void => change({ talk: undefined, isDrawerOpen: false })

type RingNews = Partial<Omit<IncomingRing, 'callId'>> & {
  callId: string
  status: string
  direction: string
  /** Their id, unless it was at a number outside. */
  takenBy?: { id: string | null; name: string | null }
}

/** News of a call of this person, whichever of their pages has it. */
export function hearRing({ callId, status, direction, takenBy, ...caller }: RingNews): void {
  const { incomingRing, talk } = softphone.get()
  if (talk?.callId === callId) return telephone?.refresh()
  if (status === 'ringing' && direction === 'inbound' && caller.from) {
    const { from, workspaceId = '', contactId = null, contactName = null, company = null } = caller
    change({ incomingRing: { callId, from, workspaceId, contactId, contactName, company } })
  } else if (incomingRing?.callId === callId) {
    const by = takenBy?.id === getOmnarSession()?.user_id ? null : takenBy?.name
    const takenCall = by && { caller: incomingRing.contactName ?? incomingRing.from, by }
    change({ incomingRing: undefined, ...(takenCall && { takenCall }) })
  }
}

/** The backend says every two seconds that it still rings. */
export const forgetRing = (): void => change({ incomingRing: undefined })
