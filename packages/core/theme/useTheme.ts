import { useEffect, useState } from 'react'
import { localText } from '~/packages/db/textStore'
import { applyTheme, darkSystem, themeKey, type Theme } from './theme'

/** The theme is chosen in more than one place of a page. */
const themeChosen = 'zorvex:theme'

const storedTheme = (): Theme => {
  const stored = localText.get(themeKey)
  return stored === 'light' || stored === 'dark' ? stored : 'system'
}

/** The person's choice of light and dark. As long as it is used, the page follows the system and the other tabs. */
export function useTheme() {
  const [theme, setTheme] = useState(storedTheme)
  useEffect(() => {
    const system = window.matchMedia(darkSystem)
    const follow = () => {
      setTheme(storedTheme())
      applyTheme()
    }
    system.addEventListener('change', follow)
    window.addEventListener('storage', follow)
    window.addEventListener(themeChosen, follow)
    return () => {
      system.removeEventListener('change', follow)
      window.removeEventListener('storage', follow)
      window.removeEventListener(themeChosen, follow)
    }
  }, [])
  const chooseTheme = (next: Theme) => {
    localText.set(themeKey, next)
    applyTheme()
    window.dispatchEvent(new Event(themeChosen))
  }
  return { theme, chooseTheme }
}
