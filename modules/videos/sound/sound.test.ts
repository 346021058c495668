import { expect, it } from 'vitest'
import { captionsOf, setCaptions } from '~/modules/videos/captions/captionCommands'
import { addClips, clipOfMedia } from '~/modules/videos/model/addCommands'
import { clipsOf, emptyFilm } from '~/modules/videos/model/film'
import { rangesInFilm, rangesInSource, removeRangesFromClip } from '~/modules/videos/model/cutRanges'
import { splitSound } from '~/modules/videos/model/mediaCommands'
import { audioBufferToChunks } from '~/modules/videos/services/audioBufferToChunks'
import { findRemovableRanges, isFiller } from '~/shared/recording/sound/removableRanges'
import { soundOf } from '~/shared/recording/sound/soundData'
import { audioBufferToWav } from '~/shared/recording/sound/wav'
import { duckingEnvelope } from './duckingEnvelope'
import { mixAudioSegments } from './mixAudioSegments'
import { beginStretching, stretchSound } from './stretchSound'

it('writes samples as other programs read them', async () => {
  const file = audioBufferToWav(soundOf([Float32Array.of(1, 0.5), Float32Array.of(-1, -2)], 48_000))
  const view = new DataView(await file.arrayBuffer())
  expect([view.byteLength, view.getUint32(28, true), view.getUint16(32, true)]).toEqual([52, 192_000, 4])
  expect([44, 46, 48, 50].map((at) => view.getInt16(at, true))).toEqual([32_767, -32_768, 16_383, -32_768])
})

it('mixes clips at their own speed, and never too loud', () => {
  const ramp = soundOf([Float32Array.from({ length: 2000 }, (_, index) => index / 2000)], 1000)
  const mixed = mixAudioSegments(
    [{ buffer: ramp, startMs: 100, clipDurationMs: 500, trimStartMs: 200, playbackRate: 2 }],
    1000,
    1000,
  )
  const values = mixed.getChannelData(0)
  expect(values[99]).toBe(0)
  expect(values[350]).toBeCloseTo((200 + 250 * 2) / 2000, 2)
  const loud = soundOf([new Float32Array(100).fill(0.8)], 1000)
  const both = [0, 0].map((startMs) => ({ buffer: loud, startMs, clipDurationMs: 100, trimStartMs: 0 }))
  expect(Math.max(...mixAudioSegments(both, 100, 1000).getChannelData(0))).toBe(1)
})

it('lowers music while somebody speaks, and lets it come back slowly', () => {
  const voice = soundOf([new Float32Array(20).fill(0.5)], 20)
  const source = { buffer: voice, volume: 100, startTimeMs: 1000, trimStartMs: 0, durationMs: 1000, autoDuck: false }
  const gains = duckingEnvelope([source], 80, 20, 1)
  expect([gains[19], gains[23], gains[39]]).toEqual([1, 0.25, 0.25])
  expect(gains[45]).toBeGreaterThan(0.25)
  expect(gains[45]).toBeLessThan(1)
  expect(gains[52]).toBe(1)
  expect(duckingEnvelope([{ ...source, autoDuck: true }], 80, 20, 1).every((gain) => gain === 1)).toBe(true)
})

it.each([
  'wir treffen uns um zehn und das ist nicht zu früh',
  'o nosso projeto começou em Lisboa com um amigo que não está aqui',
])('keeps words that other languages only hum: %s', (said) => {
  const words = said.split(' ').map((text, at) => ({ text, start: at / 2, end: at / 2 + 0.4 }))
  expect(findRemovableRanges(words, words.length * 500)).toEqual([])
})

it('finds pauses and fillers', () => {
  const words = [
    { text: 'hello', start: 0.5, end: 0.9 },
    { text: 'Uhm,', start: 1, end: 1.3 },
    { text: 'world', start: 3, end: 3.4 },
  ]
  expect(findRemovableRanges(words, 5000)).toMatchObject([
    { kind: 'filler', start: 1000, end: 1300 },
    { kind: 'pause', start: 1420, end: 2880 },
    { kind: 'pause', start: 3520, end: 5000 },
  ])
  expect(['øh', 'Eh…', 'um,', 'hmm', 'Ähm', 'euh'].every((word) => isFiller(word))).toBe(true)
  expect(['hum', 'her', 'am', 'er', 'home', 'mm', 'hôm'].some((word) => isFiller(word))).toBe(false)
})

