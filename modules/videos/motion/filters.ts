/**
 * Turns the filter settings of a clip into a CSS filter string. A table pairs each setting with
 * its neutral value and the function that writes it, and filterString walks that table, so the
 * order of keys in the settings has no effect.
 */
export type ClipFilters = {
  brightness?: number
  contrast?: number
  saturation?: number
  hue?: number
  blur?: number
  grayscale?: number
  sepia?: number
}

/**
 * The neutral value is the one at which the CSS function changes nothing, so it can be left out.
 */
type Drawn = { name: keyof ClipFilters; neutral: number; write: (value: number) => string }

/** In the order in which they are applied. */
const drawn: Drawn[] = [
  { name: 'brightness', neutral: 100, write: (value) => `brightness(${value}%)` },
  { name: 'contrast', neutral: 100, write: (value) => `contrast(${value}%)` },
  { name: 'saturation', neutral: 100, write: (value) => `saturate(${value}%)` },
  { name: 'hue', neutral: 0, write: (value) => `hue-rotate(${value}deg)` },
  { name: 'blur', neutral: 0, write: (value) => `blur(${value}px)` },
  { name: 'grayscale', neutral: 0, write: (value) => `grayscale(${value}%)` },
  { name: 'sepia', neutral: 0, write: (value) => `sepia(${value}%)` },
]

/**
 * Falls back to 0 for a name that the table lacks.
 */
export const neutralOf = (filter: keyof ClipFilters): number => drawn.find(({ name }) => name === filter)?.neutral ?? 0

/** What a clip looks through, behind an effect that it has already; nothing where all is neutral. */
export function filterString(filters: ClipFilters | undefined, extra?: string): string | undefined {
  const parts = drawn.flatMap(({ name, neutral, write }) => {
    const value = filters?.[name]
    // Null is skipped as well as undefined, though the type does not mention it. Zero is written
    // where it is not neutral, as in brightness(0%).
    return value === undefined || value === null || value === neutral ? [] : [write(value)]
  })
  return [...(extra ? [extra] : []), ...parts].join(' ') || undefined
}
