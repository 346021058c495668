import { playTone } from '~/shared/ui/playTone'

/** The sound of a message for oneself. */
export const playMessageSound = (volume: number): void =>
  playTone(volume, { type: 'sine', frequencies: [440], duration: 0.5 })
