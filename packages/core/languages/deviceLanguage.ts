import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { nativePlugin } from '~/packages/core/boot/nativePlugin'

type DevicePlugin = {
  getLanguageTag?: () => Promise<{ value?: string }>
  getLanguageCode?: () => Promise<{ value?: string }>
}

/** The language of the phone, which its browser may not know, else that of the browser. */
export async function getDeviceLanguage(): Promise<string | null> {
  if (isNativeShell()) {
    const device = nativePlugin<DevicePlugin>('Device')
    const ask = async (question: 'getLanguageTag' | 'getLanguageCode') =>
      (await device?.[question]?.().catch(() => undefined))?.value
    const told = (await ask('getLanguageTag')) || (await ask('getLanguageCode'))
    if (told) return told
  }
  return navigator.language || null
}
