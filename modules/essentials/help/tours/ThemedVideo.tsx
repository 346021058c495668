/*
 * Plays the film that fits the theme, which it reads from the `dark` class of the root element and
 * follows while it changes.
 */
import { useSyncExternalStore } from 'react'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'

const root = document.documentElement
const isDark = () => root.classList.contains('dark')

function onTheme(listener: () => void): () => void {
  const observer = new MutationObserver(listener)
  // Other attributes of the root are left out, so they cause no new look at the theme.
  observer.observe(root, { attributeFilter: ['class'] })
  return () => observer.disconnect()
}

/** A short film without sound that looks like the page around it. */
export function ThemedVideo({ darkSrc, lightSrc }: { darkSrc: string; lightSrc: string }) {
  const src = useSyncExternalStore(onTheme, isDark) ? darkSrc : lightSrc
  const isCalm = useMatchMedia('(prefers-reduced-motion: reduce)')
  // The `key` makes a fresh element for the other film. Browsers commonly refuse to autoplay a
  // film that is not muted.
  return <video key={src} src={src} autoPlay={!isCalm} muted loop playsInline preload="auto" className="w-full" />
}
