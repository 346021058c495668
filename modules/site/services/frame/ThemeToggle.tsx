/*
 * Draws a button that switches between dark and light. A click chooses the opposite of `theme`,
 * where anything but `dark` leads to dark. Both icons are in the markup and the `dark:` styles
 * show one of them.
 */
import { Moon, Sun } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useTheme } from '~/packages/core/theme/useTheme'

export function ThemeToggle() {
  const { t } = useTranslation('site')
  const { theme, chooseTheme } = useTheme()
  const label = t('aria.toggleTheme', 'Toggle theme')
  return (
    <button
      type="button"
      aria-label={label}
      title={label}
      onClick={() => chooseTheme(theme === 'dark' ? 'light' : 'dark')}
      className="touch-target relative flex size-10 items-center justify-center rounded-md text-muted-foreground hover:bg-hover hover:text-foreground"
    >
      <Sun size={18} aria-hidden className="dark:hidden" />
      <Moon size={18} aria-hidden className="hidden dark:block" />
    </button>
  )
}
