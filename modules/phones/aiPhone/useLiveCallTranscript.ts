import { useEffect, useState } from 'react'
import { backendClient } from '~/packages/db/backendClient'
import { whenRealtime } from '~/packages/db/realtime'
import { parseCallTranscript, type TranscriptLine } from './calls'

type Live = { messages: TranscriptLine[]; callInterrupted: boolean }

/** What is said in a call, as it comes. Whoever opens it later gets what was said before. */
export function useLiveCallTranscript(callId: string): Live {
  const [messages, setMessages] = useState<TranscriptLine[]>([])
  const [callInterrupted, setInterrupted] = useState(false)
  useEffect(() => {
    const timers: ReturnType<typeof setTimeout>[] = []
    const stop = whenRealtime(() => {
      const channel = backendClient.channel(`call:${callId}`, { config: { private: true } })
      const askForReplay = () => channel.send({ type: 'broadcast', event: 'replay_request', payload: {} })
      channel
        .on('broadcast', { event: 'transcript_replay' }, ({ payload }) =>
          setMessages(parseCallTranscript(JSON.stringify(payload.transcripts))),
        )
        .on('broadcast', { event: 'transcript_update' }, ({ payload }) => {
          if (payload.text) setMessages((before) => [...before, payload as TranscriptLine])
        })
        .on('broadcast', { event: 'call_interrupted' }, () => {
          setInterrupted(true)
          timers.push(setTimeout(() => setInterrupted(false), 1000))
        })
        .subscribe((status) => {
          if (status !== 'SUBSCRIBED') return
          void askForReplay().then((answer) => {
            if (answer !== 'ok') timers.push(setTimeout(() => void askForReplay(), 1000))
          })
        })
      return () => void backendClient.removeChannel(channel)
    })
    return () => {
      timers.forEach(clearTimeout)
      stop()
    }
  }, [callId])
  return { messages, callInterrupted }
}
