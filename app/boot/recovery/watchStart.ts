/*
 * Polls until the application is mounted or hasFailed gives the start up, and then either hides
 * the loading element or paints the recovery screen. Each round hands over fresh progress together
 * with that of the round before, so the two can be compared.
 */
import { type Connection, hasFailed, readProgress, softCeiling } from './progress'
import { paintRecovery } from './screens'
import { askForTexts } from './texts'

const firstCheck = 8000
const interval = 4000

function connection(): Connection | undefined {
  return (navigator as Navigator & { connection?: Connection }).connection
}

/** Waits for the application to appear, and puts a recovery screen in its place when it does not. */
export function watchStart(): void {
  let before = readProgress()
  const check = (elapsed: number) => {
    const shim = document.getElementById('root-loading')
    if (window.__appMounted || !shim) {
      if (shim) shim.style.display = 'none'
      return
    }
    const now = readProgress()
    const isAssetMissing = window.__bootAssetFailed === true
    if (hasFailed({ elapsed, ceiling: softCeiling(connection()), isAssetMissing, now, before })) {
      void paintRecovery()
      return
    }
    before = now
    void askForTexts()
    // The next round is set only after this one has decided to wait on. Elapsed adds up the
    // planned delays, 8000, 12000, 16000, so a late timer leaves it behind the clock.
    setTimeout(check, interval, elapsed + interval)
  }
  setTimeout(check, firstCheck, firstCheck)
}
