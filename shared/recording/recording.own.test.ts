import { afterEach, expect, it, vi } from 'vitest'
import { createCompositeVideoTrack, drawCameraBubble } from './compositeVideo'
import { fixWebmDuration } from './fixWebmDuration'

afterEach(() => vi.unstubAllGlobals())

it('seeks once to learn how long a film is, and leaves a known one alone', () => {
  const film = (duration: number) => {
    const video = document.createElement('video')
    const seek = vi.fn()
    Object.defineProperties(video, { duration: { value: duration }, currentTime: { set: seek } })
    fixWebmDuration(video)
    fixWebmDuration(video)
    return { video, seek }
  }
  expect(film(12).seek).not.toHaveBeenCalled()
  const { video, seek } = film(Infinity)
  expect(seek).toHaveBeenCalledTimes(1)
  video.dispatchEvent(new Event('seeked'))
  expect(seek).toHaveBeenLastCalledWith(0)
})

const drawing = () => ({
  save: vi.fn(),
  restore: vi.fn(),
  beginPath: vi.fn(),
  clip: vi.fn(),
  stroke: vi.fn(),
  arc: vi.fn(),
  drawImage: vi.fn(),
  imageSmoothingQuality: 'low' as const,
  lineWidth: 1,
  strokeStyle: '',
})

it('fills the bubble with the middle of the camera picture', () => {
  const context = drawing()
  const camera = Object.assign(document.createElement('canvas'), { width: 640, height: 480 })
  drawCameraBubble(context, camera, 1920, 1080)
  // 302 pixels wide, 43 from the edges.
  expect(context.arc).toHaveBeenCalledWith(1726, 886, 151, 0, 2 * Math.PI)
  const [, x, y, width, height] = context.drawImage.mock.calls[0]!
  expect([y, height]).toEqual([735, 302])
  expect(width).toBeCloseTo((302 * 4) / 3)
  expect(x + width / 2).toBeCloseTo(1726)
})

it('tells at once when the picture of a film can no longer be made, and lets go of all frames', async () => {
  const frames: { isClosed: boolean }[] = []
  class Frame {
    isClosed = false
    timestamp = 0
    constructor() {
      frames.push(this)
    }
    close() {
      this.isClosed = true
    }
  }
  let written = 0
  vi.stubGlobal('VideoFrame', Frame)
  vi.stubGlobal(
    'OffscreenCanvas',
    class {
      getContext = drawing
    },
  )
  vi.stubGlobal(
    'MediaStreamTrackProcessor',
    class {
      readable = new ReadableStream({ pull: (stream) => stream.enqueue(new Frame()) }, { highWaterMark: 0 })
    },
  )
  vi.stubGlobal(
    'MediaStreamTrackGenerator',
    class {
      writable = new WritableStream({
        write() {
          if (++written === 3) throw new Error('No memory left for the picture')
        },
      })
    },
  )
  const onBroken = vi.fn()
  const track = Object.assign(new EventTarget(), { kind: 'video' }) as unknown as MediaStreamVideoTrack
  createCompositeVideoTrack(track, undefined, 1920, 1080, onBroken)
  await vi.waitFor(() => expect(onBroken).toHaveBeenCalledOnce())
  await vi.waitFor(() => expect(frames.every((frame) => frame.isClosed)).toBe(true))
})
