import { useEffect } from 'react'
import { readMediaDevicePreferences } from '~/modules/meetings/services/media/mediaDevicePreferences'
import { playTone } from '~/shared/ui/playTone'

/** A slow, soft row of notes, begun anew every four seconds. */
const phrases = [
  [262, 330, 392, 523],
  [220, 262, 330, 440],
  [175, 262, 349, 440],
  [196, 294, 392, 494],
]

/** For whoever likes it while nobody else is there. */
export function useWaitingMusic(isAlone: boolean): void {
  useEffect(() => {
    if (!isAlone) return undefined
    let next = 0
    const timer = setInterval(() => {
      if (!readMediaDevicePreferences().playMusicWhenAlone) return
      const frequencies = phrases[next++ % phrases.length] ?? []
      frequencies.forEach((frequency, index) =>
        setTimeout(() => playTone(0.15, { type: 'sine', frequencies: [frequency], duration: 1.6 }), index * 700),
      )
    }, 4000)
    return () => clearInterval(timer)
  }, [isAlone])
}
