import { applyTheme } from '~/packages/core/theme/theme'

// Before anything is drawn. Without storage the page is light.
try {
  applyTheme()
} catch {
  // It can be read all the same.
}
