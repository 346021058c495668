/** Only some browsers let a page into the frames of a track. */
export const canMixCamera = (): boolean =>
  'MediaStreamTrackProcessor' in globalThis && 'MediaStreamTrackGenerator' in globalThis

type Sized = { videoWidth?: number; videoHeight?: number; displayWidth?: number; displayHeight?: number } & {
  width?: number
  height?: number
}
type Size = { width: number; height: number }

/** How large the picture of a video, a canvas or a frame is: never nothing, as others divide by it. */
export const videoSourceSize = (source: Sized): Size => ({
  width: (source.videoWidth ?? source.displayWidth ?? source.width) || 1,
  height: (source.videoHeight ?? source.displayHeight ?? source.height) || 1,
})

type Context = Pick<
  OffscreenCanvasRenderingContext2D,
  | 'save'
  | 'restore'
  | 'beginPath'
  | 'arc'
  | 'clip'
  | 'stroke'
  | 'drawImage'
  | 'imageSmoothingQuality'
  | 'lineWidth'
  | 'strokeStyle'
>

/** Draws the face into a circle at the bottom right, which it fills. */
export function drawCameraBubble(
  context: Context,
  cameraFrame: CanvasImageSource & Sized,
  width: number,
  height: number,
): void {
  const diameter = Math.round(0.28 * height)
  const margin = Math.round(0.04 * height)
  const radius = diameter / 2
  const [x, y] = [width - margin - radius, height - margin - radius]
  const camera = videoSourceSize(cameraFrame)
  const scale = Math.max(diameter / camera.width, diameter / camera.height)
  const [drawnWidth, drawnHeight] = [camera.width * scale, camera.height * scale]

  context.save()
  context.beginPath()
  context.arc(x, y, radius, 0, 2 * Math.PI)
  context.clip()
  context.imageSmoothingQuality = 'high'
  context.drawImage(cameraFrame, x - drawnWidth / 2, y - drawnHeight / 2, drawnWidth, drawnHeight)
  context.restore()

  context.beginPath()
  context.arc(x, y, radius, 0, 2 * Math.PI)
  context.lineWidth = Math.max(2, 0.02 * diameter)
  context.strokeStyle = 'rgb(255 255 255 / 0.9)'
  context.stroke()
}

/** A screen on which nothing moves sends no frames. After this many milliseconds the face goes on without them. */
const stillAfter = 60

/**
 * A film of the screen with the face over it. It ends with the track of the screen. When it breaks, `onBroken` is told, as
 * whoever records it would otherwise go on with the last picture.
 */
export function createCompositeVideoTrack(
  screenTrack: MediaStreamVideoTrack,
  cameraTrack: MediaStreamVideoTrack | undefined,
  width: number,
  height: number,
  onBroken: () => void,
): MediaStreamVideoTrack {
  const canvas = new OffscreenCanvas(width, height)
  // The encoder reads every picture back.
  const context = canvas.getContext('2d', { alpha: false, willReadFrequently: true })
  if (!context) throw new Error('This browser cannot draw over a film')

  const track = new MediaStreamTrackGenerator({ kind: 'video' })
  const writer = track.writable.getWriter()
  const screen = new MediaStreamTrackProcessor({ track: screenTrack }).readable.getReader()
  const camera = cameraTrack && new MediaStreamTrackProcessor({ track: cameraTrack }).readable.getReader()
  let screenFrame: VideoFrame | undefined
  let cameraFrame: VideoFrame | undefined
  let hasEnded = false
  let drawnAt = 0
  let timestamp = 0

  const draw = async (wanted: number) => {
    if (!screenFrame) return
    context.drawImage(screenFrame, 0, 0, width, height)
    // One that is switched off for a while sends black pictures.
    if (cameraFrame && cameraTrack?.enabled) drawCameraBubble(context, cameraFrame, width, height)
    drawnAt = performance.now()
    timestamp = Math.max(wanted, timestamp + 1)
    const frame = new VideoFrame(canvas, { timestamp, alpha: 'discard' })
    // The browser lets go of what it took, but not of what came too late.
    await writer.write(frame).finally(() => frame.close())
  }
  const followScreen = async () => {
    for (;;) {
      const { value } = await screen.read()
      if (!value || hasEnded) return value?.close()
      screenFrame?.close()
      screenFrame = value
      await draw(value.timestamp)
    }
  }
  const followCamera = async () => {
    while (camera) {
      const { value } = await camera.read().catch(() => ({ value: undefined }))
      if (hasEnded) return value?.close()
      // The bubble goes when the camera does.
      cameraFrame?.close()
      cameraFrame = value
      if (!value) return
      const still = performance.now() - drawnAt
      if (still > stillAfter) await draw(timestamp + still * 1000)
    }
  }
  const end = () => {
    if (hasEnded) return
    hasEnded = true
    screenFrame?.close()
    cameraFrame?.close()
    screenFrame = undefined
    for (const reader of [screen, camera]) reader?.cancel().catch(() => undefined)
    writer.close().catch(() => undefined)
  }
  const fail = () => {
    if (!hasEnded) onBroken()
    end()
  }
  followScreen().then(end, fail)
  followCamera().catch(fail)
  return track
}
