import { playTone } from '~/shared/ui/playTone'

/** The sound of a message that comes back. */
export const playReminderChime = (volume: number): void =>
  playTone(volume, { type: 'sine', frequencies: [523, 659, 784], duration: 0.8 })

/** The sound of a message for oneself. */
export const playMessageSound = (volume: number): void =>
  playTone(volume, { type: 'sine', frequencies: [440], duration: 0.5 })
