const hex = (part: number) => Math.round(part).toString(16).padStart(2, '0')

/** Reads "#33483F", "33483f", "#abc" and "rgb(51, 72, 63)". */
export function readColor(text: string): string | undefined {
  const typed = text.trim().toLowerCase()
  const digits = /^#?([\da-f]{3,4}|[\da-f]{6}|[\da-f]{8})$/.exec(typed)?.[1]
  if (digits) return `#${digits.length < 6 ? digits.replace(/./g, '$&$&') : digits}`
  const parts = /^rgb\((\d+)[\s,]+(\d+)[\s,]+(\d+)\)$/.exec(typed)?.slice(1).map(Number)
  return parts?.every((part) => part < 256) ? `#${parts.map(hex).join('')}` : undefined
}
