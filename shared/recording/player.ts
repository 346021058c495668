import { useSyncExternalStore } from 'react'

/** The one sound or film of the page. Whatever shows it reads parts of it, so that a passing second draws no more than a line. */
export type Player = ReturnType<typeof createPlayer>

const events = [
  'timeupdate',
  'seeking',
  'seeked',
  'play',
  'pause',
  'ended',
  'durationchange',
  'ratechange',
  'error',
  'loadedmetadata',
]

export function createPlayer() {
  let media: HTMLMediaElement | null = null
  /** Wished for before the sound was there. */
  let wished: number | undefined
  const listeners = new Set<() => void>()
  const tell = () => listeners.forEach((listener) => listener())
  return {
    attach(element: HTMLMediaElement | null): void {
      for (const event of events) media?.removeEventListener(event, tell)
      media = element
      for (const event of events) media?.addEventListener(event, tell)
      if (media && wished !== undefined) media.currentTime = wished
      tell()
    },
    follow(listener: () => void): () => void {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
    time: () => media?.currentTime ?? wished ?? 0,
    isPlaying: () => media !== null && !media.paused && !media.ended,
    hasMedia: () => media !== null,
    rate: () => media?.playbackRate ?? 1,
    /** Recordings that were never mended say nothing of their length at first. */
    duration: () => (media && Number.isFinite(media.duration) ? media.duration : undefined),
    seek(seconds: number, isPlaying = true): void {
      wished = seconds
      if (!media) return
      media.currentTime = seconds
      if (isPlaying) void media.play().catch(() => undefined)
      tell()
    },
    toggle(): void {
      if (media?.paused) void media.play().catch(() => undefined)
      else media?.pause()
    },
    setRate(rate: number): void {
      if (media) media.playbackRate = rate
    },
  }
}

/** A part of the player, drawn again only when that changes. */
export const usePlayer = <Part extends string | number | boolean | undefined>(
  player: Player,
  choose: () => Part,
): Part => useSyncExternalStore(player.follow, choose)
