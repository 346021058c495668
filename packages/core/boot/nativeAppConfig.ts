export type ShareTargetHandler = {
  /** In the share sheet of the phone. */
  label: string
  /** The page that takes the file. */
  route: string
  mime_type: string
  import_type: 'image' | 'svg' | 'pdf'
}

/** What the phone application says of itself. Every field may be missing: it is then not configured. */
export type NativeAppConfig = {
  appId?: string
  organizationId?: string
  universalLinkHosts?: string[]
  shareTargetHandlers?: ShareTargetHandler[]
  has_android_push?: boolean
  ota?: { enabled: boolean; channel: string }
  enableTemplatePrefetch?: boolean | 'true' | 'false'
}

declare global {
  interface Window {
    /** Set by the phone application before the page starts; absent in a browser. */
    __APP_CONFIG__?: NativeAppConfig
  }
}

export const nativeAppConfig = (): NativeAppConfig => globalThis.window?.__APP_CONFIG__ ?? {}
