/*
 * Builds navigator.share on the Share plugin of the phone, translating what the page passes into
 * what the plugin is given. Where the web view has its own, that one is kept.
 */
import { isNative, plugins } from './shell'

type Shared = { title?: string; text?: string; url?: string; files?: unknown }

const addressesOf = (files: unknown): string[] =>
  (Array.isArray(files) ? files : [files]).flatMap((file: unknown) => {
    const address = typeof file === 'object' && file !== null && 'uri' in file ? file.uri : file
    return typeof address === 'string' && address ? [address] : []
  })

/** Gives the page the usual way to share where the web view has none. */
export function supplySharing(): void {
  const sheet = plugins().Share
  if (!isNative() || !sheet || 'share' in navigator) return
  const share = ({ title, text, url, files }: Shared = {}) => {
    const addresses = addressesOf(files)
    return sheet.share({
      ...(title && { title }),
      ...(text && { text }),
      ...(url && { url }),
      ...(addresses.length > 0 && { files: addresses }),
      dialogTitle: window.__cap_share_title?.('share') ?? 'Share',
    })
  }
  Object.defineProperty(navigator, 'share', { configurable: true, value: share })
}
