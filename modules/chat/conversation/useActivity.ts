import { useEffect, useRef, useState } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { type Activity, joinActivity, repeatEvery } from './activity'

const nobody: Activity[] = []

/** Who types in a conversation, and who else reads a thread. */
export function useActivity(channelId: string, threadId: string | undefined, ownName: string) {
  const userId = useUserId()
  const [activities, setActivities] = useState(nobody)
  const room = useRef<ReturnType<typeof joinActivity>>(undefined)
  const told = useRef(0)
  useEffect(() => {
    const joined = joinActivity(channelId, { id: userId, name: ownName }, setActivities)
    room.current = joined
    const viewing = { kind: 'viewing-thread', thread_id: threadId } as const
    const timer = threadId ? setInterval(() => joined.start(viewing), repeatEvery) : undefined
    return () => {
      clearInterval(timer)
      if (threadId) joined.stop(viewing)
      joined.leave()
      told.current = 0
    }
  }, [channelId, threadId, userId, ownName])
  const typing = { kind: 'typing', thread_id: threadId } as const
  const recording = { kind: 'recording-audio', thread_id: threadId } as const
  const recordingTimer = useRef<ReturnType<typeof setInterval>>(undefined)
  useEffect(() => () => clearInterval(recordingTimer.current), [])
  const here = activities.filter(({ thread_id }) => thread_id === threadId)
  return {
    typing: here.filter(({ kind }) => kind === 'typing'),
    recording: here.filter(({ kind }) => kind === 'recording-audio'),
    filming: here.filter(({ kind }) => kind === 'recording-video'),
    setRecording: (isOn: boolean) => {
      const wasOn = recordingTimer.current !== undefined
      clearInterval(recordingTimer.current)
      recordingTimer.current = undefined
      if (isOn) {
        room.current?.start(recording)
        recordingTimer.current = setInterval(() => room.current?.start(recording), repeatEvery)
      } else if (wasOn) room.current?.stop(recording)
    },
    viewers: here.filter(({ kind }) => kind === 'viewing-thread'),
    startTyping: () => {
      if (Date.now() - told.current < repeatEvery) return
      told.current = Date.now()
      room.current?.start(typing)
    },
    stopTyping: () => {
      if (told.current > 0) room.current?.stop(typing)
      told.current = 0
    },
  }
}
