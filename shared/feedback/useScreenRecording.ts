import { useEffect, useRef, useState } from 'react'

type Running = { recorder: MediaRecorder; stream: MediaStream }

const longest = 3 * 60_000

export const canRecordScreen = (): boolean =>
  typeof MediaRecorder !== 'undefined' && typeof navigator.mediaDevices?.getDisplayMedia === 'function'

/** Films the screen that the person chooses, for at most three minutes. */
export function useScreenRecording(onRecorded: (film: Blob) => void) {
  const running = useRef<Running>(undefined)
  const [isRecording, setRecording] = useState(false)

  const stop = () => {
    if (running.current?.recorder.state !== 'inactive') running.current?.recorder.stop()
  }
  useEffect(
    () => () => {
      running.current?.stream.getTracks().forEach((track) => track.stop())
    },
    [],
  )

  const start = async () => {
    // Whoever closes the browser's question has changed their mind.
    const stream = await navigator.mediaDevices.getDisplayMedia({ video: true }).catch(() => undefined)
    if (!stream) return
    const recorder = new MediaRecorder(stream)
    const pieces: Blob[] = []
    const timer = setTimeout(stop, longest)
    recorder.addEventListener('dataavailable', ({ data }) => pieces.push(data))
    recorder.addEventListener('stop', () => {
      clearTimeout(timer)
      for (const track of stream.getTracks()) track.stop()
      running.current = undefined
      setRecording(false)
      onRecorded(new Blob(pieces, { type: 'video/webm' }))
    })
    stream.getVideoTracks()[0]?.addEventListener('ended', stop)
    running.current = { recorder, stream }
    recorder.start(1000)
    setRecording(true)
  }
  return { isRecording, start, stop }
}
