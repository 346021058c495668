import { useLayoutEffect } from 'react'
import { applyTheme } from '~/packages/core/theme/theme'

/** Whatever is live stands on ink, in both themes, and so does what opens above it. */
export function useInkPage(): void {
  useLayoutEffect(() => {
    document.documentElement.classList.remove('light')
    document.documentElement.classList.add('dark')
    return applyTheme
  }, [])
}
