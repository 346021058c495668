import { afterEach, expect, it, vi } from 'vitest'
import { FrameCursor } from '~/modules/videos/services/FrameCursor'
import { findH264Codec } from '~/modules/videos/services/encoders'
import { clipBoundsOnCanvas } from './clipBounds'
import { scaledFilter } from './drawing'
import { scaledDepth, seenLine, tiltOf } from './tilted'

afterEach(() => vi.unstubAllGlobals())

it('reads frames forwards, and begins anew only for an earlier one', async () => {
  const begun: number[] = []
  const canvas = {} as OffscreenCanvas
  const cursor = new FrameCursor({
    async *canvases(start) {
      begun.push(start)
      for (let frame = Math.floor(start / 0.04); frame < 50; frame++) yield { canvas, timestamp: frame * 0.04 }
    },
  })
  const seen: (number | undefined)[] = []
  for (const time of [0, 0.05, 0.1, 0.1 - 1e-7, 0.02, 9]) seen.push((await cursor.getCanvas(time))?.timestamp)
  expect(seen).toEqual([0, 0.04, 0.08, 0.08, 0, 49 * 0.04])
  expect(begun).toEqual([0, 0.02])
})

it('knows what a turned clip touches', () => {
  const still = { translateX: 0, translateY: 0, scale: 1, rotation: 0 }
  const { x, y, width, height } = clipBoundsOnCanvas(0, 0, 100, 50, 50, 25, {}, still, 90, 1920, 1080)
  expect([x, y, width, height].map(Math.round)).toEqual([25, 0, 50, 75])
})

it('blurs a larger picture more', () => {
  expect(scaledFilter('brightness(110%) blur(10px)', 0.5)).toBe('brightness(110%) blur(5px)')
})

it('turns clips in a file as pages do', () => {
  const { angle = 0 } = tiltOf('perspective(1000px) rotateY(45deg)') ?? {}
  // As `perspective(1000px) rotateY(45deg)` moves a point 500 px to the right of the middle.
  const seen = seenLine(261.2, angle, 1000)
  expect([Math.round(seen?.from ?? 0), seen?.scale.toFixed(3)]).toEqual([500, '0.739'])
  expect(tiltOf('perspective(1000px) rotateX(45deg)')).toEqual({ isUpright: false, angle: -angle })
  expect(scaledDepth('perspective(1000px) rotateY(9deg)', { width: 1920, height: 1080 }, 0.5)).toBe(
    'perspective(960px) rotateY(9deg)',
  )
})

it('finds an encoder for large films', async () => {
  const asked: string[] = []
  const isConfigSupported = async ({ codec }: VideoEncoderConfig) => {
    asked.push(codec)
    if (codec === 'avc1.64001F') throw new TypeError('Unknown')
    return { supported: codec === 'avc1.640033' }
  }
  vi.stubGlobal('VideoEncoder', { isConfigSupported })
  expect(await findH264Codec(3840, 2160)).toBe('avc1.640033')
  expect([...new Set(asked)][0]).toBe('avc1.640028')
  expect(await findH264Codec(1280, 720)).toBeNull()
})
