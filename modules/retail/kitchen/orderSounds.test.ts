import { beforeEach, expect, it, vi } from 'vitest'
import { playOrderSound } from './orderSounds'
import { isHeard } from './useOrderSounds'

const played: { starts: number; stops: number; peak: number }[] = []

class Param {
  values: number[] = []
  setValueAtTime = (value: number) => void this.values.push(value)
  linearRampToValueAtTime = this.setValueAtTime
  exponentialRampToValueAtTime = this.setValueAtTime
}

class Context {
  state = 'running'
  currentTime = 10
  destination = {}
  createGain = () => ({ gain: new Param(), connect: () => undefined })
  createOscillator() {
    const tone = { starts: 0, stops: 0, peak: 0 }
    played.push(tone)
    return {
      type: '',
      frequency: new Param(),
      connect: (gain: { gain: Param }) => (tone.peak = Math.max(...gain.gain.values)) && gain,
      start: (time: number) => (tone.starts = time),
      stop: (time: number) => (tone.stops = time),
    }
  }
}

beforeEach(() => {
  played.length = 0
  vi.stubGlobal('AudioContext', Context)
})

it.each([
  ['chime', 3, 0.8, 0.125],
  ['kitchen-bell', 2, 0.27, 0.25],
  ['doorbell', 2, 0.65, 0.175],
  ['none', 0, 0, 0],
  ['constructor', 0, 0, 0],
])('plays %s', (sound, tones, length, peak) => {
  playOrderSound(sound, 0.5)
  expect(played).toHaveLength(tones)
  expect(Math.max(10, ...played.map(({ stops }) => stops)) - 10).toBeCloseTo(length)
  expect(Math.max(0, ...played.map((tone) => tone.peak))).toBeCloseTo(peak)
})

it('lets only urgent orders ring, if somebody wants that', () => {
  const settings = { enabled: true, urgentOnly: true, volume: 1, soundType: 'beep' }
  expect([isHeard(settings, 'normal'), isHeard(settings, 'high'), isHeard(settings, 'urgent')]).toEqual([
    false,
    true,
    true,
  ])
  expect(isHeard({ ...settings, enabled: false }, 'urgent')).toBe(false)
})
