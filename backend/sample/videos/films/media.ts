/*
 * Knows the sample's films and music by name and derives from each name the storage key, the title
 * and the type, so that clips made with `mediaOf` point to the files that `mediaFiles` uploads.
 */
import { readFileSync } from 'node:fs'
import { type SampleFile, sampleId } from '~/backend/server/samples/sample'

const freya = sampleId('Freya Holm')

/** Drawn and filmed for this sample, with their lengths in ms. */
export const films = {
  'first-pull': 18_000,
  'wire-cut': 6000,
  'glaze-bath': 14_000,
  'cobalt-bottle': 8000,
  'shop-shelves': 20_000,
  'two-cups': 9000,
  'plates-from-above': 12_000,
  kiln: 10_000,
}
export type FilmName = keyof typeof films

/**
 * Being listed here is what makes a name audio, with the ending `weba`, so no film may share a
 * name with a piece of music.
 */
export const music = { 'slow-wheel': 30_000, 'open-door': 24_000, 'last-embers': 30_000 }
export type MusicName = keyof typeof music

const words = (name: string) => name.charAt(0).toUpperCase() + name.slice(1).replaceAll('-', ' ')
const keyOf = (name: string) => `${freya}/films/${name}.${name in music ? 'weba' : 'webm'}`

/** A file as films know it. */
export function mediaOf(name: FilmName | MusicName) {
  const type = name in music ? ('audio' as const) : ('video' as const)
  const size = type === 'video' ? { width: 1280, height: 720 } : {}
  return { storageKey: keyOf(name), type, name: words(name), duration: { ...films, ...music }[name], ...size }
}

export const mediaFiles = (): SampleFile[] =>
  [...Object.keys(films), ...Object.keys(music)].map((name) => ({
    bucket: 'assets',
    name: keyOf(name),
    type: name in music ? 'audio/webm' : 'video/webm',
    content: new Uint8Array(readFileSync(`backend/sample/videos/films/${name}.${name in music ? 'weba' : 'webm'}`)),
    by: freya,
  }))
