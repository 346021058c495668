import { useEffect, useState } from 'react'
import { nativePlugin } from '~/packages/core/boot/nativePlugin'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { localText, readJson } from '~/packages/db/textStore'

export type RecorderSettings = {
  /** In words a minute. */
  speed: number
  /** In pixels. */
  textSize: number
  isMirrored: boolean
  /** The id of the device; empty for the usual one. */
  camera: string
  /** In seconds. */
  countdown: number
}

type Preferences = {
  get: (entry: { key: string }) => Promise<{ value: string | null }>
  set: (entry: { key: string; value: string }) => Promise<void>
}

const key = 'zorvex:short-film-recorder'
const usual: RecorderSettings = { speed: 120, textSize: 27, isMirrored: false, camera: '', countdown: 3 }

export const speeds = { min: 60, max: 240, step: 10 }
export const textSizes = { min: 18, max: 44, step: 1 }

const read = (text: string | null): RecorderSettings => ({ ...usual, ...readJson<Partial<RecorderSettings>>(text) })
const preferences = () => (isNativeShell() ? nativePlugin<Preferences>('Preferences') : undefined)

/** How this device shows the text and films: kept in the phone application or in the browser. */
export function useRecorderSettings() {
  const [settings, setSettings] = useState(() => read(localText.get(key)))
  const [isLoaded, setLoaded] = useState(() => !preferences())
  useEffect(() => {
    preferences()
      ?.get({ key })
      .then(({ value }) => setSettings(read(value)))
      .catch((error: unknown) => console.warn('[settings] Failed to load recorder settings:', error))
      .finally(() => setLoaded(true))
  }, [])
  const saveSettings = (next: RecorderSettings) => {
    setSettings(next)
    const value = JSON.stringify(next)
    const kept = preferences()?.set({ key, value })
    if (!kept) localText.set(key, value)
    kept?.catch((error: unknown) => console.warn('[settings] Failed to save recorder settings:', error))
  }
  return { settings, saveSettings, isLoaded }
}
