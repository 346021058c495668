/*
 * Records the call in which this person is and gathers words and voices beside the sound.
 * startMeetingNotes announces the recording to the call, takes its mixed sound and hands the
 * recorder a follow function. That one starts the two followers, which write into the recorder's
 * state, and returns what ends them again. It also stops the recording once the call is left or
 * changed.
 */
import { currentCall, followCall } from '~/modules/meetings/services/call/callState'
import { callActions } from '~/modules/meetings/services/call/runningCall'
import { writtenCaptions } from '~/modules/meetings/services/words/captions'
import type { MixerParticipant } from '~/packages/core/meetings/speakers'
import { recorderActions, startRecording } from './recorder'
import { changeAbout, changeRecorder, currentRecorder, elapsedOf, type RecordingWish } from './recorderState'

/** The words of everybody under their own names, as each browser writes down its own speaker. */
function followCaptions(): () => void {
  const take = () => {
    const { about } = currentRecorder()
    if (!about) return
    // Captions that ended before the recording began are left out; one that was being spoken at
    // that moment still counts.
    const pieces = writtenCaptions()
      .filter(({ until }) => until > about.startedAt)
      .map(({ name, text, since, until }) => ({
        speaker: name,
        text,
        start: elapsedOf(about, since) / 1000,
        end: elapsedOf(about, until) / 1000,
      }))
    if (pieces.length !== about.pieces.length) changeAbout({ pieces })
  }
  changeRecorder({ hasWords: currentCall().hasSpeech })
  const timer = setInterval(take, 1000)
  return () => {
    clearInterval(timer)
    // Once more at the end, for the words since the last tick.
    take()
  }
}

/** Who was heard when, for a transcription that knows voices and no names. */
function followVoices(): () => void {
  const heard = new Map<string, MixerParticipant>()
  // Who is speaking now, and since when. Somebody who starts at 1000 and falls silent at 4000
  // leaves here and gets the interval [1000, 4000] in heard.
  const open = new Map<string, number>()
  const look = () => {
    const { speaking, people, peers, own } = currentCall()
    const now = Date.now()
    for (const id of speaking) {
      if (open.has(id)) continue
      const person = people.find((one) => one.id === id)
      const name = person?.name ?? [...peers, own].find((one) => one.id === id)?.name ?? ''
      if (!heard.has(id)) heard.set(id, { userId: person?.userId ?? id, name, intervals: [] })
      open.set(id, now)
    }
    for (const [id, since] of open) {
      if (speaking.has(id)) continue
      heard.get(id)?.intervals.push([since, now])
      open.delete(id)
      // Kept as they come, for a page that is lost.
      changeAbout({ participants: [...heard.values()] })
    }
  }
  const unfollow = followCall(look)
  // Those who are already speaking would otherwise be noticed only at the next change of the call.
  look()
  return () => {
    unfollow()
    // Whoever still speaks at the end has no closed interval yet, so it is closed here.
    for (const [id, since] of open) heard.get(id)?.intervals.push([since, Date.now()])
    changeAbout({ participants: [...heard.values()] })
  }
}

/** Records the meeting in which this person is. Everybody there reads it first. */
export async function startMeetingNotes(person: Pick<RecordingWish, 'userId' | 'userName' | 'stages'>): Promise<void> {
  // The call and the recorder get the same id, so it has to be made before either is asked.
  const id = crypto.randomUUID()
  const meeting = await callActions.record(id)
  const stream = callActions.getMixedAudioStream()
  if (!meeting || !stream) return
  const isWritten = person.stages?.includes('detecting_speakers') ?? true
  if (isWritten) callActions.wantWords()
  const { code } = currentCall()
  const wish: RecordingWish = { ...person, ...meeting, mode: 'audio', templateId: null }
  const follow = () => {
    const ends = isWritten ? [followCaptions(), followVoices()] : []
    const unfollow = followCall(() => {
      const call = currentCall()
      if (call.code !== code || call.phase !== 'inside') recorderActions.stop()
    })
    return () => {
      // Comes first, so that the change made by record(null) below cannot call for another stop.
      unfollow()
      for (const end of ends) end()
      if (currentCall().phase === 'inside') void callActions.record(null).catch(() => undefined)
    }
  }
  try {
    await startRecording(wish, { stream, follow }, id)
  } catch (error) {
    // The others were already told of a recording that did not start, so this is taken back before
    // the error goes on.
    await callActions.record(null)
    throw error
  }
}
