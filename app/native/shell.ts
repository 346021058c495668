/** What the phone application lends to its web view. Every part may be missing. */
type Plugins = {
  App?: {
    addListener: (event: 'backButton', listener: (press: { canGoBack: boolean }) => void) => unknown
    exitApp: () => unknown
  }
  Browser?: { open: (options: { url: string }) => Promise<void>; __ngWrapped?: boolean }
  CapacitorUpdater?: Updater
  Filesystem?: {
    writeFile: (file: { path: string; data: string; directory: 'CACHE'; recursive: true }) => Promise<{ uri: string }>
  }
  Share?: { share: (wish: object) => Promise<void> }
}

type Release = { url?: string; version: string; checksum?: string }
export type Updater = {
  current: () => Promise<{ bundle?: { id: string } }>
  getLatest: () => Promise<Release | undefined>
  download: (release: Release) => Promise<{ id: string }>
  set: (bundle: { id: string }) => Promise<void>
  addListener: (event: string, listener: (news: { percent?: number }) => void) => unknown
}

type ShellWindow = Window & {
  Capacitor?: { Plugins?: Plugins; isNativePlatform?: () => boolean; getPlatform?: () => string }
}

const shell = () => (window as ShellWindow).Capacitor

/** Asked for at each use: plugins arrive after this script. */
export const plugins = (): Plugins => shell()?.Plugins ?? {}

export const isNative = (): boolean => shell()?.isNativePlatform?.() === true

export const platform = (): string =>
  shell()?.getPlatform?.() ?? (/android/i.test(navigator.userAgent) ? 'android' : 'ios')
