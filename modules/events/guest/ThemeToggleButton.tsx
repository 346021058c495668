import { Moon, Sun } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { darkSystem, resolveTheme } from '~/packages/core/theme/theme'
import { useTheme } from '~/packages/core/theme/useTheme'
import { IconButton } from '~/shared/ui/IconButton'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'

/** Changes between light and dark, for this page and all others. */
export function ThemeToggleButton() {
  const { t } = useTranslation('social')
  const { theme, chooseTheme } = useTheme()
  const isDark = resolveTheme(theme, useMatchMedia(darkSystem)) === 'dark'
  return (
    <IconButton
      icon={isDark ? Sun : Moon}
      iconSize={18}
      label={t('i18n.toggleTheme', 'Toggle theme')}
      onClick={() => chooseTheme(isDark ? 'light' : 'dark')}
    />
  )
}
