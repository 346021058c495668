import { isStoreEmbed, readStoreEmbed } from '~/packages/core/hosts/storeEmbed'
import { localText } from '~/packages/db/textStore'

export type Theme = 'light' | 'dark' | 'system'

export const themeKey = 'zorvex-theme'
export const darkSystem = '(prefers-color-scheme: dark)'

export function resolveTheme(stored: string | null, isSystemDark: boolean): 'light' | 'dark' {
  if (stored === null || stored === 'system') return isSystemDark ? 'dark' : 'light'
  return stored === 'dark' ? 'dark' : 'light'
}

/** That of the person; a store within another website looks as that asks. */
function chosenTheme(): string | null {
  if (!isStoreEmbed(location.pathname)) return localText.get(themeKey)
  const { theme } = readStoreEmbed(location.search)
  return theme === 'auto' ? 'system' : theme
}

/** Paints the chosen theme on the page; runs before anything is drawn, so that a dark page never flashes white. */
export function applyTheme(): void {
  // A form looks as it was made, on whatever website it stands.
  const isForm = location.pathname.startsWith('/form/')
  const theme = isForm ? 'light' : resolveTheme(chosenTheme(), matchMedia(darkSystem).matches)
  const root = document.documentElement
  root.classList.remove('light', 'dark')
  root.classList.add(theme)
  root.style.colorScheme = theme
}
