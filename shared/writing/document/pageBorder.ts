import type { DocumentPageSettings } from './pageSettings'

const shadows: Record<string, string | undefined> = {
  shadow: '0 4px 6px -1px rgba(0,0,0,0.1), 0 2px 4px -1px rgba(0,0,0,0.06)',
  '3d': 'inset -2px -2px 4px rgba(0,0,0,0.1), inset 2px 2px 4px rgba(255,255,255,0.5)',
}

/** The line around a page, and how it lifts itself off the paper. */
export function pageBorder({ pageBorderStyle, pageBorderWidth, pageBorderColor }: DocumentPageSettings): {
  border?: string
  boxShadow?: string
} {
  if (pageBorderStyle === 'none') return {}
  return { border: `${pageBorderWidth}px solid ${pageBorderColor}`, boxShadow: shadows[pageBorderStyle] }
}
