import { localText } from '~/packages/db/textStore'
import { darkSystem, resolveTheme, themeKey } from './theme'

/** The root of the page around this one; undefined where that belongs to somebody else. */
function surroundingRoot(): HTMLElement | undefined {
  try {
    return window.parent.document.documentElement
  } catch {
    return undefined
  }
}

/** Keeps a page within another one as light or dark as that, else as the person has chosen. */
export function applyEmbedTheme(): void {
  const own = document.documentElement
  const around = surroundingRoot()
  const follow = () => {
    const shown = (['dark', 'light'] as const).find((theme) => around?.classList.contains(theme))
    const theme = shown ?? resolveTheme(localText.get(themeKey), matchMedia(darkSystem).matches)
    own.classList.toggle('dark', theme === 'dark')
    own.classList.toggle('light', theme === 'light')
    own.style.colorScheme = theme
  }
  follow()
  // The page around may be starting, too.
  setTimeout(follow, 50)
  if (around && around !== own) new MutationObserver(follow).observe(around, { attributeFilter: ['class'] })
}
