import { useEffect, useRef } from 'react'
import { useChatPreferences } from './useChatPreferences'

/** The hue of the brand in the ink of the chat: saturation and lightness of each colour role. */
const tones = {
  list: {
    '--sidebar': '20% 15%',
    '--background': '20% 15%',
    '--card': '22% 18%',
    '--sidebar-foreground': '14% 86%',
    '--foreground': '14% 94%',
    '--muted-foreground': '10% 72%',
    '--subtle-foreground': '10% 66%',
    '--raised': '24% 26%',
    '--muted': '22% 20%',
    '--border': '16% 24%',
    '--input': '16% 34%',
  },
  page: {
    '--background': '16% 17%',
    '--card': '16% 20%',
    '--foreground': '8% 94%',
    '--card-foreground': '8% 94%',
    '--muted-foreground': '8% 74%',
    '--subtle-foreground': '8% 68%',
    '--raised': '16% 30%',
    '--muted': '18% 15%',
    '--border': '14% 28%',
    '--input': '14% 38%',
  },
}

/** The values of the colour roles for a part of the chat, from the accent of the workspace, "230 72% 51%". */
export function brandRoles(part: keyof typeof tones, accent: string): Record<string, string> {
  const hue = /^\s*(\d+(?:\.\d+)?)/.exec(accent)?.[1] ?? '230'
  const roles = Object.entries(tones[part]).map(([role, tone]) => [role, `${hue} ${tone}`])
  return { ...Object.fromEntries(roles), 'color-scheme': 'dark', color: `hsl(${hue} 10% 94%)` }
}

/** Draws a part of the chat in the colours of the brand, for whoever wants that. `within` names what around it is drawn, too. */
export function useBrandLook<Part extends HTMLElement>(part: keyof typeof tones, within?: string) {
  const element = useRef<Part>(null)
  const { theme } = useChatPreferences().preferences.look
  useEffect(() => {
    const drawn = within ? element.current?.closest<HTMLElement>(within) : element.current
    if (theme !== 'brand' || !drawn) return undefined
    const roles = brandRoles(part, getComputedStyle(document.documentElement).getPropertyValue('--primary'))
    // All other roles are those of the dark theme.
    drawn.classList.add('dark')
    for (const [role, value] of Object.entries(roles)) drawn.style.setProperty(role, value)
    return () => {
      drawn.classList.remove('dark')
      Object.keys(roles).forEach((role) => drawn.style.removeProperty(role))
    }
  }, [part, within, theme])
  return element
}
