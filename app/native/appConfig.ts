/*
 * Puts one object on window, made from the settings of the build, for other code to read.
 * watchFirstUpdate looks at its ota flag and gives up without it, so this has to run first.
 */
import { nativeSettings } from './nativeSettings'

/**
 * A list from the build replaces these and is not added to them.
 */
const usual = ['image/jpeg', 'image/png', 'image/heic', 'image/webp', 'image/svg+xml', 'application/pdf']

const importTypeOf = (type: string): 'pdf' | 'svg' | 'image' =>
  type === 'application/pdf' ? 'pdf' : type === 'image/svg+xml' ? 'svg' : 'image'

/** Tells the page in which application it runs, and what that can do. */
export function tellAppConfig(): void {
  const { appId, version, site, shared } = nativeSettings
  window.__APP_CONFIG__ = {
    ...(appId && { appId }),
    universalLinkHosts: [site],
    shareTargetHandlers: (shared.length > 0 ? shared : usual).map((type) => ({
      label: type === 'application/pdf' ? 'Edit PDF' : 'Open in Editor',
      route: '/create/editor?mode=import',
      mime_type: type,
      import_type: importTypeOf(type),
    })),
    has_android_push: true,
    ota: { enabled: version !== '', channel: 'production' },
  }
}
