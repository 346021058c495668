/** The first failure before the application was on screen, as it is stored. */
export type BootErrorRecord = {
  /** A script that could not be fetched, one that threw, or a promise that nobody caught. */
  k: 'asset' | 'error' | 'reject'
  m: string
  src?: string
  ln?: number
  col?: number
  st?: string
  ua: string
}

/** True: an automatic reload may go ahead, and is counted. */
export type ReloadBudget = () => boolean

declare global {
  /** What the scripts of the page document and the application tell each other. */
  interface Window {
    /** Set once the application is on screen. From then on the scripts of the page document do nothing. */
    __appMounted?: boolean
    __bootAssetFailed?: boolean
    __bootErr?: BootErrorRecord
    __zorvexReloadBudget?: ReloadBudget
    /** What the backend answers about the design that opens. */
    __zorvexOpenedDesign?: Promise<Response | undefined>
    /** Settled once that design is seen, or takes too long. The application begins only then. */
    __zorvexFirstDrawing?: Promise<unknown>
    __sso_hash_tokens?: { access_token: string; refresh_token: string }
  }
}

/** Told when the opened design is drawn, or is not going to be. */
export const drawnEvent = 'zorvex:drawn'

export const healCountKey = 'zorvex_boot_heal'
export const reloadTimesKey = 'zorvex_reload_budget'
export const bootErrorKey = 'zorvex_boot_err'
export const panelReloadsKey = 'zorvex_deploy_panel_reloads'
export const reportSentKey = 'zorvex_boot_report_sig'
