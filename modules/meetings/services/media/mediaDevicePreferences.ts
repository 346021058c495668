const key = 'media-device-preferences'

/** Kept in each browser. "default" is the device that the system has chosen. */
export const defaultMediaDevicePreferences = {
  selectedCameraId: 'default',
  selectedMicrophoneId: 'default',
  selectedSpeakerId: 'default',
  autoGainControl: true,
  noiseSuppression: true,
  echoCancellation: true,
  setStatusInHuddle: true,
  muteMicOnJoin: false,
  autoCaptions: false,
  warnLargeChannel: true,
  blurBackground: false,
  allowShortcutMute: true,
  autoLeaveHuddle: true,
  playMusicWhenAlone: false,
}

export type MediaDevicePreferences = typeof defaultMediaDevicePreferences

export function readMediaDevicePreferences(): MediaDevicePreferences {
  try {
    const stored: unknown = JSON.parse(localStorage.getItem(key) ?? '{}')
    return { ...defaultMediaDevicePreferences, ...(stored as Partial<MediaDevicePreferences>) }
  } catch {
    return defaultMediaDevicePreferences
  }
}

export function changeMediaDevicePreferences(changes: Partial<MediaDevicePreferences>): MediaDevicePreferences {
  const changed = { ...readMediaDevicePreferences(), ...changes }
  try {
    localStorage.setItem(key, JSON.stringify(changed))
  } catch {
    // A browser that keeps nothing goes on with what was chosen until it closes.
  }
  return changed
}
