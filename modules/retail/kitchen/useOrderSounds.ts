import { usePersistedState } from '~/shared/ui/usePersistedState'
import { playOrderSound, soundTypes } from './orderSounds'

export type OrderPriority = 'normal' | 'high' | 'urgent'

export type OrderSoundSettings = { enabled: boolean; urgentOnly: boolean; volume: number; soundType: string }

const defaults: OrderSoundSettings = { enabled: true, urgentOnly: false, volume: 0.7, soundType: 'kitchen-bell' }
const nothing: Partial<OrderSoundSettings> = {}

/** Whether an order of this priority is to be heard. */
export const isHeard = ({ enabled, urgentOnly }: OrderSoundSettings, priority: OrderPriority): boolean =>
  enabled && (!urgentOnly || priority !== 'normal')

/** How new orders sound in this browser. */
export function useOrderSounds() {
  const [stored, store] = usePersistedState('zorvex:order-sounds', nothing)
  const settings: OrderSoundSettings = { ...defaults, ...stored }
  const { volume, soundType } = settings
  const updateSettings = (changes: Partial<OrderSoundSettings>) => store((now) => ({ ...now, ...changes }))
  return {
    settings,
    updateSettings,
    playSound: (priority: OrderPriority = 'normal') => {
      if (isHeard(settings, priority)) playOrderSound(soundType, volume)
    },
    /** For trying: also while the sounds are off. */
    playSoundType: (sound: string) => playOrderSound(sound, volume),
    testSound: () => playOrderSound(soundType, volume),
    setEnabled: (enabled: boolean) => updateSettings({ enabled }),
    setUrgentOnly: (urgentOnly: boolean) => updateSettings({ urgentOnly }),
    setVolume: (next: number) => updateSettings({ volume: next }),
    setSoundType: (next: string) => updateSettings({ soundType: next }),
    soundTypes,
  }
}
