import { useCallback, useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'

type Device = { deviceId: string; label: string }
type Devices = Record<'cameras' | 'microphones' | 'speakers', Device[]>

/** The system names the chosen device a second time. */
const isPseudoDevice = ({ deviceId }: MediaDeviceInfo) => deviceId === 'default' || deviceId === 'communications'
/** Without the number of its maker: "HD Webcam (046d:0825)". */
const cleanLabel = (label: string) => label.replace(/ \([\da-f]{4}:[\da-f]{4}\)$/i, '').trim()

/** What can be chosen now. A headset that is plugged in appears at once. */
export function useMediaDevices(isEnabled = true) {
  const { t } = useTranslation('meeting')
  const [devices, setDevices] = useState<Devices>({ cameras: [], microphones: [], speakers: [] })
  const refresh = useCallback(async () => {
    const all = (await navigator.mediaDevices?.enumerateDevices().catch(() => undefined)) ?? []
    if (all.length === 0) return
    const listOf = (kind: MediaDeviceKind, word: string) =>
      all
        .filter((device) => device.kind === kind && device.deviceId && !isPseudoDevice(device))
        .map(({ deviceId, label }) => ({ deviceId, label: cleanLabel(label) || `${word} ${deviceId.slice(0, 4)}` }))
    setDevices({
      cameras: listOf('videoinput', t('camera', 'Camera')),
      microphones: listOf('audioinput', t('microphone', 'Microphone')),
      speakers: listOf('audiooutput', t('speaker', 'Speaker')),
    })
  }, [t])
  useEffect(() => {
    if (!isEnabled) return undefined
    const look = () => void refresh()
    look()
    navigator.mediaDevices?.addEventListener('devicechange', look)
    return () => navigator.mediaDevices?.removeEventListener('devicechange', look)
  }, [isEnabled, refresh])
  return { ...devices, speakerSelectionSupported: 'setSinkId' in HTMLMediaElement.prototype, refresh }
}
