import { expect, it } from 'vitest'
import { isMovingGif } from './movingGifs'

const frame = '!\xF9\x04\x04\x0A\0\0\0,\0\0\0\0\x01\0\x01\0\0\x02\x02D\x01\0'
const fileOf = (...frames: string[]) =>
  Uint8Array.from(`GIF89a\x01\0\x01\0\x80\0\0\0\0\0\xFF\xFF\xFF${frames.join('')};`, (sign) => sign.charCodeAt(0))
    .buffer

it('knows a GIF that moves from one with a single picture', () => {
  expect(isMovingGif(fileOf(frame, frame))).toBe(true)
  expect(isMovingGif(fileOf(frame))).toBe(false)
})
