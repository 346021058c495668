import { askForFiles } from '~/packages/core/boot/askForFiles'
import { dropReloadMarks } from '~/packages/core/boot/freshStart'
import { markNativeShell } from '~/packages/core/boot/nativeShell'
import { createReloadBudget } from '~/packages/core/boot/reloadBudget'
import { restoreBrandStyles } from '~/packages/core/theme/brandStyles'
import { applyTheme } from '~/packages/core/theme/theme'
import { tabText } from '~/packages/db/textStore'
import { askForData } from './askForData'
import { askForFonts } from './askForFonts'
import { captureSignOnTokens } from './captureSignOnTokens'
import { drawOpenedDesign } from './drawOpenedDesign'
import { healAssets } from './healAssets'
import { keepFirstError } from './keepFirstError'
import { keepPhoneCall } from './keepPhoneCall'
import { leadGuests } from './leadGuests'
import { prepareFormats } from './prepareFormats'
import { showFrame } from './showFrame'
import { supplyPromiseFactory } from '~/packages/core/boot/supplyPromiseFactory'

function installReloadBudget() {
  window.__zorvexReloadBudget ??= createReloadBudget(tabText, Date.now)
}

/** The service worker is told what the page was made of. By itself a browser remembers 250 files. */
const rememberLoadedFiles = () => performance.setResourceTimingBufferSize(1000)

/** The first look at them waits for the browser's network, which has time until it is asked for all files. */
const readCookies = () => document.cookie

const steps = [
  leadGuests,
  keepPhoneCall,
  rememberLoadedFiles,
  dropReloadMarks,
  markNativeShell,
  installReloadBudget,
  healAssets,
  keepFirstError,
  applyTheme,
  restoreBrandStyles,
  showFrame,
  supplyPromiseFactory,
  captureSignOnTokens,
  readCookies,
  // Before the files: a browser may ask for only six things at once.
  askForData,
  drawOpenedDesign,
  // To ask for so many takes a moment, in which a design could be drawn.
  () => (window.__zorvexFirstDrawing ? setTimeout(askForFiles) : askForFiles()),
  askForFonts,
  prepareFormats,
]

for (const step of steps) {
  try {
    step()
  } catch {
    // No step may keep the page from starting.
  }
}