it('cuts a film and the sound that was split off it by the same ranges', () => {
  const names = { video: 'Films', audio: 'Sound', text: 'Text' }
  const media = { storageKey: 'a', name: 'a', type: 'video', duration: 20_000 } as const
  const clip = { ...clipOfMedia(media), playbackRate: 2, duration: 10_000 }
  const film = emptyFilm('f', 'f')
  const withClips = { ...film, ...addClips(film, [clip, clipOfMedia(media)], { names }).film }
  const split = { ...withClips, ...splitSound(withClips, clip.id, names)?.film }
  const cut = removeRangesFromClip(split, clip.id, [{ start: 4000, end: 5000 }])
  expect(cut).toMatchObject({ removedCount: 1, removedMs: 1000 })
  const times = clipsOf({ ...film, ...cut?.film }).map(({ type, startTime, duration, trimStart }) => [
    type,
    startTime,
    duration,
    trimStart,
  ])
  expect(times).toEqual([
    ['video', 0, 4000, 0],
    ['video', 4000, 5000, 10_000],
    ['video', 9000, 20_000, 0],
    ['audio', 0, 4000, 0],
    ['audio', 4000, 5000, 10_000],
  ])
  expect(removeRangesFromClip(split, clip.id, [{ start: 0, end: 10_000 }])).toBeNull()
})

it('finds pauses again once the beginning of their clip is gone, and those that went with it no more', () => {
  const media = { storageKey: 'a', name: 'a', type: 'video', duration: 20_000 } as const
  const clip = { ...clipOfMedia(media), startTime: 1000, playbackRate: 2, duration: 10_000 }
  const pauses = rangesInSource(clip, [
    { start: 1500, end: 2500 },
    { start: 6000, end: 7000 },
  ])
  // Four seconds shorter, and moved to the beginning of the film.
  const trimmed = { ...clip, startTime: 0, duration: 6000, trimStart: 8000 }
  expect(rangesInFilm(trimmed, pauses)).toMatchObject([{ start: 1000, end: 2000 }])
})

it('leaves captions with what is said when pauses are cut out', () => {
  const names = { video: 'Films', audio: 'Sound', text: 'Text' }
  const media = { storageKey: 'a', name: 'a', type: 'video', duration: 10_000 } as const
  const clip = clipOfMedia(media)
  const film = emptyFilm('f', 'f')
  const spoken = { ...film, ...addClips(film, [clip, clipOfMedia(media)], { names }).film }
  const said = [
    [500, 2000],
    [3100, 3900],
    [3500, 6000],
    [12_000, 13_000],
  ].map(([startMs = 0, endMs = 0], index) => ({ text: `${index}`, startMs, endMs }))
  const captioned = { ...spoken, ...setCaptions(spoken, said, 'Captions').film }
  const cut = removeRangesFromClip(captioned, clip.id, [{ start: 3000, end: 4000 }])
  const captions = captionsOf({ ...captioned, ...cut?.film }) ?? []
  expect(captions.map(({ text, startTime, duration }) => [text, startTime, duration])).toEqual([
    ['0', 500, 1500],
    ['2', 3000, 2000],
    ['3', 11_000, 1000],
  ])
})

it('cuts sound into chunks', () => {
  const chunks = [...audioBufferToChunks(soundOf([new Float32Array(1000)], 48_000))]
  expect(chunks.map(({ numberOfFrames, timestamp }) => [numberOfFrames, timestamp])).toEqual([
    [960, 0],
    [40, 20_000],
  ])
})

it('plays a tone faster without raising it', () => {
  const rate = 48_000
  const tone = soundOf(
    [Float32Array.from({ length: 3 * rate }, (_, index) => Math.sin((2 * Math.PI * 440 * index) / rate))],
    rate,
  )
  const state = beginStretching()
  const first = stretchSound(tone, 0, 1.5, 20 * 1024, state).getChannelData(0)
  const next = stretchSound(tone, 0, 1.5, 20 * 1024, state).getChannelData(0)
  const all = [...first, ...next]
  const crossings = all.filter((value, index) => index > 0 && value >= 0 && all[index - 1]! < 0).length
  expect(crossings / (all.length / rate)).toBeCloseTo(440, -1)
})
