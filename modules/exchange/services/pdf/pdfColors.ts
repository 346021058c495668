export type PdfColor = { r: number; g: number; b: number }

const share = (value: number) => Math.min(1, Math.max(0, value))

function fromHue(hue: number, saturation: number, lightness: number): PdfColor {
  const part = (offset: number) => {
    const at = (offset + hue / 30) % 12
    return lightness - saturation * Math.min(lightness, 1 - lightness) * Math.max(-1, Math.min(at - 3, 9 - at, 1))
  }
  return { r: part(0), g: part(8), b: part(4) }
}

/** A colour of a style sheet as files have it; null for what is none. */
export function parsePdfColor(text: string): PdfColor | null {
  const color = text.trim().toLowerCase()
  const digits = /^#([\da-f]{3}|[\da-f]{6}|[\da-f]{8})$/.exec(color)?.[1]
  if (digits) {
    const full = digits.length === 3 ? digits.replace(/./g, '$&$&') : digits
    const [r = 0, g = 0, b = 0] = [0, 2, 4].map((at) => Number.parseInt(full.slice(at, at + 2), 16) / 255)
    return { r, g, b }
  }
  const parts = /^rgba?\((\d+)[\s,]+(\d+)[\s,]+(\d+)/.exec(color)
  if (parts)
    return { r: share(Number(parts[1]) / 255), g: share(Number(parts[2]) / 255), b: share(Number(parts[3]) / 255) }
  const hue = /^hsla?\((-?[\d.]+)(?:deg)?[\s,]+([\d.]+)%[\s,]+([\d.]+)%/.exec(color)
  return hue && fromHue((Number(hue[1]) + 360) % 360, share(Number(hue[2]) / 100), share(Number(hue[3]) / 100))
}

/** How much of a colour covers what lies below it. */
export const coverOf = (text: string): number => {
  const alpha = /^(?:rgba|hsla)\([^)]*[,/]\s*([\d.]+)(%?)\s*\)$/.exec(text.trim())
  return alpha ? share(Number(alpha[1]) / (alpha[2] ? 100 : 1)) : text === 'transparent' ? 0 : 1
}

/** As it looks on white paper. */
export const onPaper = ({ r, g, b }: PdfColor, cover: number): PdfColor => ({
  r: 1 - cover * (1 - r),
  g: 1 - cover * (1 - g),
  b: 1 - cover * (1 - b),
})
