import { tellAppConfig } from './appConfig'
import { followBackButton } from './backButton'
import { saveDownloads } from './downloads'
import { watchFirstUpdate } from './firstUpdate'
import { guardNavigation } from './navigation'
import { padSafeArea } from './safeArea'
import { supplySharing } from './sharing'

/** What the phone application puts into its web view, before and beside the page. No page document names it. */
const sections = [
  tellAppConfig,
  padSafeArea,
  watchFirstUpdate,
  guardNavigation,
  followBackButton,
  saveDownloads,
  supplySharing,
]

for (const section of sections) {
  try {
    section()
  } catch (error) {
    // The page goes on without this one.
    console.warn('[native-guard]', error)
  }
}
