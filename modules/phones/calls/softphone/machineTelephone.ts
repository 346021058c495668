/*
 * Carries calls between browsers: the backend grants a seat, a PhoneLine carries the sound, and a
 * repeated sign of life brings news of the call. One call at a time is held in running, which talk
 * sets and end clears. Work that waits compares its own call with running before it goes on, so
 * that a late answer cannot touch a newer call. Placing and answering share begin, while leave and
 * goOn carry a seat across a page that goes away.
 */
import type { MediaSession } from '~/modules/meetings/services/media/SfuConnection'
import { askUnitAs } from '~/modules/meetings/services/media/askUnitAs'
import { captureMicrophone } from '~/modules/meetings/services/media/captureDevices'
import { announceRecording } from '~/shared/recording/announceRecording'
import { PhoneLine, type PhoneSeat } from '~/modules/phones/services/phone/PhoneLine'
import { recordCall } from '~/shared/recording/recordCall'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import { normalizeBackendError } from '~/packages/db/backendError'
import { callFunction } from '~/packages/db/callFunction'
import { getOmnarSession } from '~/packages/db/sessionStore'
import type { Called, CallNews, Telephone, TelephoneEvents } from './telephone'

/** The backend takes a browser that says nothing for half a minute as gone. */
const lifeSign = 5000

type Begun = Called & { status: string; seat: PhoneSeat | null }
type Standing = CallNews & { otherSeat: string | null; otherSession: string | null }
type Running = { callId: string; seat: PhoneSeat; line: PhoneLine; stopRecording?: () => void }

/**
 * Requests about a running call use the seat's token as their pass, not the user's session.
 */
const tell = <Answer>(pass: string, body: object) => callAsVisitor<Answer>('/functions/v1/telecom-call', body, pass)

/** Telephone calls between browsers, through the backend of this machine. */
export function openMachineTelephone(words: { recorded: string }, { onNews }: TelephoneEvents): Telephone {
  let running: Running | undefined
  let timer: ReturnType<typeof setTimeout> | undefined

  function end(): void {
    clearTimeout(timer)
    // Clearing running first makes a second end harmless. The recording stops before the line
    // whose sound it takes is closed.
    const ended = running
    running = undefined
    ended?.stopRecording?.()
    ended?.line.close()
  }

  async function stay(): Promise<void> {
    // When refresh calls this, the waiting timer is dropped and the backend is asked at once.
    clearTimeout(timer)
    const call = running
    if (!call) return
    // A failed request comes back as an Error value instead of being thrown, so that the next
    // steps can tell a lost connection from a call that is gone.
    const standing = await tell<Standing>(call.seat.token, { action: 'stay' }).catch(normalizeBackendError)
    if (call !== running) return
    if (standing instanceof Error) {
      // Without a connection the next sign of life finds out.
      if (standing.status !== 410) return void (timer = setTimeout(() => void stay(), lifeSign))
      // Status 410 means the call no longer exists, so it is ended here and reported as completed,
      // with its length unknown.
      end()
      return onNews({ callId: call.callId, status: 'completed', seconds: null, isRecorded: false })
    }
    timer = setTimeout(() => void stay(), lifeSign)
    const { otherSeat: seatId, otherSession: sessionId } = standing
    const isTalking = standing.status === 'in-progress'
    // The other side can be heard once it has both a seat and a session; until then the next sign
    // of life looks again.
    if (isTalking && seatId && sessionId) void call.line.hear({ seatId, sessionId })
    if (isTalking && standing.isRecorded && !call.stopRecording) {
      // The empty function marks the recording as taken care of. Without it, a sign of life during
      // the announcement would start a second announcement and recording.
      call.stopRecording = () => undefined
      // Nobody is recorded before they have heard of it.
      void announceRecording(words.recorded).then(() => {
        const userId = getOmnarSession()?.user_id
        if (call === running && userId)
          call.stopRecording = recordCall({ callId: call.callId, userId }, call.line.mixed())
      })
    }
    // Any status besides ringing and in-progress ends the call, which also drops the timer set
    // above. The news goes out afterwards, when running is already empty.
    if (!isTalking && standing.status !== 'ringing') end()
    onNews(standing)
  }

  function talk(callId: string, seat: PhoneSeat, microphone: MediaStreamTrack): void {
    const line = new PhoneLine(seat, microphone, askUnitAs(seat.token))
    running = { callId, seat, line }
    void line.open().catch((error: unknown) => console.warn('The microphone could not be sent:', error))
    void stay()
  }

  async function begin(callId: string, ask: () => Promise<Begun>): Promise<Called> {
    // The microphone comes first, so that a refusal rejects before the backend is asked to ring
    // anybody.
    const microphone = await captureMicrophone()
    try {
      const { number, contactId, status, seat } = await ask()
      // No seat means there is no call to join. The microphone is released and the status is
      // passed on as news, as no sign of life will follow.
      if (!seat) {
        microphone.stop()
        onNews({ callId, status, seconds: null, isRecorded: false })
        return { number, contactId }
      }
      talk(callId, seat, microphone)
      return { number, contactId }
    } catch (error) {
      // Until talk takes over, the open microphone belongs to begin, which must release it on
      // failure.
      microphone.stop()
      throw error
    }
  }

  async function hangUp(): Promise<void> {
    // The call is kept aside because end clears running, and its token is still needed. Sound
    // stops at once, even if the request then fails.
    const call = running
    end()
    if (call) await tell(call.seat.token, { action: 'hang-up' })
  }
  return {
    call: ({ to, ...request }) =>
      begin(request.callId, () => callFunction('telecom-call', { action: 'call', to, ...request }, 'begun')),
    answer: async (callId) => {
      await begin(callId, () => callFunction('telecom-call', { action: 'answer', callId }, 'begun'))
    },
    decline: async (callId) => {
      await callFunction('telecom-call', { action: 'decline', callId })
    },
    mute: (isMuted) => running?.line.mute(isMuted),
    key: (keys) => void (running && tell(running.seat.token, { action: 'keys', keys }).catch(() => undefined)),
    hangUp,
    leave() {
      // The seat is read before end empties running. The backend hears "away" instead of
      // "hang-up", and the returned seat and token let goOn take the call up again.
      const { seat } = running ?? {}
      end()
      if (!seat) return undefined
      const { seatId, token, sessionId } = seat
      tell(token, { action: 'away', sessionId }).catch(() => undefined)
      return { seatId, token }
    },
    async goOn(callId, left) {
      const { line } = await tell<{ line: MediaSession }>(left.token, { action: 'return' })
      // The fresh line is spread last, so its fields replace those of the seat that was left.
      talk(callId, { ...left, ...line }, await captureMicrophone())
    },
    refresh: () => void stay(),
  }
}
