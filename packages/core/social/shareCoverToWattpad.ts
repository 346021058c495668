import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { nativePlugin } from '~/packages/core/boot/nativePlugin'
import { buildSettings } from '~/packages/core/buildSettings'

type Outcome = 'shared' | 'not_installed' | 'error'
type CoverShare = {
  shareCover: (cover: { fileUri?: string; imageUrl?: string; extraQuery: string }) => Promise<{ status?: string }>
}
type Files = {
  writeFile: (file: { path: string; data: string; directory: 'CACHE' }) => Promise<{ uri: string }>
}
type Device = { Capacitor?: { getPlatform?: () => string } }

type Cover = {
  jpegDataUrl: string
  /** Stores the picture where others can fetch it. */
  uploadHostedImage: () => Promise<string | null | undefined>
  filename?: string
}

const extraQuery = 'source=zorvex'

async function shareByPhone(share: CoverShare, name: string, cover: Cover): Promise<Outcome | undefined> {
  const files = nativePlugin<Files>('Filesystem')
  const isAndroid = (window as Device).Capacitor?.getPlatform?.() === 'android'
  const data = cover.jpegDataUrl.replace(/^data:[^,]*,/, '')
  const place =
    isAndroid && files
      ? { fileUri: (await files.writeFile({ path: name, data, directory: 'CACHE' })).uri }
      : { imageUrl: (await cover.uploadHostedImage()) ?? '' }
  const { status } = await share.shareCover({ ...place, extraQuery })
  return status === 'shared' || status === 'not_installed' ? status : undefined
}

/** Hands the cover of a story to Wattpad: to its application on a phone, else to the address that is set for this. */
export async function shareCoverToWattpad(cover: Cover): Promise<Outcome> {
  const name = cover.filename ?? `wattpad-cover-${Date.now()}.jpg`
  const share = isNativeShell() ? nativePlugin<CoverShare>('CoverShare') : undefined
  const outcome = share && (await shareByPhone(share, name, cover).catch(() => undefined))
  if (outcome) return outcome
  const { coverShareAddress } = buildSettings
  const url = coverShareAddress && (await cover.uploadHostedImage().catch(() => undefined))
  if (!url) return 'error'
  window.open(`${coverShareAddress}?image=${encodeURIComponent(url)}&${extraQuery}`, '_blank', 'noopener')
  return 'shared'
}
