import { useEffect, useRef, useState } from 'react'

/** A look through the camera: its time, and whether a face was in view. Null where the browser cannot tell. */
export type CameraCheck = { at: string; face: boolean | null }

type FaceDetector = { detect: (video: HTMLVideoElement) => Promise<unknown[]> }
declare global {
  var FaceDetector: (new () => FaceDetector) | undefined
}

const firstLook = 1500
const pause = 20_000

async function seesFace(video: HTMLVideoElement): Promise<boolean | null> {
  try {
    return globalThis.FaceDetector ? (await new globalThis.FaceDetector().detect(video)).length > 0 : null
  } catch {
    return null
  }
}

/** Looks now and then whether somebody is there, as long as the camera is on. No picture leaves the browser. */
export function useCameraChecks() {
  const preview = useRef<HTMLVideoElement>(null)
  const checks = useRef<CameraCheck[]>([])
  const [stream, setStream] = useState<MediaStream>()
  useEffect(() => {
    const video = preview.current
    if (!stream || !video) return
    video.srcObject = stream
    const look = async () => {
      const face = await seesFace(video)
      checks.current.push({ at: new Date().toISOString(), face })
    }
    const first = setTimeout(() => void look(), firstLook)
    const timer = setInterval(() => void look(), pause)
    return () => {
      clearTimeout(first)
      clearInterval(timer)
      for (const track of stream.getTracks()) track.stop()
    }
  }, [stream])
  return {
    preview,
    isOn: stream !== undefined,
    /** Who has no camera, or refuses it, goes on without. */
    open: async () => {
      checks.current = []
      const media = navigator.mediaDevices?.getUserMedia({ video: { width: 320 }, audio: false })
      setStream(await media?.catch(() => undefined))
    },
    close: () => setStream(undefined),
    read: () => checks.current,
  }
}
